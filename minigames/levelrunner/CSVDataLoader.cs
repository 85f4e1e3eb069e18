using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>How strong the crowd before a level's castle is.</summary>
public sealed record CSVABData(int Level, int MaxEnemyLevel, int MinEnemyLevel);

/// <summary>Reads the table of levels.</summary>
public static class CSVDataLoader
{
    public static List<CSVABData> LoadCSVData(string table) =>
        [.. CsvUtil.LoadNumbers(table, "Level", "MaxEnemyLevel", "MinEnemyLevel").Select(static row => new CSVABData(row["Level"], row["MaxEnemyLevel"], row["MinEnemyLevel"]))];
}
