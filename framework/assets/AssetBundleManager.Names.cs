using Engine;
using War.Common;

namespace War.Base;

// The names of bundles, and where they lie on this machine.
public sealed partial class AssetBundleManager
{
    /// <summary>The bundle of a folder whose assets have none of their own.</summary>
    internal const string SharedBundle = "shared";

    /// <summary>The endings of bundles that are stored encrypted.</summary>
    public static readonly List<string> sAssetEncrptSets = ["luascript"];

    private static string baseDownloadingUrl = "";

    /// <summary>The folder of bundles that were downloaded and kept, as an address.</summary>
    public static string BaseDownloadingURL
    {
        get => baseDownloadingUrl;
        set => (baseDownloadingUrl, BaseDownloadingPath) = (value, value.Replace("file://", ""));
    }

    public static string BaseDownloadingPath { get; private set; } = "";

    /// <summary>The folder of the downloaded lists and bundles.</summary>
    public static string basePersistentPath => BaseDownloadingPath;

    /// <summary>The folder of the package's bundles.</summary>
    public static string BaseInternalPath { get; set; } = "";

    /// <summary>Where the background downloads lie.</summary>
    public static string HttpDownloadingPath => Folders.Persistent + "/NewCaching/";

    /// <summary>Where bundles lie that were asked for by their address.</summary>
    public static string PersistentCachingPath => Folders.Persistent + "/Caching/";

    public static bool IsEncryptType(string fileName) => sAssetEncrptSets.Exists(ending => fileName.EndsWith(ending, StringComparison.Ordinal));

    /// <summary>The name under which a bundle is stored and listed.</summary>
    public static string GetEncryAssetBundleName(string fileName) => IsEncryptType(fileName) ? fileName + ".zip" : fileName;

    /// <summary>The path, or address, at which a bundle is stored.</summary>
    public static string GetEncryPath(string path, bool isManifest, string fileName) =>
        isManifest || !IsEncryptType(fileName) || path.EndsWith(".zip", StringComparison.Ordinal) ? path : path + ".zip";

    /// <summary>Whether a bundle of the package lies there under another name, with its bytes turned over.</summary>
    public static bool IsSingleEncrypt(string abName)
    {
        var stored = GetEncryAssetBundleName(abName);
        var names = Config.IsTrue("p_use_single_encryp", false) ? ABPathKey.Instance : null;
        var other = names != null ? names.Get(stored) : null;
        if (other == null || other == stored)
            return false;

        if (!Is_RWing)
            Log.Warning("load p_use_single: " + other);
        return true;
    }

    /// <summary>A downloaded file if there is one, else that of the package.</summary>
    public static string LocalPathNoVer(string name, bool isLoadingAssetBundleManifest)
    {
        var kept = GetEncryPath(BaseDownloadingPath + name, isLoadingAssetBundleManifest, name);
        return File.Exists(kept) ? kept : GetEncryPath(BaseInternalPath + name, isLoadingAssetBundleManifest, name);
    }

    /// <summary>Where a bundle is to be loaded from, by the lists.</summary>
    public static string LocalPath(string name, bool isLoadingAssetBundleManifest)
    {
        if (GetHashCheck(name)?.pathFunc is { } find)
            return find(name) ?? "";

        Log.Warning("LocalPath pathFunc not found");
        return "";
    }

    /// <summary>The path of a package file that lies there under another name.</summary>
    public static bool GetMixedRealABPath(string assetBundlePath, out string mixedABPath)
    {
        mixedABPath = assetBundlePath;
        var root = BaseLoader.GetPackageAssetsPath();
        var names = ABPathKey.Instance;
        if (names == null || !assetBundlePath.StartsWith(root, StringComparison.Ordinal) || names.Get(assetBundlePath[root.Length..]) is not { } stored || !hashCheck.IsBundleName(stored))
            return false;

        mixedABPath = root + stored;
        return true;
    }

    /// <summary>At which byte of its file a bundle of the package begins.</summary>
    public static int GetABOffset(int baseOffset, int nameMod, string abName) =>
        baseOffset + (nameMod == 0 ? abName.Length : abName.Length % nameMod);

    /// <summary>The sum of a bundle as it is stored in the package, where it may be packed in another way.</summary>
    public static uint GetLazyCRC(uint crc, string name)
    {
        if (crc == 0 || hashPackageAssets is not { } package || package.GetEngineCrc(name) != crc)
            return crc;

        var lazy = (uint)package.GetLazyEngineCrc(name);
        return lazy != 0 ? lazy : crc;
    }

    /// <summary>
    /// The bundle that is meant by a name: the best of its variants or, for an asset without a bundle of its own, that of
    /// its folder.
    /// </summary>
    private static string FindBundle(string name)
    {
        var known = AssetBundleManifestObject != null ? AssetBundleManifestObject.Bundles : null;
        if (known == null || string.IsNullOrEmpty(name) || known.ContainsKey(name))
            return RemapVariantName(name);

        var shared = name[..(name.LastIndexOf('/') + 1)] + SharedBundle;
        return known.ContainsKey(shared) ? shared : name;
    }
}
