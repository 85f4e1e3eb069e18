using System.Globalization;
using System.Text.RegularExpressions;
using Engine;

namespace War.Base;

/// <summary>Where the file of a bundle lay when an old version was noted.</summary>
public enum FILE_PATH_TYPE
{
    INVALID = 0,
    PACKAGE_ASSETS = 1,
    PERSISTENT = 2,
    NEW_CACHING = 3,
    REMOTE = 4,
}

/// <summary>
/// Keeps a list of each complete version of the resources, so that the client can start with the last one while a newer one
/// is too large to wait for.
/// </summary>
public static partial class OldResVersionManager
{
    internal const string ListName = "hashRemoteVirtual";

    private const string NewestName = "MaxHashRemoteVirtualVersion";
    private const string PreloadedName = "PreloadVirtualVersion";
    private const string PreloadTag = "newVersion_res_load__preload";
    private const int TypeColumn = 5;
    private const int MostNoted = 3;

    /// <summary>An old version is in use.</summary>
    public static bool IS_OLD_RES_VERSION
    {
        get => Now.IsOld;
        set => Now.IsOld = value;
    }

    /// <summary>Bytes to download from which on an old version is used.</summary>
    public static uint OPEN_CONDITIONS__UPDATE_RES_SIZE
    {
        get => Now.LargestUpdate;
        set => Now.LargestUpdate = value;
    }

    public static int currentOldResVersion
    {
        get => Now.Version;
        set => Now.Version = value;
    }

    public static hashCheck? hashPersistent_backup
    {
        get => Now.PersistentBackup;
        set => Now.PersistentBackup = value;
    }

    public static hashCheck? hashCaching_backup
    {
        get => Now.CachingBackup;
        set => Now.CachingBackup = value;
    }

    public static hashCheck? hashRemote_backup
    {
        get => Now.RemoteBackup;
        set => Now.RemoteBackup = value;
    }

    public static string hashRemoteVirtualFileName
    {
        get => Now.FileName;
        set => Now.FileName = value;
    }

    public static bool isWholepackage
    {
        get => Now.IsWholePackage;
        set => Now.IsWholePackage = value;
    }

    public static int packageLocalFilesVer
    {
        get => Now.PackageVersion;
        set => Now.PackageVersion = value;
    }

    public static bool isOpenOldResVersion
    {
        get => Now.IsAllowed;
        set => Now.IsAllowed = value;
    }

    public static bool isSaveHashRemoteVirtual
    {
        get => Now.IsNoting;
        set => Now.IsNoting = value;
    }

    /// <summary>The old version is the package's own.</summary>
    public static bool isUsePackageAssets
    {
        get => Now.IsPackages;
        set => Now.IsPackages = value;
    }

    public static hashCheck? hashPackageAssets
    {
        get => Now.PackageList;
        set => Now.PackageList = value;
    }

    public static hashCheck? hashRemoteVirtual
    {
        get => Now.List;
        set => Now.List = value;
    }

    public static Action? openedCallback
    {
        get => Now.Opened;
        set => Now.Opened = value;
    }

    public static int remoteFilesUrlVer
    {
        get => Now.ServerVersion;
        set => Now.ServerVersion = value;
    }

    public static bool isLocalUpdateJson
    {
        get => Now.IsLocalUpdate;
        set => Now.IsLocalUpdate = value;
    }

    public static string openTag
    {
        get => Now.Reason;
        set => Now.Reason = value;
    }

    public static bool FixAddLSABName
    {
        get => Now.FixAddLSABName;
        set => Now.FixAddLSABName = value;
    }

    public static bool OptimalSaveHashFile
    {
        get => Now.OptimalSaveHashFile;
        set => Now.OptimalSaveHashFile = value;
    }

    public static Dictionary<string, string?[]>? newReslistTmp
    {
        get => Now.NewEntries;
        set => Now.NewEntries = value;
    }

    public static HashCheckLoadFunc loadFunc
    {
        get => Now.Load;
        set => Now.Load = value;
    }

    private static State Now => Statics<State>.Now;

    public static void SetIsOpenOldResVersion(bool value)
    {
        isOpenOldResVersion = value;
        Log.Info($"UseOldResVersion SetIsOpenOldResVersion：{value}");
    }

