using System.Runtime.CompilerServices;
using Engine;

namespace War.Base;

// Where bundles are read from, and the requests that bring them.
public sealed partial class AssetBundleManager
{
    public static HashCheckLoadFunc loadFuncLocal
    {
        get => Now.Sources.Local;
        set => Now.Sources.Local = value;
    }

    public static HashCheckLoadFunc loadFuncLocalPackageOffset
    {
        get => Now.Sources.PackageAtOffset;
        set => Now.Sources.PackageAtOffset = value;
    }

    public static HashCheckLoadFunc loadFuncLocalPackage
    {
        get => Now.Sources.Package;
        set => Now.Sources.Package = value;
    }

    public static HashCheckLoadFunc remoteLoadFunc
    {
        get => Now.Sources.Server;
        set => Now.Sources.Server = value;
    }

    /// <summary>When bundles may be loaded anew whose requests have failed.</summary>
    public static Dictionary<int, float> ExpireTimeDic => Now.Downloads.RetryTimes;

    /// <inheritdoc cref="BundlePlaces.HasOffsets"/>
    internal static bool HasOffsets => Now.Places.HasOffsets;

    /// <summary>Loads a bundle anew from the next server.</summary>
    public static void ReWebLoad(LoadedAssetBundle bundle, string error, object? param)
    {
        RetryTimes(GetEncryAssetBundleName(bundle.Name));
        ExpireTimeDic.Remove(RuntimeHelpers.GetHashCode(bundle));
        BundleDownloads.TellRetry(bundle, error);
        if (hashCaching?.GetListKeyContent(bundle.Name) != null)
            CheckLocalHash(bundle.Name);
        Now.Loaded.BeginAnew(bundle, Fetch(bundle));
    }

    /// <summary>Begins the background download of a bundle, or finds the one that runs. Where it lies, the lists tell.</summary>
    /// <returns>The number of its task; 0 if there is nothing to download.</returns>
    public static uint LoadBackground(LoadedAssetBundle bundle, string? url, CachedAssetBundle cachedBundle, uint crc, bool forceRemote)
    {
        var manager = BgDownloadMgr.Instance;
        if (!forceRemote && !IsRemote(bundle.Name))
        {
            OnFinishDownLoadFunc(bundle.Name);
            return 0;
        }

        if (manager.GetTask(bundle.Name) is > 0 and var running)
            return bundle.m_bgId = running;

        var task = manager.RequestObj(bundle.Name, forceRemote);
        bundle.m_bgId = task?.Taskid ?? 0;
        task?.Start();
        return bundle.m_bgId;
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

    public static void OnFinishDownLoadFunc(string name) => Now.Downloads.End(name, null, isFinal: false);

    public static void OnErrorEventHandler(string abname, string url, int errcode, string errorDes) =>
        Now.Downloads.End(abname, $"{url}{errcode}{errorDes}", isFinal: errcode == BgDownloadMgr.WrongAnswer || (errcode == (int)WEB_REQ_CODE.HttpError && errorDes.Contains(":4")));

    public static void OnCancelDownLoadFunc(string name)
    {
        if (hashCaching?[name] is { Length: > 0 })
            OnFinishDownLoadFunc(name);
        else
            Now.Downloads.End(name, "cancelled", isFinal: true);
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

    /// <summary>For a script whose request has failed: loads the bundle anew, but only when some seconds have passed since the first call.</summary>
    public void CheckReWebLoad(LoadedAssetBundle bundle, string url, string error)
    {
        var key = RuntimeHelpers.GetHashCode(bundle);
        if (!ExpireTimeDic.TryGetValue(key, out var time))
        {
            ExpireTimeDic[key] = Time.RealNow + BundleDownloads.RetryPause;
            Log.Error($"Downloading webWebLoad: {url}  errorCode:{error}");
        }
        else if (Time.RealNow > time)
        {
            ReWebLoad(bundle, error, null);
        }
    }

    internal static Task<Bundle?> Fetch(LoadedAssetBundle bundle)
    {
        bundle.IsFromServer = true;
        return Now.Downloads.Fetch(bundle);
    }
}
