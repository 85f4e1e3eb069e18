using Engine;
using War.Common;

namespace War.Base;

// The names of bundles, and where they lie on this machine.
public sealed partial class AssetBundleManager
{
    public static EncryptResourceWorker? m_EncryptResourceWorker
    {
        get => BundlePlaces.Now.Reader;
        set => BundlePlaces.Now.Reader = value;
    }

    /// <inheritdoc cref="BundlePlaces.TurnedStep"/>
    public static int m_workparam
    {
        get => BundlePlaces.Now.TurnedStep;
        set => BundlePlaces.Now.TurnedStep = value;
    }

    public static int m_abBaseOffset
    {
        get => BundlePlaces.Now.BaseOffset;
        set => BundlePlaces.Now.BaseOffset = value;
    }

    public static int m_abNameMod
    {
        get => BundlePlaces.Now.NameMod;
        set => BundlePlaces.Now.NameMod = value;
    }

    /// <inheritdoc cref="BundlePlaces.EncryptedNames"/>
    public static List<string> sAssetEncrptSets
    {
        get => BundlePlaces.Now.EncryptedNames;
        set => BundlePlaces.Now.EncryptedNames = value;
    }

    /// <summary>The names under which files of the package are stored, where they differ from those of their bundles.</summary>
    public static ABPathKey? abpathInstance => ABPathKey.Instance;

    /// <inheritdoc cref="BundlePlaces.DownloadedUrl"/>
    public static string BaseDownloadingURL
    {
        get => BundlePlaces.Now.DownloadedUrl;
        set => BundlePlaces.Now.DownloadedUrl = value;
    }

    public static string BaseDownloadingPath => BundlePlaces.Now.Downloaded;

    /// <summary>The folder of the downloaded lists and bundles.</summary>
    public static string basePersistentPath => BaseDownloadingPath;

    /// <inheritdoc cref="BundlePlaces.Package"/>
    public static string BaseInternalPath
    {
        get => BundlePlaces.Now.Package;
        set => BundlePlaces.Now.Package = value;
    }

    public static string m_BaseDownloadingURL
    {
        get => BaseDownloadingURL;
        set => BaseDownloadingURL = value;
    }

    public static string m_BaseInternalPath
    {
        get => BaseInternalPath;
        set => BaseInternalPath = value;
    }

    public static string m_BaseDownloadingPath => BaseDownloadingPath;

    public static string m_HttpDownloadingPath => HttpDownloadingPath;

    public static string m_CachingPath => PersistentCachingPath;

    /// <summary>Where the background downloads lie.</summary>
    public static string HttpDownloadingPath => Folders.Persistent + "/NewCaching/";

    /// <summary>Where bundles lie that were asked for by their address.</summary>
    public static string PersistentCachingPath => Folders.Persistent + "/Caching/";

    /// <summary>Only the scripts are stored encrypted.</summary>
    public static void SetEncryptSets() => sAssetEncrptSets = [BundlePlaces.Scripts];

    public static bool IsEncryptType(string fileName) => sAssetEncrptSets.Exists(ending => fileName.EndsWith(ending, StringComparison.Ordinal));

    /// <summary>The name under which a bundle is stored and listed.</summary>
    public static string GetEncryAssetBundleName(string fileName) => IsEncryptType(fileName) ? fileName + ".zip" : fileName;

    /// <summary>The path, or address, at which a bundle is stored.</summary>
    public static string GetEncryPath(string path, bool isManifest, string fileName) =>
        isManifest || !IsEncryptType(fileName) ? path : BundlePlaces.WithEnding(path);

    /// <inheritdoc cref="BundlePlaces.IsTurnedAlone"/>
    public static bool IsSingleEncrypt(string abName) => BundlePlaces.IsTurnedAlone(abName);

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
        var mixed = BundlePlaces.FindMixed(assetBundlePath);
        mixedABPath = mixed ?? assetBundlePath;
        return mixed != null;
    }

    /// <summary>At which byte of its file a bundle of the package begins.</summary>
    public static int GetABOffset(int baseOffset, int nameMod, string abName) =>
        baseOffset + (nameMod == 0 ? abName.Length : abName.Length % nameMod);

    /// <inheritdoc cref="BundlePlaces.LazySumOf"/>
    public static uint GetLazyCRC(uint crc, string name) => BundlePlaces.LazySumOf(crc, name);
}
