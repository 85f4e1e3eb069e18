using Engine;

namespace War.Base;

// The start.
public sealed partial class AssetBundleManager
{
    /// <summary>Reads the configuration, the lists and the manifest. If something is missing, there is no manifest in the end.</summary>
    public static IEnumerator<Wait> Initialize(string manifestAssetBundleName)
    {
        if (Now.Component == null)
            Scene.Keep(Scene.Create("AssetBundleManager").Add<AssetBundleManager>().Object);
        return new BundleStart().Run(manifestAssetBundleName);
    }

    /// <inheritdoc cref="BundleStart.CheckLastDownloads"/>
    public static void InitThreadCheckSumResDownloaded() => BundleStart.CheckLastDownloads();

    /// <inheritdoc cref="BundleStart.AwaitLastCheck"/>
    public static IEnumerator<Wait> PreABCheck() => BundleStart.AwaitLastCheck();

    /// <inheritdoc cref="BundleStart.CheckForgotten"/>
    public static IEnumerator<Wait> SetNewCachingPath() => BundleStart.CheckForgotten();

    /// <inheritdoc cref="BundleStart.ReadConfig"/>
    internal static string? ReadConfig(string path) => BundleStart.ReadConfig(path);
}
