using System.Globalization;
using Engine;

namespace War.Base;

/// <summary>What happens to the client, for those who count it.</summary>
internal sealed class GameEvents
{
    private const string FirstTimeName = "utc0_timestamp";
    private const string ClassName = "random_classify";

    public static GameEvents Now => Statics<GameEvents>.Now;

    public AssetBundleManager.TrackEventHandler? Counter { get; set; }

    /// <summary>What belongs to every event.</summary>
    public Dictionary<string, object?> Common { get; set; } = [];

    public static void Track(string ev, params ReadOnlySpan<(string Key, object? Value)> properties)
    {
        var all = new Dictionary<string, object?>();
        foreach (var (key, value) in properties)
            all[key] = value;
        AssetBundleManager.TrackEvent(ev, all);
    }

    /// <summary>When this installation told its first event, in seconds since 1970.</summary>
    public static long FindFirstTime()
    {
        if (long.TryParse(Preferences.GetText(FirstTimeName), CultureInfo.InvariantCulture, out var first))
            return first;

        first = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        Preferences.SetText(FirstTimeName, first.ToString(CultureInfo.InvariantCulture));
        return first;
    }

    public static int FindPlayerClass()
    {
        if (Preferences.GetInt(ClassName, -1) == -1)
            Preferences.SetInt(ClassName, (int)(FindFirstTime() % 1000));
        return Preferences.GetInt(ClassName);
    }

    public void Tell(string ev, Dictionary<string, object?>? properties, JsonModule module)
    {
        if (properties != null)
            AddCommon(properties);
        var json = EventJson.Write(properties, module);
        Log.Warning("ABTrackEvent:" + ev + json);
        try
        {
            Counter?.Invoke(ev, json);
        }
        catch (Exception error) // who counts must not disturb the game
        {
            Log.Error(error, ev);
        }
    }

    private void AddCommon(Dictionary<string, object?> properties)
    {
        properties["since_start_time"] = (double)Time.RealNow;
        properties["curExternalVersion"] = Config.GetConfigValue("curExternalVersion") ?? "";
        if (Common.Count == 0)
        {
            Common["utc0_timestamp"] = FindFirstTime();
            Common["random_ver"] = FindPlayerClass();
        }

        foreach (var (key, value) in Common)
            properties[key] = value;
    }
}
