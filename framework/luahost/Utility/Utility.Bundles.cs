using AssetLoadCfg;
using Engine;
using War.Base;
using War.Common;

namespace War.Script;

// Single bundles, loaded without the bundle manager. To unload them is the caller's business.
public partial class Utility
{
    private const string FileScheme = "file:///";

    /// <summary>Called with what was loaded, the path or address of its bundle, and the bundle; with null for what isn't there.</summary>
    public delegate void LoadedHandler(EngineObject? asset, string path, Bundle? bundle);

    /// <inheritdoc cref="LoadedHandler"/>
    public delegate void AllLoadedHandler(EngineObject[]? assets, string path, Bundle? bundle);

    /// <summary>Where a bundle lies: the address of the downloaded one, or the path in the package.</summary>
    public static string GetAssetPath(string assetBundleName)
    {
        if (AssetBundleManager.hashCaching == null)
            AssetBundleManager.InitHashCachingCheck();
        var kept = BgDownloadFileMgr.GetCurNewCachingDataPath(assetBundleName);
        if (!File.Exists(kept))
            return BaseLoader.GetPackageAssetsPath() + assetBundleName;
        return kept.Contains(FileScheme) ? kept : FileScheme + kept;
    }

    /// <summary>Turns the path of a bundle in the package into that under which it is stored there.</summary>
    public static void GetAbPath(ref string assetBundlePath) => AssetBundleManager.GetMixedRealABPath(assetBundlePath, out assetBundlePath);

    /// <summary>Opens a bundle that begins somewhere in its file, if this build stores them so.</summary>
    /// <returns>Whether it does; the bundle may be missing nevertheless.</returns>
    public static bool LoadOffsetAssetBundle(string assetBundlePath, string assetBundleName, out Bundle? assetBundle)
    {
        assetBundle = null;
        if (FindOffset(assetBundleName) is not { } offset)
            return false;

        assetBundle = Bundle.Open(assetBundlePath, offset);
        return true;
    }

