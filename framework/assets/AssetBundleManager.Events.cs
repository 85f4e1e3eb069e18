using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using Engine;

namespace War.Base;

public enum JsonModule
{
    Compact = 0,
    Indented = 1,
}

// What happens to the client, for those who count it.
public sealed partial class AssetBundleManager
{
    public static TrackEventHandler? trackEvent;

    private const string FirstTimeName = "utc0_timestamp";
    private const string ClassName = "random_classify";

    private static readonly JsonSerializerOptions compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private static readonly JsonSerializerOptions indented = new(compact) { WriteIndented = true };

    /// <summary>What belongs to every event.</summary>
    public static readonly Dictionary<string, object?> userUniformProperties = [];

    public delegate void TrackEventHandler(string eventName, string properties);

    public static void TrackEvent(string ev, Dictionary<string, object?>? dic, JsonModule jsonModule = JsonModule.Indented)
    {
        if (dic != null)
            AddCommon(dic);
        var json = ToJson(dic, jsonModule);
        Log.Warning("ABTrackEvent:" + ev + json);
        try
        {
            trackEvent?.Invoke(ev, json);
        }
        catch (Exception error) // who counts must not disturb the game
        {
            Log.Error(error, ev);
        }
    }

    /// <summary>Seconds since 1970.</summary>
    public static long GetTimeStamp() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>When this installation told its first event.</summary>
    public static long GetFirstTimeStamp()
    {
        if (long.TryParse(Preferences.GetText(FirstTimeName), CultureInfo.InvariantCulture, out var first))
            return first;

        first = GetTimeStamp();
        Preferences.SetText(FirstTimeName, first.ToString(CultureInfo.InvariantCulture));
        return first;
    }

    /// <summary>One of a thousand classes into which the players fall by chance.</summary>
    public static int GetUserRandomClassify()
    {
        if (Preferences.GetInt(ClassName, -1) == -1)
            Preferences.SetInt(ClassName, (int)(GetFirstTimeStamp() % 1000));
        return Preferences.GetInt(ClassName);
    }

    public static void SetUserUniformProperty(string key, object? value) => userUniformProperties[key] = value;

    public static string ToJson(object? obj, JsonModule jsonModule = JsonModule.Indented)
    {
        if (!Enum.IsDefined(jsonModule))
            Log.Error($"There is no JSON module {jsonModule}; the indented writer is used.");
        return JsonSerializer.Serialize(obj, jsonModule == JsonModule.Compact ? compact : indented);
    }

    private static void AddCommon(Dictionary<string, object?> properties)
    {
        properties["since_start_time"] = (double)Time.RealNow;
        properties["curExternalVersion"] = Config.GetConfigValue("curExternalVersion") ?? "";
        if (userUniformProperties.Count == 0)
        {
            userUniformProperties["utc0_timestamp"] = GetFirstTimeStamp();
            userUniformProperties["random_ver"] = GetUserRandomClassify();
        }

        foreach (var (key, value) in userUniformProperties)
            properties[key] = value;
    }

    private static void Track(string ev, params ReadOnlySpan<(string Key, object? Value)> properties)
    {
        var all = new Dictionary<string, object?>();
        foreach (var (key, value) in properties)
            all[key] = value;
        TrackEvent(ev, all);
    }
}
