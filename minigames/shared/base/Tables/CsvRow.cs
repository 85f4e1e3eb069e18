using System.Text;

namespace Vesk.MiniGameBase;

/// <summary>Texts in a line, parted by commas. One with commas stands in double quotes, in which two of them mean one.</summary>
public static class CsvRow
{
    public static List<List<string>> ReadFile(string path, Encoding encoding) =>
        [.. File.ReadAllText(path, encoding).Split("\r\n", StringSplitOptions.RemoveEmptyEntries).Select(Parse)];

    public static List<string> Parse(string line)
    {
        var cells = new List<string>();
        for (var at = 0; at <= line.Length; at++)
            cells.Add(at < line.Length && line[at] == '"' ? ReadQuoted(line, ref at) : ReadPlain(line, ref at));
        return cells;
    }

    public static string Format(IEnumerable<string> cells) => string.Join(",", cells.Select(FormatCell)) + "\r\n";

    public static string FormatCell(string cell) => cell.Contains(',') || cell.StartsWith('"') ? $"\"{cell.Replace("\"", "\"\"")}\"" : cell;

    private static string ReadPlain(string line, ref int at)
    {
        var end = line.IndexOf(',', at);
        var cell = end < 0 ? line[at..] : line[at..end];
        at += cell.Length;
        return cell;
    }

    private static string ReadQuoted(string line, ref int at)
    {
        var cell = new StringBuilder();
        for (at++; at < line.Length; at++)
        {
            if (line[at] != '"')
            {
                cell.Append(line[at]);
                continue;
            }

            at++;
            if (at == line.Length || line[at] == ',')
                return cell.ToString();
            if (line[at] != '"')
                throw new FormatException("格式错误，错误的双引号转义");
            cell.Append('"');
        }

        return cell.Append("\r\n").ToString();
    }
}
