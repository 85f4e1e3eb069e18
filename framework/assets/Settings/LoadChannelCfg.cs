using Engine;
using War.Common;

namespace AssetLoadCfg;

/// <summary>Settings that differ by where the client is sold: the package's own, or else those of the built-in key table.</summary>
public static class LoadChannelCfg
{
    /// <summary>The package's settings; null until somebody has asked for them.</summary>
    public static ChannelCfg? channelCfg => Now.Settings;

    /// <summary>Reads the package's settings, if that hasn't been done, and hands them over.</summary>
    public static void LoadConfig(Action<ChannelCfg>? action)
    {
        if (Now.Settings == null)
            Now.Settings = Scene.Create("LoadChannelGo").Add<ChannelCfg>();
        Now.Settings.LoadChannelCfg(action);
    }

    public static int TryGetResKeyInt(string key)
    {
        if (Now.Settings != null && Now.Settings.TryGetValue(key, out long value))
            return (int)value;

        var settings = ResKey.Instance;
        return settings != null ? settings.GetInt(key) : 0;
    }

    /// <summary>Opens a bundle at once; null if it can't be read.</summary>
    public static Bundle? LoadBundle(string path) => FileEd.LoadBytes(path) is { } content ? Bundle.Open(content) : null;

    private static State Now => Statics<State>.Now;

    private sealed class State { public ChannelCfg? Settings; }
}
