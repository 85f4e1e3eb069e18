using System.Globalization;
using Engine;

namespace War.Base;

/// <summary>The switches of this build for scripts, which may change them. They come from the built-in text "game_config".</summary>
public static class GameConfig
{
    public const string kRes_GameConfig_isEnableLog = "kRes_GameConfig_isEnableLog";

    /// <summary>Whether the preference of that name was 1 when somebody asked first.</summary>
    public static bool IsEnableLog => Now.IsLogged ??= Preferences.GetInt(kRes_GameConfig_isEnableLog) == 1;

    public static Dictionary<string, object?>? game_config { get => Now.Table; set => Now.Table = value; }

    public static Dictionary<string, object?> GetCfg
    {
        get
        {
            if (game_config == null)
                LoadCfg();
            return game_config!;
        }
    }

    private static State Now => Statics<State>.Now;

    public static void LoadCfg() => game_config = JsonTable.Parse(BuiltIn.FindText("game_config")) ?? [];

    /// <summary>Only phones of one maker have anything to read anew.</summary>
    public static void ReLoad()
    {
    }

    public static string GetCfgToString() => AssetBundleManager.ToJson(GetCfg, JsonModule.Compact);

    public static void SetCfg(Dictionary<string, object?>? table) => game_config = table;

    public static void SetCfg(string text) => game_config = JsonTable.Parse(text);

    public static bool TryGetBool(string key, bool defaultValue) => Find(key, out var value) ? Convert.ToBoolean(value, CultureInfo.InvariantCulture) : defaultValue;

    public static int TryGetInt(string key, int defaultValue) => Find(key, out var value) ? Convert.ToInt32(value, CultureInfo.InvariantCulture) : defaultValue;

    public static string? TryGetString(string key, string? defaultValue) =>
        Find(key, out var value) ? Convert.ToString(value, CultureInfo.InvariantCulture) ?? "" : defaultValue;

    public static bool IsIOS() => false;

    private static bool Find(string key, out object? value) => GetCfg.TryGetValue(key, out value);

    private sealed class State
    {
        public Dictionary<string, object?>? Table;
        public bool? IsLogged;
    }
}
