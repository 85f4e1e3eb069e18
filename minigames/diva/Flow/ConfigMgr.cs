using System.Globalization;
using BraskG;
using Engine;

namespace Diva;

/// <summary>The parts of a level from top to bottom, by their numbers.</summary>
public sealed record DivaLevelConfig(int[] fragmentIndex);

/// <summary>The forces on the ball, and what the levels consist of.</summary>
public sealed class ConfigMgr : ConfigMgr<BraskGame>
{
    /// <summary>How the ball slows down on the ground, and near a hole.</summary>
    public float ballDrag1 = 0.5f;
    public float ballDrag2 = 1;

    /// <summary>The push of a shot for each unit that the finger has pulled.</summary>
    public float ballFireForce = 200;

    /// <summary>The longest pull that counts, in parts of the screen.</summary>
    public float balMaxFire = 0.2f;
    public float ballBounceForce = 10;
    public int heartSize = 3;
    public float ballGravity = 35;
    public float holeAreaGravity = 65;
    public float holeEdgeGravity = 400;
    public float holeEdgeAcc = 100;

    /// <summary>How far below each other the parts hang.</summary>
    public float levelPartHeight = 10;

    /// <summary>The number of the last level.</summary>
    public int maxLevel = 48;

    /// <summary>A table for each level, from number 0; the first column has the numbers of its parts.</summary>
    public TextAsset[] levelCfgTextArr = [];

    public List<DivaLevelConfig> levelConfigs { get; } = [];

    protected override void OnStart()
    {
        LoadPlayerConfig();
        BraskGame.RegisterOnAsyncInited(() =>
        {
            levelConfigs.Clear();
            foreach (var table in levelCfgTextArr.OfType<TextAsset>()) // one may not be set
                levelConfigs.Add(new DivaLevelConfig([.. ConvertCSVtoDataTable(table.Text).Rows.Select(static row => int.Parse(row[0], CultureInfo.InvariantCulture))]));
        });
    }
}
