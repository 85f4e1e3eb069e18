using System.Diagnostics.CodeAnalysis;
using Engine;

namespace War.Base;

// The resource lists, and what is kept of the downloads.
public sealed partial class AssetBundleManager
{
    /// <summary>The list of the background downloads.</summary>
    public const string HashCachingPath = "ncfiles.txt";

    /// <inheritdoc cref="ResourceLists.Remote"/>
    public static hashCheck? hashRemote
    {
        get => ResourceLists.Now.Remote;
        set => ResourceLists.Now.Remote = value;
    }

    public static hashCheck? hashPackageAssets
    {
        get => ResourceLists.Now.Package;
        set => ResourceLists.Now.Package = value;
    }

    /// <inheritdoc cref="ResourceLists.PackageAsOffered"/>
    public static hashCheck? hashPackageAssetsFiles2
    {
        get => ResourceLists.Now.PackageAsOffered;
        set => ResourceLists.Now.PackageAsOffered = value;
    }

    /// <inheritdoc cref="ResourceLists.Persistent"/>
    public static hashCheck? hashPersistent
    {
        get => ResourceLists.Now.Persistent;
        set => ResourceLists.Now.Persistent = value;
    }

    /// <inheritdoc cref="ResourceLists.Caching"/>
    public static hashCheck? hashCaching
    {
        get => ResourceLists.Now.Caching;
        set => ResourceLists.Now.Caching = value;
    }

    /// <summary>The list of what was downloaded bundle by bundle, which is kept up to date.</summary>
    public static hashCheck? hashLocal
    {
        get => hashPersistent;
        set => hashPersistent = value;
    }

    /// <inheritdoc cref="ResourceLists.Order"/>
    public static List<hashCheck> mCacheList
    {
        get => ResourceLists.Now.Order;
        set => ResourceLists.Now.Order = value;
    }

    public static bool IsNeedCopyPackageAsset
    {
        get => PackageCopy.Now.IsAllowed;
        set => PackageCopy.Now.IsAllowed = value;
    }

    /// <summary>1 once the package's bundles have been copied to the downloaded ones.</summary>
    public static int p_copy_packageasset_out
    {
        get => PackageCopy.Now.Done;
        set => PackageCopy.Now.Done = value;
    }

    /// <summary>The folders of downloaded bundles to which those of the package are copied.</summary>
    public static HashSet<string> needCopyPackageAsset => PackageCopy.Now.Targets;

    /// <summary>What <see cref="GetResSize"/> has found.</summary>
    [AllowNull]
    public static Dictionary<string, int> m_AssetBundleName2Size
    {
        get => ResourceLists.Now.Sizes;
        set => ResourceLists.Now.Sizes = value ?? [];
    }

    /// <inheritdoc cref="ResourceLists.Find"/>
    public static hashCheck? GetHashCheck(string name) => ResourceLists.Now.Find(name);

