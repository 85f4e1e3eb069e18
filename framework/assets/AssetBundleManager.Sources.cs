using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Engine;

namespace War.Base;

// Where bundles are read from, and the requests that bring them.
public sealed partial class AssetBundleManager
{
    public static HashCheckLoadFunc loadFuncLocal
    {
        get => BundleSources.Now.Local;
        set => BundleSources.Now.Local = value;
    }

    public static HashCheckLoadFunc loadFuncLocalPackageOffset
    {
        get => BundleSources.Now.PackageAtOffset;
        set => BundleSources.Now.PackageAtOffset = value;
    }

    public static HashCheckLoadFunc loadFuncLocalPackage
    {
        get => BundleSources.Now.Package;
        set => BundleSources.Now.Package = value;
    }

    public static HashCheckLoadFunc remoteLoadFunc
    {
        get => BundleSources.Now.Server;
        set => BundleSources.Now.Server = value;
    }

    /// <summary>When bundles may be loaded anew whose requests have failed.</summary>
    [AllowNull]
    public static Dictionary<int, float> ExpireTimeDic
    {
        get => BundleDownloads.Now.NextTries;
        set => BundleDownloads.Now.NextTries = value ?? [];
    }

    /// <inheritdoc cref="LoadedBundles.BeginAnew"/>
    public static void ReWebLoad(LoadedAssetBundle bundle, string error, object? param) => LoadedBundles.Now.BeginAnew(bundle, error);

    /// <summary>Begins the background download of a bundle, or finds the one that runs. Where it lies, the lists tell.</summary>
    /// <returns>The number of its task; 0 if there is nothing to download.</returns>
    public static uint LoadBackground(LoadedAssetBundle bundle, string? url, CachedAssetBundle cachedBundle, uint crc, bool forceRemote)
    {
        if (forceRemote || IsRemote(bundle.Name))
            return BundleDownloads.Begin(bundle, forceRemote);

        OnFinishDownLoadFunc(bundle.Name);
        return 0;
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

    public static void OnFinishDownLoadFunc(string name) => BundleDownloads.Now.Finish(name);

    public static void OnErrorEventHandler(string abname, string url, int errcode, string errorDes) =>
        BundleDownloads.Now.Fail(abname, url, errcode, errorDes);

    public static void OnCancelDownLoadFunc(string name) => BundleDownloads.Now.Cancel(name);

    /// <inheritdoc cref="BundleDownloads.Listen"/>
    public static void RegisterDownLoadFunc() => BundleDownloads.Now.Listen();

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
}