    public static void SetIsSaveHashRemoteVirtual(bool value)
    {
        isSaveHashRemoteVirtual = value;
        Log.Info($"UseOldResVersion SetIsSaveHashRemoteVirtual：{value}");
    }

    public static void SetWholepackage(bool value, int localFilesVer)
    {
        (isWholepackage, packageLocalFilesVer) = (value, localFilesVer);
        Log.Info($"UseOldResVersion SetWholepackage：{value}");
    }

    public static void SetRemoteFilesUrl(string filesUrl, bool isUseLocalUpdateJson) =>
        (remoteFilesUrlVer, isLocalUpdateJson) = (GetResVerByRemoteFileUrl(filesUrl), isUseLocalUpdateJson);

    public static int GetOldResVersion() => currentOldResVersion;

    public static hashCheck? GetNowHashRemote() => AssetBundleManager.hashRemote;

    /// <summary>The version in the address of a resource list, or 0.</summary>
    public static int GetResVerByRemoteFileUrl(string? url)
    {
        if (string.IsNullOrEmpty(url))
            return 0;

        var found = VersionInAddress().Match(url);
        Log.Info(found.Success ? $"UseOldResVersion: GetResVer {found.Groups[1].Value} By RemoteFileUrl" : "UseOldResVersion: GetResVer error By RemoteFileUrl");
        return int.TryParse(found.Groups[1].Value, CultureInfo.InvariantCulture, out var version) ? version : 0;
    }

    /// <summary>As <see cref="UseOldResVersionByRoutine"/>, and tells when it is over.</summary>
    public static void UseOldResVersion(string tag = "", Action? callback = null)
    {
        openedCallback = callback;
        AssetBundleManager.Begin(UseOldResVersionByRoutine(tag));
    }

    /// <summary>Puts the newest complete version that is here in the place of the server's list.</summary>
    /// <param name="tag">Why.</param>
    public static IEnumerator<Wait> UseOldResVersionByRoutine(string tag = "")
    {
        if (!isOpenOldResVersion)
            return Enumerable.Empty<Wait>().GetEnumerator();

        openTag = tag;
        Log.Info("UseOldResVersion start:" + tag);
        return InitLocalNewestHashRemoteVirtual(OnOldResVersionComplete);
    }

    public static IEnumerator<Wait> InitLocalNewestHashRemoteVirtual(Action? callback)
    {
        CheckMaxHashRemoteVirtualVersion();
        yield return Wait.Frame;
        ChooseVersion();
        hashRemoteVirtual = currentOldResVersion > packageLocalFilesVer ? ReadList(currentOldResVersion) : null;
        if (hashRemoteVirtual == null)
        {
            for (var package = GetHashRemoteVirtualOfPackageAssets(); package.MoveNext();)
                yield return package.Current;
            currentOldResVersion = packageLocalFilesVer;
            hashRemoteVirtual = hashPackageAssets;
            isUsePackageAssets = hashRemoteVirtual != null;
        }

        if (hashRemoteVirtual is { } chosen)
        {
            chosen.name = ListName;
            chosen.loadFunc = loadFunc;
            chosen.pathFunc = name => FindPath(chosen, name);
        }

        callback?.Invoke();
    }

