using War.Common;

namespace AssetLoadCfg;

/// <summary>Settings that differ by where the client is sold.</summary>
public static class LoadChannelCfg
{
    public static int TryGetResKeyInt(string key)
    {
        var settings = ResKey.Instance;
        return settings != null ? settings.GetInt(key) : 0;
    }
}
