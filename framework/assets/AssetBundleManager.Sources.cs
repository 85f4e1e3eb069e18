using Engine;

namespace War.Base;

// The ways from each kind of source to an open bundle.
public sealed partial class AssetBundleManager
{
    /// <summary>How often each server is asked for a bundle of which it has a wrong version, or none.</summary>
    public const int MAX_REWEB_URL_TIMES = 2;

    /// <summary>In seconds.</summary>
    public static int CONST_MAX_TIME_OUT = 40;

    /// <summary>Whether bundles are downloaded again by a plain request instead of the background downloads.</summary>
    public static bool s_IsEnableHttpsocket2Reweb;

    /// <summary>Whether bundles that are asked for by their address are never kept.</summary>
    public static bool ENABLE_ASSETBUNDLE_PACKAGEASSETS_UPDATE;

    /// <summary>Whether bundles that come in from elsewhere are marked as those of a mini-game program.</summary>
    public static bool ENABLE_MINIAPP_ASSETBUNDLE;

    /// <summary>Told when the download of a bundle begins.</summary>
    public static Action<string>? OnTryLoad;

    public static HashCheckLoadFunc loadFuncLocal = LoadLocal;
    public static HashCheckLoadFunc loadFuncLocalPackageOffset = LoadAtOffset;
    public static HashCheckLoadFunc loadFuncLocalPackage = LoadFromPackage;
    public static HashCheckLoadFunc remoteLoadFunc = LoadFromServer;

    private const float RetryPause = 3;
    private const float RetryPauseWithoutNetwork = 10;

    /// <summary>Those who wait for background downloads: they get what went wrong, or null.</summary>
    private static readonly Dictionary<string, TaskCompletionSource<(string? Error, bool IsFinal)>> downloads = [];

    /// <summary>Loads a bundle anew from the next server.</summary>
    public static void ReWebLoad(LoadedAssetBundle bundle, string error, object? param)
    {
        RetryTimes(GetEncryAssetBundleName(bundle.Name));
        TellRetry(bundle, error);
        if (hashCaching?.GetListKeyContent(bundle.Name) != null)
            CheckLocalHash(bundle.Name);
        if (bundle.m_AssetBundleRequest != null)
            _ = CloseLate(bundle.m_AssetBundleRequest);
        bundle.IsFromServer = true;
        bundle.m_AssetBundleRequest = Download(bundle);
        if (!loading.Contains(bundle))
            loading.Add(bundle);
    }

    /// <summary>Begins the background download of a bundle, or finds the one that runs.</summary>
    /// <returns>The number of its task; 0 if there is nothing to download.</returns>
    public static uint LoadBackground(LoadedAssetBundle bundle, bool forceRemote)
    {
        var manager = BgDownloadMgr.Instance;
        if (!forceRemote && !IsRemote(bundle.Name))
        {
            OnFinishDownLoadFunc(bundle.Name);
            return 0;
        }

        if (manager.GetTask(bundle.Name) is > 0 and var running)
            return running;

        var task = manager.RequestObj(bundle.Name, forceRemote);
        task?.Start();
        return task?.Taskid ?? 0;
    }

    /// <summary>A request for a bundle, which may have been sent already.</summary>
    public static WebRequest GetAssetWebRequest(string assetBundlePath, uint crc, out bool reqSent, out bool isMiniAppAssetBundle, CachedAssetBundle cached, int timeout)
    {
        isMiniAppAssetBundle = false;
        reqSent = false;
        if (PreposeWebRequestBox.Enabled && PreposeWebRequestBox.Pop(assetBundlePath, out var sent))
        {
            reqSent = true;
            return sent;
        }

        if (ENABLE_ASSETBUNDLE_PACKAGEASSETS_UPDATE)
            return GetAssetBundleRequest(assetBundlePath, out isMiniAppAssetBundle, timeout);

        var request = WebRequest.GetBundle(assetBundlePath, cached.name, cached.hash, crc);
        request.TimeLimit = timeout;
        return request;
    }

    /// <summary>A request for a bundle that isn't kept.</summary>
    public static WebRequest GetAssetBundleRequest(string url, out bool isMiniAppAssetBundle, int timeout)
    {
        isMiniAppAssetBundle = false;
        return GetAssetBundleHashRequest(url, null, null, timeout);
    }

    public static WebRequest GetAssetBundleRequest(string url, out bool isMiniAppAssetBundle, CachedAssetBundle cachedBundle, int timeout) =>
        GetAssetBundleRequest(url, out isMiniAppAssetBundle, timeout);

