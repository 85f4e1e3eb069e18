using Engine;

namespace War.Base;

// Which source serves a bundle.
public sealed partial class AssetBundleManager
{
    public static hashCheck? hashRemote;
    public static hashCheck? hashPackageAssets;
    public static hashCheck? hashPersistent;
    public static hashCheck? hashCaching;

    public static HashCheckLoadFunc loadFuncLocal = LoadLocal;

    /// <summary>The list of the source from which a bundle is to be loaded, or null.</summary>
    public static hashCheck? GetHashCheck(string name) => hashPackageAssets;

    private static void LoadLocal(hashCheck hc, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncry)
    {
        var crc = (uint)hc.GetEngineCrc(GetEncryAssetBundleName(name));
        bundle.m_AssetBundleRequest = Bundle.OpenAsync(hc.pathFunc!(name)!, 0, crc);
    }

    private static IEnumerator<Wait> InitHashPackageCheck()
    {
        var path = BaseLoader.GetPackageAssetsPath() + "files.txt";
        var request = WebRequest.Get(path);
        yield return Wait.For(request.Send());
        hashPackageAssets = hashCheck.Parse(request.Text);
        if (hashPackageAssets == null)
            yield break;

        hashPackageAssets.pathFunc = static name => GetEncryPath(BaseInternalPath + name, false, name);
        hashPackageAssets.loadFunc = loadFuncLocal;
    }
}