    public static bool IsLocalFile(string name)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Warning("IsLocalFile assetbundleName is Null");
            return false;
        }

        return ResourceLists.Now.OffersOnlyPackage || (GetHashCheck(name) is { } list && !ResourceLists.Now.IsServers(list));
    }

    /// <summary>Whether a bundle has to come from a server.</summary>
    public static bool IsRemote(string name) => !isLocal && !s_IsLocalRWing && ResourceLists.Now.IsServers(GetHashCheck(name));

    public static bool IsInRemote(string name) => ResourceLists.Now.IsOffered(name);

    /// <summary>Whether a bundle is among those that were asked for by their address.</summary>
    public static bool IsInCaching(string name) =>
        hashRemote?[name] is { Length: > 0 } hash && File.Exists($"{PersistentCachingPath}{name.Split('.')[0]}/{hash}/__data");

    /// <summary>Whether the server's version of a bundle is among the background downloads.</summary>
    public static bool IsNewCaching(string name)
    {
        var stored = GetEncryAssetBundleName(name);
        return hashRemote?.GetCheckSum(stored) is > 0 and var sum && sum == hashCaching?.GetCheckSum(stored);
    }

    /// <inheritdoc cref="ResourceLists.FindMissing"/>
    public static string[]? GetDiffList(bool addLangRes) => ResourceLists.Now.FindMissing(addLangRes);

    /// <inheritdoc cref="ResourceLists.SizeOf"/>
    public static int GetResSize(string name) => ResourceLists.Now.SizeOf(name);

    /// <summary>Notes that the server's version of a bundle has been kept.</summary>
    public static void SaveLocalHash(string name) => ResourceLists.Now.NoteKept(hashLocal, name);

    /// <summary>The same for a background download.</summary>
    public static void SaveCachingHash(string name) => ResourceLists.Now.NoteKept(hashCaching, name);

    /// <summary>Writes the list of what was kept, if it has changed.</summary>
    public static void UpdateFileTxt()
    {
        if (hashLocal is { isDirty: true }) // asked in every frame
            BundleFiles.Save(hashLocal, BaseDownloadingPath + "files.txt", static list => list.ToIndentedJson());
    }

    public static void UpdateCachingFileTxt() => ResourceLists.Now.SaveCaching();

    /// <summary>Whether a downloaded bundle is still what the server's list says. If not, it is forgotten and deleted.</summary>
    public static bool CheckLocalHash(string name) =>
        hashRemote != null && hashCaching?.GetListKeyContent(GetEncryAssetBundleName(name)) != null && CheckCachedFile(name);

    /// <summary>The CRC-32 of a file as decimal text, or "" if it can't be read.</summary>
    public static string GetFileSum(string fullPath)
    {
        try
        {
            return File.Exists(fullPath) ? $"{BundleFiles.SumOf(fullPath, out _)}" : "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning(error.ToString());
            return "";
        }
    }

    /// <inheritdoc cref="BundleFiles.ReadText"/>
    public static string? ReadLocalFile(string path) => BundleFiles.ReadText(path);

    /// <inheritdoc cref="BundleFiles.Write"/>
    public static void SaveFile(string path, byte[] bytes, string name) => BundleFiles.Write(path, bytes);

    public static void CheckDir(string path) => Directory.CreateDirectory(Path.GetDirectoryName(path)!);

    public static void CheckSaveFile(string path, byte[] bytes, string name)
    {
        SaveFile(path, bytes, name);
        ResourceLists.Now.NoteSaved(name);
    }

    public static bool DoNeedCopyPackageAsset() => PackageCopy.Now.IsDue;

    /// <summary>Has the package's bundles below a folder copied to the downloaded ones.</summary>
    public static bool AddNeedCopyPackageAssetSets(string path)
    {
        Log.Info("need copy PackageAsset dir:" + HttpDownloadingPath + path);
        return needCopyPackageAsset.Add(HttpDownloadingPath + path);
    }

    /// <inheritdoc cref="PackageCopy.Choose"/>
    public static string? SetNeedCopyPackageAsset(string path) => PackageCopy.Now.Choose(path);

    public static string GetCopyPackageAssetBundlePath(string abName) => BgDownloadFileMgr.PathOf(abName, hashPackageAssets?[abName]);

    public static Task CopyPackageAssetToNewCaching() => PackageCopy.Now.CopyAll();

    /// <inheritdoc cref="ListReader.ReadAll"/>
    public static IEnumerator<Wait> PrepareHashCheck(string? fileUrl) => ListReader.ReadAll(fileUrl);

    public static IEnumerator<Wait> InitHashPackageCheck() => ListReader.ReadPackage();

    /// <param name="File2Callback">Gets the text of the list, if there is one.</param>
    public static IEnumerator<Wait> InitHashPackageCheckFiles2(Action<string>? File2Callback) => ListReader.ReadPackageAsOffered(File2Callback);

    public static hashCheck InitHashCachingCheck() => ListReader.ReadCaching();

    /// <inheritdoc cref="ListReader.Complete"/>
    public static void InitHashCheck() => ListReader.Complete();

    /// <inheritdoc cref="ResourceLists.IsAsListed"/>
    internal static bool IsAsListed(string name, byte[] bytes) => ResourceLists.Now.IsAsListed(name, bytes);

    /// <summary>As <see cref="CheckLocalHash"/>, for a file that the list may not know yet. Any thread may call it.</summary>
    internal static bool CheckCachedFile(string name) => ResourceLists.Now.CheckCachedFile(name);
}
