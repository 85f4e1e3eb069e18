using System.Globalization;
using BraskG;
using Engine;

namespace YvexViziDiva;

public sealed class SpanLevelConfig
{
    /// <summary>The number under which the level is stored.</summary>
    public int trueLevelIndex;
}

/// <summary>Knows in which order the levels are played.</summary>
public sealed class ConfigMgr : ConfigMgr<BraskGame>
{
    /// <summary>The table: one row for each level, with the number of its template in the second column.</summary>
    public TextAsset? levelCfgText;

    [NotStored]
    public SpanLevelConfig[] spanLevelConfigs = [];

    protected override void OnCreate() => spanLevelConfigs =
        [.. ConvertCSVtoDataTable(levelCfgText!.Text).Rows.Select(row => new SpanLevelConfig { trueLevelIndex = int.Parse(row[1], CultureInfo.InvariantCulture) })];

    protected override void OnStart() => LoadPlayerConfig();
}
