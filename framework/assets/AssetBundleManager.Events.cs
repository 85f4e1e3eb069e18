using System.Diagnostics.CodeAnalysis;

namespace War.Base;

public enum JsonModule
{
    Compact = 0,
    Indented = 1,
}

// What happens to the client, for those who count it.
public sealed partial class AssetBundleManager
{
    public delegate void TrackEventHandler(string eventName, string properties);

    public static TrackEventHandler? trackEvent
    {
        get => GameEvents.Now.Counter;
        set => GameEvents.Now.Counter = value;
    }

    /// <inheritdoc cref="GameEvents.Common"/>
    [AllowNull]
    public static Dictionary<string, object?> userUniformProperties
    {
        get => GameEvents.Now.Common;
        set => GameEvents.Now.Common = value ?? [];
    }

    public static void TrackEvent(string ev, Dictionary<string, object?>? dic, JsonModule jsonModule = JsonModule.Indented) => GameEvents.Now.Tell(ev, dic, jsonModule);

    /// <summary>Seconds since 1970.</summary>
    public static long GetTimeStamp() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <inheritdoc cref="GameEvents.FindFirstTime"/>
    public static long GetFirstTimeStamp() => GameEvents.FindFirstTime();

    /// <summary>One of a thousand classes into which the players fall by chance.</summary>
    public static int GetUserRandomClassify() => GameEvents.FindPlayerClass();

    public static void SetUserUniformProperty(string key, object? value) => userUniformProperties[key] = value;

    public static string ToJson(object? obj, JsonModule jsonModule = JsonModule.Indented) => EventJson.Write(obj, jsonModule);
}
