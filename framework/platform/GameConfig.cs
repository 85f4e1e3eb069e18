using System.Globalization;
using AssetLoadSubPackageCfg;
using Engine;
using War.Base;

/// <summary>The switches of this build, from the built-in text "game_config". Where one is missing or wrong, the usual value counts.</summary>
public sealed class GameConfig
{
    private readonly Dictionary<string, object?>? gameConfig;

    private GameConfig()
    {
        gameConfig = JsonTable.Parse(BuiltIn.FindText("game_config"));
        if (TryGetBool("ENABLE_SUB_PACKAGE", false))
            gameConfig = JsonTable.Parse(SubPackageCfg.GetReplaceGameconfig());
    }

    /// <summary>Whether the settings of a sub-package may still come.</summary>
    public bool NotRepaceGameConfig { get; private set; } = true;

    private static State Now => Statics<State>.Now;

    /// <summary>Read when first asked for, and once more when a sub-package has changed it.</summary>
    public static GameConfig Instance()
    {
        var known = Now.Instance ??= new GameConfig();
        return known.NotRepaceGameConfig && SubPackageCfg.isFinishReplace && known.TryGetBool("ENABLE_SUB_PACKAGE", false)
            ? Now.Instance = new GameConfig { NotRepaceGameConfig = false }
            : known;
    }

    public bool TryGetBool(string key, bool defaultValue)
    {
        if (gameConfig == null || !gameConfig.TryGetValue(key, out var value))
            return defaultValue;

        try
        {
            return Convert.ToBoolean(value, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or InvalidCastException)
        {
            Log.Error($"\"{key}\" of game_config is \"{value}\", which is neither true nor false.");
            return defaultValue;
        }
    }

    public string? TryGetString(string key, string? defaultValue) =>
        gameConfig != null && gameConfig.TryGetValue(key, out var value) ? Convert.ToString(value, CultureInfo.InvariantCulture) : defaultValue;

    private sealed class State
    {
        public GameConfig? Instance;
    }
}