    /// <summary>The bundle that a request has brought, or null.</summary>
    public static Bundle? GetAssetBundle(WebRequest request) => request.Error == null ? request.OpenBundle() : null;

    /// <summary>A request for a bundle that is kept under its name and hash, if it has both.</summary>
    public static WebRequest GetAssetBundleHashRequest(string url, string? abname, string? hash, int timeout)
    {
        var request = string.IsNullOrEmpty(abname) || string.IsNullOrEmpty(hash) ? WebRequest.Get(url) : WebRequest.GetBundle(url, abname, hash);
        request.TimeLimit = timeout;
        return request;
    }

    public static WebRequest? GetCachedAssetBundleRequest(string abname, int timeout) =>
        GetResUrlOffset(abname) is { } url && hashRemote?[abname] is { Length: > 0 } hash ? GetAssetBundleHashRequest(url, abname, hash, timeout) : null;

    public static void OnFinishDownLoadFunc(string name) => EndDownload(name, null, isFinal: false);

    public static void OnErrorEventHandler(string abname, string url, int errcode, string errorDes) =>
        EndDownload(abname, $"{url}{errcode}{errorDes}", isFinal: errcode == BgDownloadMgr.WrongAnswer);

    public static void OnCancelDownLoadFunc(string name)
    {
        if (hashCaching?[name] is { Length: > 0 })
            OnFinishDownLoadFunc(name);
        else
            EndDownload(name, "cancelled", isFinal: true);
    }

    /// <summary>Listens to the background downloads, once.</summary>
    public static void RegisterDownLoadFunc()
    {
        var manager = BgDownloadMgr.Instance;
        manager.UnRegisterDownloadFinishHandler(OnFinishDownLoadFunc);
        manager.UnRegisterDownloadErrorHandler(OnErrorEventHandler);
        manager.UnRegisterDownloadCancleHandler(OnCancelDownLoadFunc);
        manager.RegisterDownloadFinishHandler(OnFinishDownLoadFunc);
        manager.RegisterDownloadErrorHandler(OnErrorEventHandler);
        manager.RegisterDownloadCancleHandler(OnCancelDownLoadFunc);
        BgDownloadFileMgr.InitCachingFileMgr();
    }

    private static void LoadLocal(hashCheck hc, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncry)
    {
        if (isEncry)
            Read(hc, bundle, isEncry, isSingleEncrypt: false);
        else
            bundle.m_AssetBundleRequest = Bundle.OpenAsync(FindFile(hc, name), 0, SumOf(hc, name));
    }

    private static void LoadAtOffset(hashCheck hc, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncry) =>
        bundle.m_AssetBundleRequest = Bundle.OpenAsync(FindFile(hc, name), GetABOffset(m_abBaseOffset, m_abNameMod, name), SumOf(hc, name));

    private static void LoadFromPackage(hashCheck hc, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncry)
    {
        var isSingleEncrypt = IsSingleEncrypt(name);
        if (isEncry || isSingleEncrypt)
            Read(hc, bundle, isEncry: true, isSingleEncrypt);
        else if (HasOffsets)
            loadFuncLocalPackageOffset(hc, name, bundle, isManifest, isEncry);
        else if (m_workparam > 0)
            Read(hc, bundle, isEncry: false, isSingleEncrypt: false);
        else
            loadFuncLocal(hc, name, bundle, isManifest, isEncry);
    }

    private static void LoadFromServer(hashCheck hc, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncry)
    {
        bundle.m_AssetBundleRequest = Download(bundle);
        if (!IsInCaching(name))
            OnTryLoad?.Invoke(name);
    }

    /// <summary>For bundles that must be turned back into plain ones.</summary>
    private static void Read(hashCheck hc, LoadedAssetBundle bundle, bool isEncry, bool isSingleEncrypt)
    {
        var node = new EncryptResourceLoader(bundle.Name, hc.pathFunc!(bundle.Name)!, isEncry, isSingleEncrypt);
        bundle.m_AssetBundleRequest = OpenRead(node, SumOf(hc, bundle.Name));
    }

    private static async Task<Bundle?> OpenRead(EncryptResourceLoader node, uint crc)
    {
        await m_EncryptResourceWorker!.Read(node);
        return node.isDone ? await Bundle.OpenAsync(node.bytes!, crc) : null;
    }

