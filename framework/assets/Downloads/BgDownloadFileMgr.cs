using Engine;

namespace War.Base;

/// <summary>The bundles that were downloaded: where each lies, and whether it is whole.</summary>
public static class BgDownloadFileMgr
{
    private const float SavePause = 2;

    /// <summary>Stands for the hash of bundles that have none.</summary>
    public static readonly string HashEmpty = new('0', 32);

    /// <summary>Whether the files that the last run downloaded have been looked at.</summary>
    public static bool preABChecked { get => Volatile.Read(ref Now.IsChecked); set => Volatile.Write(ref Now.IsChecked, value); }

    /// <summary>"" before the first use.</summary>
    public static string rootPath { get => Now.Root; private set => Now.Root = value; }

    public static void InitCachingFileMgr()
    {
        rootPath = AssetBundleManager.HttpDownloadingPath;
        try
        {
            Directory.CreateDirectory(rootPath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, "the downloads"); // what was installed plays all the same
        }
    }

    public static string GetNewCachingBasePath()
    {
        if (rootPath == "")
            InitCachingFileMgr();
        return rootPath;
    }

    /// <summary>Where the newest version of a bundle lies, or will.</summary>
    public static string GetNewCachingDataPath(string abName) => PathOf(abName, AssetBundleManager.hashRemote);

    /// <summary>Where the version lies that was downloaded last.</summary>
    public static string GetCurNewCachingDataPath(string abName) => PathOf(abName, AssetBundleManager.hashCaching);

    /// <summary>For scripts that note a bundle's place before they ask for it. It is found without.</summary>
    public static void SetNewCachingPath(string abName)
    {
    }

    /// <summary>Replaces a file by a text and a line end.</summary>
    public static void SaveInfo(string path, string txtText) => SafeFile.Write(path, System.Text.Encoding.UTF8.GetBytes(txtText + Environment.NewLine));

    /// <summary>Looks at bundles before the lists are used.</summary>
    /// <param name="threadCheckSumResDownloaded">Their names, with "|" between them.</param>
    public static void PreABCheckSum(string threadCheckSumResDownloaded)
    {
        var names = threadCheckSumResDownloaded.Split('|', StringSplitOptions.RemoveEmptyEntries);
        preABChecked = names.Length == 0;
        if (!preABChecked)
            _ = CheckFirst(names);
    }

    /// <summary>Looks at all bundles that the list of downloads has forgotten, beside the frame.</summary>
    public static void CheckSum()
    {
        if (Config.EnableThread && AssetBundleManager.hashRemote is { } remote)
        {
            var names = remote.GetListKeys().ToArray();
            var now = Now;
            now.StopsCheck = false;
            _ = Worker.Run(() => Check(names.TakeWhile(_ => !now.StopsCheck)));
        }
    }

    public static void StopCheckSumThread() => Now.StopsCheck = true;

    /// <summary>Saves the list of downloads beside the frame if it has changed, but not too often.</summary>
    public static void CheckSaveCacheFileTxt(hashCheck? hc)
    {
        if (hc is not { isDirty: true } || Time.RealNow - Now.SavedAt < SavePause)
            return;

        Now.SavedAt = Time.RealNow;
        _ = Worker.Run(AssetBundleManager.UpdateCachingFileTxt);
    }

    /// <summary>Removes, beside the frame, the versions that none of these lists names, nor any that scripts have noted.</summary>
    internal static void KeepOnly(List<hashCheck> lists)
    {
        var begun = DateTime.UtcNow; // what comes from now on stays
        var root = GetNewCachingBasePath();
        _ = Worker.Run(() =>
        {
            try
            {
                lists.AddRange(OldResVersionManager.ReadNoted());
                var kept = lists.SelectMany(static list => list.Copy().Keys.Select(name => Path.GetFullPath(PathOf(name, list)))).ToHashSet(StringComparer.OrdinalIgnoreCase);
                foreach (var files in new DirectoryInfo(root).GetFiles("__data*", SearchOption.AllDirectories).GroupBy(static file => file.DirectoryName!)) // some have come only in part
                    if (!kept.Contains(Path.Combine(files.Key, "__data")) && files.All(file => file.LastWriteTimeUtc < begun))
                        Directory.Delete(files.Key, recursive: true);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error(error, root); // the next start tries again
            }
        });
    }

    internal static string PathOf(string name, string? hash) =>
        $"{GetNewCachingBasePath()}{name}/{(hash is { Length: 32 } && hash.All(char.IsAsciiHexDigit) ? hash.ToLowerInvariant() : HashEmpty)}/__data";

    internal static void Reset() => (rootPath, preABChecked) = ("", false);

    private static string PathOf(string name, hashCheck? list)
    {
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        return PathOf(stored, list?[stored]);
    }

    private static async Task CheckFirst(string[] names)
    {
        await Worker.Run(() => Check(names));
        preABChecked = true;
    }

    private static void Check(IEnumerable<string> names)
    {
        if (AssetBundleManager.hashRemote is not { } remote || AssetBundleManager.hashCaching is not { } cached)
            return;

        foreach (var name in names)
            if (hashCheck.IsBundleName(name) && remote.GetCheckSum(name) is > 0 and var sum && sum != cached.GetCheckSum(name) && File.Exists(GetNewCachingDataPath(name)))
                AssetBundleManager.CheckCachedFile(name);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public string Root = "";
        public bool IsChecked;
        public volatile bool StopsCheck;
        public float SavedAt;
    }
}
