using System.Text;
using Engine;

namespace VeskBrainTeaser.Scripts.CSharp.Data.Static;

/// <summary>Texts in rows and columns, parted by commas.</summary>
public static class MyReadCSV
{
    public static List<List<string>> ReadAB(TextAsset asset) =>
        [.. asset.Text.TrimStart('\uFEFF').Split(["\r\n", "\n"], StringSplitOptions.RemoveEmptyEntries).Select(ParseLine)];

    /// <summary>A cell with commas stands in double quotes, in which two of them mean one.</summary>
    public static List<string> ParseLine(string line)
    {
        var cells = new List<string>();
        for (var at = 0; at <= line.Length; at++)
            cells.Add(at < line.Length && line[at] == '"' ? ReadQuoted(line, ref at) : ReadPlain(line, ref at));
        return cells;
    }

    public static string GetCSVFormat(string cell) => cell.Contains(',') ? $"\"{cell.Replace("\"", "\"\"")}\"" : cell;

    public static string GetCSVFormatLine(IEnumerable<string> cells) => string.Join(",", cells.Select(GetCSVFormat)) + "\r\n";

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
