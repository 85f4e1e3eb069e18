using System.Text;
using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Scripts.CSharp.Data.Static;

/// <summary>Texts in rows and columns, parted by commas.</summary>
public static class MyReadCSV
{
    public static List<List<string>> ReadAB(TextAsset asset) =>
        [.. asset.Text.TrimStart('\uFEFF').Split(["\r\n", "\n"], StringSplitOptions.RemoveEmptyEntries).Select(CsvRow.Parse)];

    public static List<List<string>> Read(string path, Encoding encoding) => CsvRow.ReadFile(path, encoding);

    public static List<string> ParseLine(string line) => CsvRow.Parse(line);

    public static string GetCSVFormat(string cell) => CsvRow.FormatCell(cell);

    public static string GetCSVFormatLine(IEnumerable<string> cells) => CsvRow.Format(cells);
}
