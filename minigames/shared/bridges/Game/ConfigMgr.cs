using System.Globalization;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>A row of the level table.</summary>
public sealed class SpanLevelConfig
{
    /// <summary>What a bridge may cost.</summary>
    public int money;
    public int trueLevelIndex;

    /// <summary>The view of the level.</summary>
    public int baseFov;

    /// <summary>The place where it lies.</summary>
    public int bgIndex;

    // How much may be drawn.
    public float maxRoadLength;
    public float maxSupportLength;
}

public sealed class GameConfig : DataAsset
{
    public string gameVersion = "v0.0.1";
    public int maxLevel = 48;

    /// <summary>How long the camera takes from the building to the run.</summary>
    public float camTranTime = 1;

    /// <summary>How long a question takes to appear.</summary>
    public float popTranTime = 0.35f;

    /// <summary>How far behind the bars their second row stands.</summary>
    public System.Numerics.Vector3 copyOffset = new(0, 0, 3);

    // Where the camera may go while the player builds, and how near.
    public float maxX = 25;
    public float maxY = 15;
    public float minY = -10;
    public float camMaxOrthoSize = 33;
    public float camMinOrthoSize = 10;

    public float shadowDistance = 50;
}

/// <summary>What the player has chosen and learnt.</summary>
public sealed class PlayerData
{
    public bool isAutoConnectOn = true;
    public bool isGridOn = true;
    public bool isCompletedTutorialOne;
    public bool isCompletedTutorialTwo;
}

[Order(-52)]
public sealed class ConfigMgr : ConfigMgr<BraskGame, PlayerData>
{
    /// <summary>The table of the levels.</summary>
    public BraskReferObject spanLevelCfgTextRefer = new();

    public BraskReferObject gameConfigRefer = new();

    [NotStored]
    public SpanLevelConfig[] spanLevelConfigs = [];

    public GameConfig gameConfig => field != null ? field : field = gameConfigRefer.GetRefer<GameConfig>()!;

    public int curLevelIndex => BraskGame.Instance!.levelIndex;

    protected override string SaveKey => $"{gameVersion}:span_playerData";

    public void InitConfigRefer()
    {
        spanLevelCfgTextRefer.InitRefer(table => spanLevelConfigs = [.. ConvertCSVtoDataTable(((TextAsset)table!).Text).Rows.Select(Read)]);
        gameVersion = gameConfig.gameVersion;
        Log.Info("configmgr init refer done");
    }

    internal void ForgetPlayer() => Preferences.Delete(SaveKey);

    public void SetConfig() => BraskGame.Flow.ConfigSet();

    protected override void OnStart()
    {
        InitConfigRefer();
        LoadPlayerConfig();
        if (playerData != null)
            return;

        playerData = new PlayerData();
        SavePlayerConfig();
    }

    private static SpanLevelConfig Read(string[] row) => new()
    {
        money = (int)Cell(row, 1),
        trueLevelIndex = (int)Cell(row, 2),
        baseFov = (int)Cell(row, 3),
        bgIndex = (int)Cell(row, 4),
        maxRoadLength = Cell(row, 5),
        maxSupportLength = Cell(row, 6),
    };

    /// <summary>Not every game's table has all columns.</summary>
    private static float Cell(string[] row, int column) => column >= row.Length ? 0
        : float.TryParse(row[column], CultureInfo.InvariantCulture, out var number) ? number
        : throw new InvalidDataException($"The levels' line \"{string.Join(',', row)}\" has \"{row[column]}\" where a number belongs.");
}
