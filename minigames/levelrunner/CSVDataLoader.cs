using System.Globalization;

namespace LevelRunner;

/// <summary>How strong the crowd before a level's castle is.</summary>
public sealed record CSVABData(int Level, int MaxEnemyLevel, int MinEnemyLevel);

/// <summary>Reads the table of levels, whatever its lines end with.</summary>
public static class CSVDataLoader
{
    public static List<CSVABData> LoadCSVData(string table)
    {
        var lines = table.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var names = lines[0].Split(',');
        return [.. lines.Skip(1).Select(line =>
        {
            var cells = line.Split(',');
            int Cell(string name) => int.Parse(cells[Array.IndexOf(names, name)], CultureInfo.InvariantCulture);
            return new CSVABData(Cell("Level"), Cell("MaxEnemyLevel"), Cell("MinEnemyLevel"));
        })];
    }
}
