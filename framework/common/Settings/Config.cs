using System.Diagnostics.CodeAnalysis;
using Engine;

namespace War.Base;

/// <summary>Switches that the start-up updater and the scripts set while the client runs.</summary>
public static class Config
{
    /// <summary>Whether pictures of actors may fly at their targets.</summary>
    public static bool EnableMoveAttackBehaviour { get => Now.Flies; set => Now.Flies = value; }

    /// <summary>Whether skills may crack the cards of actors.</summary>
    public static bool EnableCrazingBehaviour { get => Now.Cracks; set => Now.Cracks = value; }

    /// <summary>Whether battles may darken the stage around those who act.</summary>
    public static bool EnableDimEffect { get => Now.Dims; set => Now.Dims = value; }

    /// <summary>Whether the downloads are looked through beside the game.</summary>
    public static bool EnableThread { get => Now.Checks; set => Now.Checks = value; }

    /// <summary>Whether the log names each download.</summary>
    public static bool EnableHttpDownloadLog { get => Now.NamesDownloads; set => Now.NamesDownloads = value; }

    // For scripts alone.
    public static bool EnableResPreload { get => Now.Preloads; set => Now.Preloads = value; }

    public static bool EnableUpdateHashRemote { get => Now.UpdatesList; set => Now.UpdatesList = value; }

    public static string HookResKey { get => Now.ResKey; set => Now.ResKey = value; }

    public static string HookChResKey { get => Now.ChResKey; set => Now.ChResKey = value; }

    /// <summary>All switches. Scripts may take them all away by nil.</summary>
    [AllowNull]
    public static Dictionary<string, object?> userData { get => Now.Data; set => Now.Data = value ?? []; }

    /// <summary>The longest name that marks the resources of a channel; longer ones mark those of a mini-game.</summary>
    public const int CH_RES_NAME_LIMIT = 4;

    public static bool IsChResName(string? name) => name is { Length: > 0 and <= CH_RES_NAME_LIMIT };

    public static bool IsMGameName(string? name) => name is { Length: > CH_RES_NAME_LIMIT };

    public static bool IsTrue(string key, bool defaultValue = false) =>
        bool.TryParse(GetConfigValue(key)?.ToString(), out var value) ? value : defaultValue;

    public static object? GetConfigValue(string? key) => string.IsNullOrEmpty(key) ? null : userData.GetValueOrDefault(key);

    public static void SetConfig(string? key, object? value)
    {
        if (!string.IsNullOrEmpty(key))
            userData[key] = value;
    }

    /// <summary>Adds what isn't set yet.</summary>
    public static void AddConfigs(Dictionary<string, object?>? configs)
    {
        foreach (var (key, value) in configs ?? [])
            userData.TryAdd(key, value);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public bool Flies;
        public bool Cracks;
        public bool Dims;
        public bool Checks = true;
        public bool NamesDownloads;
        public bool Preloads = true;
        public bool UpdatesList = true;
        public string ResKey = "";
        public string ChResKey = "";
        public Dictionary<string, object?> Data = [];
    }
}