    /// <summary>Finds the newest noted version that isn't newer than the server's.</summary>
    public static void CheckMaxHashRemoteVirtualVersion()
    {
        if (remoteFilesUrlVer < 1)
        {
            Log.Info("UseOldResVersion CheckMaxHashRemoteVirtualVersion remoteFilesUrlVer <= 0!!!!!!");
            return;
        }

        try
        {
            var versions = Directory.GetFiles(BgDownloadFileMgr.GetNewCachingBasePath(), "hashRemoteVirtualFile*.txt")
                .Select(VersionOf)
                .Where(static version => version > 0 && (isLocalUpdateJson || version <= remoteFilesUrlVer)).ToList();
            if (versions.Count == 0)
                return;

            Log.Info($"UseOldResVersion CheckMaxHashRemoteVirtualVersion MaxHashRemoteVirtualVersion = {versions.Max()}!!!!!!");
            Preferences.SetInt(NewestName, versions.Max());
            Preferences.Save();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, "old versions");
        }
    }

    /// <summary>Makes a list of what the package itself has.</summary>
    public static IEnumerator<Wait> GetHashRemoteVirtualOfPackageAssets()
    {
        using var load = new WebLoad(BaseLoader.GetPackageAssetsFullPath("files2.txt"), 5);
        yield return Wait.For(load.Done);
        if (load.error != null)
        {
            Log.Info("UseOldResVersion hashPackage2Assets error:" + load.error);
            yield break;
        }

        if (hashCheck.Parse(load.text, AssetBundleManager.res_key, AssetBundleManager.ch_res_key) is not { } list)
            yield break;

        foreach (var name in list.GetListKeys().ToArray())
        {
            var isHere = AssetBundleManager.hashPackageAssets?.GetListKeyContent(name) != null;
            list.Update(name, WithType(list.GetListKeyContent(name)!, isHere ? FILE_PATH_TYPE.PACKAGE_ASSETS : FILE_PATH_TYPE.REMOTE));
        }

        hashPackageAssets = list;
    }

    public static void OnOldResVersionComplete()
    {
        if (hashRemoteVirtual != null)
        {
            IS_OLD_RES_VERSION = true;
            AssetBundleManager.hashRemote = hashRemoteVirtual;
            Log.Info("UseOldResVersion 开启使用老版本：资源加载时使用老版本的hashCheck: IS_OLD_RES_VERSION:True");
        }
        else
        {
            Log.Info("UseOldResVersion 无法开启使用老版本：本地无完整老版本hash，或者 apk不是整包");
        }

        AssetBundleManager.TrackEvent("use_old_res_version", new()
        {
            ["tag"] = openTag,
            ["open_failed"] = hashRemoteVirtual == null,
            ["isUsePackageAssets"] = isUsePackageAssets,
            ["OldResVersion"] = isUsePackageAssets ? packageLocalFilesVer : currentOldResVersion,
            ["isWholepackage"] = isWholepackage,
        });
        openedCallback?.Invoke();
    }

    /// <summary>The place of a bundle as a noted version has it.</summary>
    public static FILE_PATH_TYPE GetFilePathType(hashCheck? hc, string assetBundleName) =>
        hc?.GetListKeyContent(AssetBundleManager.GetEncryAssetBundleName(assetBundleName)) is { Length: > TypeColumn } entry
        && int.TryParse(entry[TypeColumn], CultureInfo.InvariantCulture, out var type) ? (FILE_PATH_TYPE)type : FILE_PATH_TYPE.INVALID;

    /// <summary>Where a bundle of the server's version lies now.</summary>
    public static FILE_PATH_TYPE GetPathTypeBy(string abName)
    {
        var sum = AssetBundleManager.hashRemote?.GetCheckSum(abName) ?? 0;
        return sum == 0 ? FILE_PATH_TYPE.INVALID : AssetBundleManager.mCacheList.FirstOrDefault(list => list.GetCheckSum(abName) == sum)?.name switch
        {
            "hashPackageAssets" => FILE_PATH_TYPE.PACKAGE_ASSETS,
            "hashCaching" => FILE_PATH_TYPE.NEW_CACHING,
            "hashRemote" or ListName => FILE_PATH_TYPE.REMOTE,
            "hashPersistent" => FILE_PATH_TYPE.PERSISTENT,
            _ => FILE_PATH_TYPE.INVALID,
        };
    }

    private static void ChooseVersion()
    {
        var preloaded = Preferences.GetInt(PreloadedName);
        var takesPreloaded = !isLocalUpdateJson && preloaded > 0 && remoteFilesUrlVer >= preloaded;
        if (takesPreloaded)
        {
            Preferences.SetInt(NewestName, preloaded);
            Preferences.SetInt(PreloadedName, 0);
        }

        currentOldResVersion = Preferences.GetInt(NewestName);
        var reason = isLocalUpdateJson ? "isLocalUpdateJson true"
            : "preloadVirtualVersion > 0 && remoteFilesUrlVer >= preloadVirtualVersion " + (takesPreloaded ? "true" : "false");
        Log.Info($"UseOldResVersion {reason} currentOldResVersion: {currentOldResVersion}");
    }

    /// <summary>The lists of the last versions that were noted. Those of older ones are removed.</summary>
    internal static IEnumerable<hashCheck> ReadNoted()
    {
        var files = Directory.GetFiles(BgDownloadFileMgr.GetNewCachingBasePath(), "hashRemoteVirtualFile*.txt").OrderByDescending(VersionOf).ToArray();
        foreach (var old in files.Skip(MostNoted))
            File.Delete(old);
        return files.Take(MostNoted).Select(static file => hashCheck.Parse(File.ReadAllBytes(file), 0, int.MaxValue)).OfType<hashCheck>();
    }

    private static int VersionOf(string file) =>
        int.TryParse(VersionInName().Match(Path.GetFileName(file)).Groups[1].Value, CultureInfo.InvariantCulture, out var version) ? version : 0;

    private static hashCheck? ReadList(int version)
    {
        var path = PathOf(version);
        Log.Info(File.Exists(path) ? "UseOldResVersion  启用本地模拟hashRemote的路径 " + path : $"UseOldResVersion {path} is null, cachingPath is not exist");
        return hashCheck.Parse(AssetBundleManager.ReadLocalFile(path), AssetBundleManager.res_key, AssetBundleManager.ch_res_key);
    }

    private static string PathOf(int version) =>
        AssetBundleManager.HttpDownloadingPath + string.Format(CultureInfo.InvariantCulture, hashRemoteVirtualFileName, version);

    private static string?[] WithType(string?[] entry, FILE_PATH_TYPE type)
    {
        var copy = new string?[Math.Max(entry.Length, TypeColumn + 1)];
        entry.CopyTo(copy, 0);
        copy[TypeColumn] = $"{(int)type}";
        return copy;
    }

    private static string FindPath(hashCheck list, string name)
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        switch (GetFilePathType(list, name))
        {
            case FILE_PATH_TYPE.PACKAGE_ASSETS:
                return AssetBundleManager.BaseInternalPath + stored;
            case FILE_PATH_TYPE.PERSISTENT:
                return AssetBundleManager.BaseDownloadingPath + stored;
            case FILE_PATH_TYPE.NEW_CACHING:
                return BgDownloadFileMgr.GetNewCachingDataPath(name);
            case FILE_PATH_TYPE.REMOTE:
                return AssetBundleManager.GetResUrlOffset(stored) ?? "";
            default:
                Log.Info($"UseOldResVersion: {name} filePathType is 0");
                return "";
        }
    }

    private static void Load(hashCheck hc, string name, LoadedAssetBundle bundle, bool isManifest, bool isEncry)
    {
        var load = GetFilePathType(hc, name) switch
        {
            FILE_PATH_TYPE.PACKAGE_ASSETS => AssetBundleManager.loadFuncLocalPackage,
            FILE_PATH_TYPE.PERSISTENT or FILE_PATH_TYPE.NEW_CACHING => AssetBundleManager.loadFuncLocal,
            FILE_PATH_TYPE.REMOTE => AssetBundleManager.remoteLoadFunc,
            _ => null,
        };
        load?.Invoke(hc, name, bundle, isManifest, isEncry);
    }

    [GeneratedRegex(@"resource/(\d+)/")]
    private static partial Regex VersionInAddress();

    [GeneratedRegex(@"hashRemoteVirtualFile(\d+)")]
    private static partial Regex VersionInName();

    private sealed class State
    {
        public bool IsOld;
        public uint LargestUpdate = 5 << 20;
        public int Version;
        public hashCheck? PersistentBackup;
        public hashCheck? CachingBackup;
        public hashCheck? RemoteBackup;
        public string FileName = "hashRemoteVirtualFile{0}.txt";
        public bool IsWholePackage;
        public int PackageVersion;
        public bool IsAllowed;
        public bool IsNoting;
        public bool IsPackages;
        public hashCheck? PackageList;
        public hashCheck? List;
        public Action? Opened;
        public int ServerVersion;
        public bool IsLocalUpdate;
        public string Reason = "";
        public bool FixAddLSABName = true;
        public bool OptimalSaveHashFile = true;
        public Dictionary<string, string?[]>? NewEntries;
        public HashCheckLoadFunc Load = OldResVersionManager.Load;
    }
}
