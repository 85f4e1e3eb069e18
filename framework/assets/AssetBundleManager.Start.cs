using Engine;

namespace War.Base;

public sealed partial class AssetBundleManager
{
    private const float ManifestTimeLimit = 10;

    /// <summary>Reads the lists and the manifest. If that fails, there is no manifest in the end.</summary>
    public static IEnumerator<Wait> Initialize(string manifestAssetBundleName)
    {
        if (instance == null)
            Scene.Keep(Scene.Create("AssetBundleManager").Add<AssetBundleManager>().Object);
        for (var lists = InitHashPackageCheck(); lists.MoveNext();)
            yield return lists.Current;

        var isDone = false;
        LoadAssetAsync(manifestAssetBundleName, null, typeof(BundleManifest), manifest =>
        {
            isDone = true;
            AssetBundleManifestObject = manifest as BundleManifest;
        }, isLoadingAssetBundleManifest: true);
        var deadline = Time.RealNow + ManifestTimeLimit;
        yield return Wait.Until(() => isDone || Time.RealNow > deadline);
    }
}
