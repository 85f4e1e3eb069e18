using Engine;

namespace War.Base;

// The start.
public sealed partial class AssetBundleManager
{
    private const float PreCheckTimeLimit = 3;

    /// <summary>Reads the configuration, the lists and the manifest. If something is missing, there is no manifest in the end.</summary>
    public static IEnumerator<Wait> Initialize(string manifestAssetBundleName)
    {
        if (Now.Component == null)
            Scene.Keep(Scene.Create("AssetBundleManager").Add<AssetBundleManager>().Object);
        return new BundleStart().Run(manifestAssetBundleName, Now.Places, Now.PackageCopy);
    }

    /// <summary>Waits, for a moment at most, until the last downloads have been looked at.</summary>
    public static IEnumerator<Wait> PreABCheck()
    {
        var deadline = Time.RealNow + PreCheckTimeLimit;
        yield return Wait.Until(() => BgDownloadFileMgr.preABChecked || Time.RealNow >= deadline);
    }

    public static void InitThreadCheckSumResDownloaded() => BgDownloadFileMgr.PreABCheckSum(Preferences.GetText("threadCheckSumRes"));

    /// <inheritdoc cref="BundleStart.ReadConfig"/>
    internal static string? ReadConfig(string path) => BundleStart.ReadConfig(path);
}
