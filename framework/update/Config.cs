namespace War.Base;

/// <summary>Switches that the start-up updater and the scripts set while the client runs.</summary>
public static class Config
{
    /// <summary>Whether pictures of actors may fly at their targets.</summary>
    public static bool EnableMoveAttackBehaviour;

    /// <summary>Whether skills may crack the cards of actors.</summary>
    public static bool EnableCrazingBehaviour;

    /// <summary>Whether battles may darken the stage around those who act.</summary>
    public static bool EnableDimEffect;

    public static string HookResKey = "";
    public static string HookChResKey = "";
    public static Dictionary<string, object?> userData = [];

    /// <summary>The longest name that marks the resources of a channel; longer ones mark those of a mini-game.</summary>
    public const int CH_RES_NAME_LIMIT = 4;

    static Config() => Engine.Game.Ended += static () =>
    {
        EnableMoveAttackBehaviour = EnableCrazingBehaviour = EnableDimEffect = false;
        HookResKey = HookChResKey = "";
        userData.Clear();
    };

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
}