    /// <summary>
    /// Fetches a bundle for as long as somebody needs it, each time from the next server, since the network may come back.
    /// Only when all of them have nothing right to give, there is no use in going on.
    /// </summary>
    private static async Task<Bundle?> Download(LoadedAssetBundle bundle)
    {
        for (var refusals = 0; bundle.m_ReferencedCount > 0;)
        {
            var isPlain = !IsEncryptType(bundle.Name);
            var (opened, error, isFinal) = isPlain && !s_IsEnableHttpsocket2Reweb ? await DownloadInBackground(bundle) : await DownloadDirectly(bundle, isPlain);
            if (opened != null)
                return opened;
            if (isFinal && ++refusals >= MAX_REWEB_URL_TIMES * Math.Max(1, resource_urls?.Length ?? 1))
                return null;

            RetryTimes(GetEncryAssetBundleName(bundle.Name));
            TellRetry(bundle, error);
            await Pause(Device.Network != NetworkKind.None ? RetryPause : RetryPauseWithoutNetwork);
        }

        return null;
    }

    private static async Task<(Bundle? Bundle, string Error, bool IsFinal)> DownloadInBackground(LoadedAssetBundle bundle)
    {
        var name = bundle.Name;
        if (!downloads.TryGetValue(name, out var end))
            downloads[name] = end = new TaskCompletionSource<(string? Error, bool IsFinal)>();
        bundle.m_bgId = LoadBackground(bundle, forceRemote: true);
        var (error, isFinal) = await end.Task;
        bundle.m_bgId = 0;
        var opened = error == null ? await Bundle.OpenAsync(BgDownloadFileMgr.GetNewCachingDataPath(name), 0, SumOf(hashRemote, name)) : null;
        return (opened, error ?? "This is no bundle.", isFinal || error == null);
    }

    /// <summary>What doesn't go through the background downloads: it is kept as it came, beside the package's own list.</summary>
    private static async Task<(Bundle? Bundle, string Error, bool IsFinal)> DownloadDirectly(LoadedAssetBundle bundle, bool isPlain)
    {
        var name = bundle.Name;
        if (GetResUrlOffset(GetEncryAssetBundleName(name)) is not { } url)
            return (null, "download url is null", true);

        using var load = makeWebLoadPure(url, CONST_MAX_TIME_OUT);
        await load.Done;
        if (load.error != null)
            return (null, load.error, load.IsRefused);

        var stored = load.bytes;
        if (!await Worker.Run(() => IsAsListed(name, stored)))
            return (null, "The server has another file than its list says.", true);

        var path = GetEncryPath(BaseDownloadingPath + name, false, name);
        var crc = SumOf(hashRemote, name);
        var opened = isPlain
            ? await Bundle.OpenAsync(stored, crc)
            : await OpenRead(new EncryptResourceLoader(name, path, true, false) { bytes = stored }, crc);
        if (opened != null && !Is_RWing)
            Keep(path, stored, name);
        return (opened, "This is no bundle.", true);
    }

    private static void Keep(string path, byte[] stored, string name)
    {
        try
        {
            CheckSaveFile(path, stored, name);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogDebug.LogError($"CheckSaveFile fail url:{path},assetBundleName:{name} error:{error.Message}");
        }
    }

    private static void EndDownload(string name, string? error, bool isFinal)
    {
        if (downloads.Remove(name, out var waiting))
            waiting.SetResult((error, isFinal));
    }

    private static void TellRetry(LoadedAssetBundle bundle, string error)
    {
        Log.Error($"{Time.RealNow} ReWebLoad:{bundle.Name},{error}");
        Track("repeat_load", ("asset_name", $"{bundle.Name}:{GetResUrlOffset(GetEncryAssetBundleName(bundle.Name))}"), ("error", error), ("system_memory_size", Device.Memory));
    }

    internal static async Task Pause(float seconds)
    {
        for (var end = Time.RealNow + seconds; Time.RealNow < end;)
            await Task.Yield(); // to the next frame
    }

    private static string FindFile(hashCheck hc, string name)
    {
        GetMixedRealABPath(hc.pathFunc!(name)!, out var path);
        return path;
    }

    /// <summary>The CRC-32 that a bundle must have when it is opened.</summary>
    private static uint SumOf(hashCheck? hc, string name)
    {
        var stored = GetEncryAssetBundleName(name);
        var sum = (uint)(hc?.GetEngineCrc(stored) ?? 0);
        return ReferenceEquals(hc, hashPackageAssets) ? GetLazyCRC(sum, stored) : sum;
    }
}
