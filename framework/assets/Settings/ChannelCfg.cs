using Engine;
using War.Base;
using War.Script;

namespace AssetLoadCfg;

/// <summary>The update information that lies in the package, as it was when the client was built.</summary>
public sealed class ChannelCfg : Component
{
    /// <summary>Null until it has been read.</summary>
    public Dictionary<string, object?>? assetsUpdateInfo { get; private set; }

    public LoadState loadState => assetsUpdateInfo != null ? LoadState.LOADED : LoadState.NONE;

    /// <summary>Reads the file when first asked, and calls back within this call. A file that can't be read has no settings.</summary>
    public void LoadChannelCfg(Action<ChannelCfg>? action)
    {
        assetsUpdateInfo ??= Read();
        Guarded.Call(action, this);
    }

    /// <summary>A setting that is a table itself.</summary>
    public bool TryGetValue(string key, out Dictionary<string, object?>? table)
    {
        table = null;
        if (assetsUpdateInfo == null)
            Log.Error("ChannelCfg, update.json 未加载");
        else if (assetsUpdateInfo.TryGetValue(key, out var found))
            table = (Dictionary<string, object?>?)found;
        return assetsUpdateInfo?.ContainsKey(key) == true;
    }

    public bool TryGetValue<T>(string key, out T? value) => TryGetValue(assetsUpdateInfo, key, out value);

    /// <summary>A setting that must be of a kind; whole numbers are those of 64 bits.</summary>
    public bool TryGetValue<T>(Dictionary<string, object?>? map, string key, out T? value)
    {
        value = default;
        if (map == null)
        {
            Log.Error("ChannelCfg, map 为空");
            return false;
        }

        if (!map.TryGetValue(key, out var found))
            return false;

        if (found is T known)
            value = known;
        else if (found != null || value != null)
        {
            Log.Error($"将 {key} 属性转换为 {typeof(T)} 类型失败\n{found?.GetType()}");
            return false;
        }

        return true;
    }

    private static Dictionary<string, object?> Read()
    {
        var text = AssetBundleManager.ReadConfig(BaseLoader.GetPackageAssetsPath() + AssetBundleManager.UPDATE_CONFIG);
        if (text == null)
            Log.Info("Load bytesArray Not Platform !");
        else if (JsonTable.Parse(text) is { } read)
            return read;
        else
            Log.Error("error AssetsLoadCfg : " + AssetBundleManager.UPDATE_CONFIG);
        return [];
    }
}
