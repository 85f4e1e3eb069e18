using System.Text.RegularExpressions;

namespace Pack.Tables;

/// <param name="Number">Its place in the file, from 1 on.</param>
internal sealed record CsvLine(int Number, IReadOnlyList<string> Cells);

internal static partial class CsvFile
{
    public static List<CsvLine> Read(Job job, string file)
    {
        var lines = new List<CsvLine>();
        var number = 0;
        foreach (var line in job.ReadText(file).EnumerateLines())
            if (++number > 0 && !line.IsWhiteSpace())
                lines.Add(new CsvLine(number, Split(file, number, line.ToString())));
        return lines;
    }

    private static List<string> Split(string file, int number, string line)
    {
        var cells = new List<string>();
        var cell = Cell().Match(line);
        for (; cell.Success; cell = cell.NextMatch())
        {
            cells.Add(cell.Groups["text"].Value.Replace("\"\"", "\""));
            if (cell.Groups["end"].Length == 0)
                return cells;
        }

        throw new SourceException(file, number, $"cell {cells.Count + 1}: a text with quotes stands in quotes as a whole, with its own quotes doubled");
    }

    [GeneratedRegex("""\G(?:"(?<text>(?:[^"]|"")*)"|(?<text>[^",]*))(?<end>,|$)""")]
    private static partial Regex Cell();
}