    /// <summary>Opens a bundle of the package.</summary>
    public static void LoadPackageAssets(string assetBundlePath, out Bundle? assetBundle, string assetBundleName)
    {
        GetAbPath(ref assetBundlePath);
        if (LoadOffsetAssetBundle(assetBundlePath, assetBundleName, out assetBundle))
            return;

        try
        {
            assetBundle = OpenStored(File.ReadAllBytes(assetBundlePath));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"LoadPackageAssets bundle at path[{assetBundlePath}] error! {error.Message}");
        }
    }

    /// <summary>As <see cref="LoadOffsetAssetBundle"/>. Nothing is called if this build stores them otherwise.</summary>
    public static void LoadPackageAssetsByWebLoad(string assetBundlePath, Action<Bundle?>? cb, string assetBundleName)
    {
        GetAbPath(ref assetBundlePath);
        Log.Info($"webgl abBaseOffset :[{LoadChannelCfg.TryGetResKeyInt("abBaseOffset")}] abNameMod: {LoadChannelCfg.TryGetResKeyInt("abNameMod")}");
        if (LoadOffsetAssetBundle(assetBundlePath, assetBundleName, out var bundle))
            cb?.Invoke(bundle);
    }

    /// <summary>Opens a bundle of the package without holding up the frame.</summary>
    public static IEnumerator<Wait> LoadPackageAssetsIE(string assetBundlePath, string assetBundleName, Action<Bundle?>? callback)
    {
        GetAbPath(ref assetBundlePath);
        if (!LoadOffsetAssetBundle(assetBundlePath, assetBundleName, out var bundle))
        {
            using var request = WebRequest.Get(assetBundlePath);
            yield return Wait.For(request.Send());
            if (request.Error == null)
                bundle = OpenStored(request.Bytes);
            else
                Log.Error($"url:{assetBundlePath} fail !!! errorCode:{request.Error}");
        }

        callback?.Invoke(bundle);
    }

    /// <summary>Loads an asset at once.</summary>
    public static EngineObject? LoadAssetFile(string assetBundleName, string? assetName, Type? type, out string assetPath, out Bundle? assetBundle)
    {
        assetPath = GetAssetPath(assetBundleName);
        if (IsInPackage(assetPath))
            LoadPackageAssets(assetPath, out assetBundle, assetBundleName);
        else
            assetBundle = Bundle.Open(assetPath[FileScheme.Length..]);

        if (assetBundle == null)
            Log.Error("Load File failed:" + assetPath);
        return Find(assetBundle, assetName, type);
    }

    /// <summary>Loads an asset in steps: start it as a routine.</summary>
    public static IEnumerator<Wait> LoadAssetFileAsync(string assetBundleName, string? assetName, LoadedHandler? callback) =>
        LoadFromFile(assetBundleName, (path, bundle) => callback?.Invoke(Find(bundle, assetName), path, bundle));

    /// <summary>As above, for all assets of a bundle.</summary>
    /// <param name="assetType">Isn't used.</param>
    public static IEnumerator<Wait> LoadAllAssetAsync(string assetBundleName, AllLoadedHandler? callback, Type? assetType) =>
        LoadFromFile(assetBundleName, (path, bundle) => callback?.Invoke(bundle != null ? [.. bundle.FindAll(typeof(EngineObject))] : null, path, bundle));

    /// <summary>Loads an asset of a bundle that is fetched from its server, unless it has been kept.</summary>
    public static void LoadAssetWebFileAsync(string assetBundleName, string? assetName, LoadedHandler? callback)
    {
        var (url, hash) = FindSource(assetBundleName);
        AssetLoader.LoadAssetCachedBundleWebRes(url, assetBundleName, hash, bundle => callback?.Invoke(Find(bundle, assetName), url, bundle));
    }

    /// <summary>Finds nothing: it is meant for the program in which the game is made.</summary>
    public static EngineObject? LoadSimulate(string assetBundleName, string assetName, Type type, out string assetPath, out Bundle? assetBundle)
    {
        (assetPath, assetBundle) = ("", null);
        return null;
    }

    /// <inheritdoc cref="LoadSimulate"/>
    public static EngineObject[]? LoadSimulateAllAssets(string assetBundleName, Type type, out string assetPath, out Bundle? assetBundle)
    {
        (assetPath, assetBundle) = ("", null);
        return null;
    }

    /// <summary>Scripts may leave out the name, and get nothing, or the type.</summary>
    private static EngineObject? Find(Bundle? bundle, string? name, Type? type = null) =>
        bundle != null && name != null ? bundle.Find(name, type ?? typeof(EngineObject)) : null;

    private static bool IsInPackage(string path) => path.StartsWith(BaseLoader.GetPackageAssetsPath(), StringComparison.Ordinal);

    /// <summary>At which byte of its file a bundle begins, or null if this build stores them as they are.</summary>
    private static int? FindOffset(string bundle)
    {
        var (start, nameMod) = (LoadChannelCfg.TryGetResKeyInt("abBaseOffset"), LoadChannelCfg.TryGetResKeyInt("abNameMod"));
        return start >= 1 && nameMod >= 1 ? AssetBundleManager.GetABOffset(start, nameMod, bundle) : null;
    }

    private static Bundle? OpenStored(byte[] bytes)
    {
        ResKey.CalContent(bytes, bytes.Length, LoadChannelCfg.TryGetResKeyInt("worker"));
        return Bundle.Open(bytes);
    }

    private static IEnumerator<Wait> LoadFromFile(string name, Action<string, Bundle?> take)
    {
        var path = GetAssetPath(name);
        Bundle? bundle;
        if (IsInPackage(path))
        {
            LoadPackageAssets(path, out bundle, name);
        }
        else
        {
            using var request = WebRequest.Get(path);
            yield return Wait.For(request.Send());
            bundle = request.OpenBundle();
        }

        take(path, bundle);
    }

    /// <summary>The address of a bundle, and its hash if one is known. Without the server's list, the preferences may tell: "folder;hash".</summary>
    private static (string Url, string? Hash) FindSource(string name)
    {
        if (AssetBundleManager.hashRemote is { } remote)
            return (AssetBundleManager.GetResUrlOffset(name) ?? "", remote[name]);
        return Preferences.GetText(name).Split(';') is [var folder, var hash, ..]
            ? (Path.Combine(Folders.Package, "resource", folder, name), hash)
            : (BaseLoader.GetPackageAssetsPath() + name, null);
    }
}

/// <summary>How scripts ask the <see cref="AssetLoader"/>.</summary>
public static class IOSystem
{
    public static void LoadAssetAsync(string assetBundleName, string? assetName, Action<object?>? callback) =>
        AssetLoader.LoadAssetAsync(assetBundleName, assetName, callback);

    public static void LoadLevelAsync(string assetBundleName, string? levelName, bool isAdditive, Action? callback) =>
        AssetLoader.LoadLevelAsync(assetBundleName, levelName, isAdditive, callback);

    public static void LoadAssetBundleAllObjects(string assetBundleName, Action<object?>? callback) =>
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync(assetBundleName, callback);

    public static void UnloadAssetBundle(string assetBundleName, bool unloadAllLoadedObjects) =>
        AssetLoader.UnloadAssetBundle(assetBundleName, unloadAllLoadedObjects);
}
