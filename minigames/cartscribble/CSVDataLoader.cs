using System.Globalization;

namespace CartScribble;

/// <param name="BreakForce">What the glue between two pieces of a wheel holds.</param>
/// <param name="CarCount">The ink.</param>
public sealed record CSVABData(int Level, int PlayerSpeed, int EnemySpeed, int BreakForce, int CarCount);

/// <summary>Reads what differs from level to level.</summary>
public static class CSVDataLoader
{
    public static List<CSVABData> LoadCSVData(string table)
    {
        var lines = table.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var names = lines[0].Split(',');
        return [.. lines.Skip(1).Select(line =>
        {
            var cells = line.Split(',');
            int Cell(string name) => int.Parse(cells[Array.IndexOf(names, name)], CultureInfo.InvariantCulture);
            return new CSVABData(Cell("Level"), Cell("PlayerSpeed"), Cell("EnemySpeed"), Cell("BreakForce"), Cell("CarCount"));
        })];
    }
}
