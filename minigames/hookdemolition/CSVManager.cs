using System.Text;
using Engine;
using Vesk.MiniGameBase;

namespace HookDemolition;

/// <summary>For scripts that keep tables in files of their own.</summary>
public static class CSVManager
{
    public static List<List<string>> Read(string filePath, Encoding encoding) => CsvRow.ReadFile(filePath, encoding);

    public static void Write(string filePath, Encoding encoding, List<List<string>> result) =>
        File.WriteAllText(filePath, string.Concat(result.Select(CsvRow.Format)), encoding);

    public static List<string> ParseLine(string line) => CsvRow.Parse(line);

    public static string GetCSVFormat(string str) => CsvRow.FormatCell(str);

    public static string GetCSVFormatLine(List<string> strList) => CsvRow.Format(strList);

    /// <summary>Shows a table in the log.</summary>
    public static void Debug(List<List<string>> result)
    {
        foreach (var cell in result.SelectMany(static row => row))
            Log.Warning(cell);
    }
}
