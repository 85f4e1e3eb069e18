using Engine;

namespace War.Base;

/// <summary>Starts the bundle manager, and knows the folders of the bundles.</summary>
public class BaseLoader : Component
{
    public const string kAssetBundlesPath = "/AssetBundles/";

    public float loadTimeThreshold = 0.01f;

    /// <summary>Whether each bundle that begins to load is printed.</summary>
    public bool bPrintAB;

    public static string GetBundlePlatformFolder() => GetBundlePlatformFolder(Device.Platform);

    public static string GetBundlePlatformFolder(Platform platform) => platform switch
    {
        Platform.MacOS => "OSX",
        Platform.Windows => "Windows",
        Platform.IPhone => "iOS",
        Platform.Web => "WebGL",
        _ => "Android",
    };

    /// <summary>Where the player's own files are kept.</summary>
    public static string GetPersistentRelativeUrl() => "file://" + Folders.Persistent;

    public static string GetBasePersistentUrl() => GetPersistentRelativeUrl() + kAssetBundlesPath + GetBundlePlatformFolder() + "/";

    public static string GetPackedAssetRelativePath() => Folders.Package;

    public static string GetPackageAssetsPath() => GetPackedAssetRelativePath() + kAssetBundlesPath + GetBundlePlatformFolder() + "/";

    public static string GetPackageAssetsExtern() => GetPackageAssetsPath();

    public static string GetPackageAssetsFullPath(string fileRelativePath) => GetPackageAssetsExtern() + fileRelativePath;

    /// <summary>One run through the manager's start. It may end without a manifest.</summary>
    public IEnumerator<Wait> Initialize()
    {
        Scene.Keep(Object);
        AssetBundleManager.BaseDownloadingURL = GetBasePersistentUrl();
        AssetBundleManager.BaseInternalPath = GetPackageAssetsPath();
        AssetBundleManager.loadTimeThreshold = loadTimeThreshold;
        return AssetBundleManager.Initialize(GetBundlePlatformFolder());
    }

    public IEnumerator<Wait> LoadLevel(string assetBundleName, string? levelName, bool isAdditive)
    {
        var request = AssetBundleManager.LoadLevelAsync(assetBundleName, levelName, isAdditive);
        yield return Wait.Until(request.IsDone);
    }

    protected override void OnStart() => StartRoutine(Initialize());
}
