using Engine;

namespace War.Base;

/// <summary>What is known of one bundle: who needs it, how it is coming, and the open bundle once it is there.</summary>
public sealed class LoadedAssetBundle(CachedAssetBundle cached, bool isLoadingAssetBundleManifest)
{
    public readonly bool m_IsLoadingAssetBundleManifest = isLoadingAssetBundleManifest;
    public CachedAssetBundle m_cachedAssetBundle = cached;

    /// <summary>Loads that haven't been released.</summary>
    public int m_ReferencedCount = 1;

    public Bundle? m_AssetBundle;

    /// <summary>All of the way from its source, until it is open. A bundle that can't be had gives null.</summary>
    public Task<Bundle?>? m_AssetBundleRequest;

    /// <summary>What is being turned back into a plain bundle.</summary>
    public EncryptResourceLoader? m_WebLoad;

    /// <summary>A download of its own.</summary>
    public WebLoad? m_cWebLoad;

    /// <summary>A request that a script has made for it, and whether that has been sent.</summary>
    public WebRequest? m_webWebLoad;
    public bool isSendRequest;

    /// <summary>The task of the background download that it waits for, or 0.</summary>
    public uint m_bgId;

    public bool isMiniAppAssetBundle;

    /// <summary>The asset that was asked for first.</summary>
    public Task<object?>? m_LoadAssetRequest;

    /// <summary>For scripts to keep what they like, until the bundle is closed.</summary>
    public int retryTime = 1;
    public object? asset;
    public object? allAssets;

    /// <summary>Stands for the main asset's name, if set.</summary>
    public string? m_AssetName;

    private readonly Dictionary<(int LoadType, string Name), Task<object?>> assets = [];

    /// <summary>The main asset's name, or "".</summary>
    public string AssetName => m_AssetName ?? (m_AssetBundle != null && m_AssetBundle.Names.Count > 0 ? m_AssetBundle.Names[0] : "");

    public bool IsMem => m_AssetBundle != null;

    public bool IsResValid => IsMem || m_AssetBundleRequest != null;

    /// <summary>Neither there nor coming.</summary>
    public bool IsIdle => !IsResValid;

    public bool IsDispose => m_ReferencedCount == 0;

    /// <summary>Somebody needs it, but nothing is done for it.</summary>
    public bool MissOperate => m_ReferencedCount > 0 && IsIdle;

    internal bool IsComing => !IsMem && m_AssetBundleRequest != null;

    /// <summary>Whether its request asks a server, so that there is nowhere else to get it.</summary>
    internal bool IsFromServer { get; set; }

    /// <summary>How often it was begun to fetch it from a server. Only the last time counts.</summary>
    internal int Fetches { get; set; }

    internal string Name => m_cachedAssetBundle.name;

    /// <summary>Begins to load what a request asks for, once; the bundle must be there.</summary>
    /// <returns>Whether it has been loaded.</returns>
    public bool LoadAsset(LoadConfig config) => Find(config)?.IsCompleted ?? false;

    /// <summary>Forgets how the bundle came.</summary>
    public void ClearLoadState()
    {
        m_WebLoad?.Dispose();
        m_cWebLoad?.Dispose();
        m_webWebLoad?.Dispose();
        m_WebLoad = null;
        m_cWebLoad = null;
        m_webWebLoad = null;
        isSendRequest = false;
        if (m_AssetBundleRequest?.IsCompleted == true)
            m_AssetBundleRequest = null;
    }

    /// <summary>Closes the bundle, and destroys all that was loaded from it.</summary>
    public void Dispose()
    {
        if (m_AssetBundle != null)
            m_AssetBundle.Unload(withAssets: true);
        ClearLoadState();
        m_AssetBundle = null;
        m_ReferencedCount = 0;
        m_bgId = 0;
        isMiniAppAssetBundle = false;
        m_LoadAssetRequest = null;
        asset = allAssets = m_AssetName = null;
        assets.Clear();
    }

    internal void Take(Bundle bundle)
    {
        m_AssetBundle = bundle;
        assets.Clear();
    }

    internal void Keep(string assetName, object asset) => assets[(LoadConfig.SINGLE, assetName)] = Task.FromResult<object?>(asset);

    internal object? FindLoaded(string assetName) =>
        assets.GetValueOrDefault((LoadConfig.SINGLE, assetName)) is { IsCompletedSuccessfully: true } asset ? asset.GetAwaiter().GetResult() : null;

    internal Task<object?>? Find(LoadConfig config)
    {
        if (m_AssetBundle == null)
            return null;

        var key = (config.loadType, config.assetName);
        if (!assets.TryGetValue(key, out var asset) || (asset.IsCompletedSuccessfully && IsSpent(asset.GetAwaiter().GetResult())))
            assets[key] = asset = config.Load(m_AssetBundle, config.assetName == "" ? m_AssetName : null);
        m_LoadAssetRequest ??= asset;
        return asset;
    }

    /// <summary>Whether somebody has destroyed an asset, or one of several.</summary>
    private static bool IsSpent(object? asset) => asset is EngineObject { IsDestroyed: true } || (asset is EngineObject[] all && Array.Exists(all, static one => one.IsDestroyed));
}
