using Engine;
using War.Common;

namespace War.Base;

// The resource lists: one for each place where bundles lie.
public sealed partial class AssetBundleManager
{
    /// <summary>The list of the background downloads.</summary>
    public const string HashCachingPath = "ncfiles.txt";

    public static bool IsNeedCopyPackageAsset = true;

    /// <summary>1 once the package's bundles have been copied to the downloaded ones.</summary>
    public static int p_copy_packageasset_out;

    public static hashCheck? hashRemote;
    public static hashCheck? hashPackageAssets;
    public static hashCheck? hashPackageAssetsFiles2;
    public static hashCheck? hashPersistent;
    public static hashCheck? hashCaching;

    private const string ListName = "files.txt";
    private const string NewListName = "files2.txt";
    private const string CopiedName = "p_copy_packageasset_out";
    private const int PackageTimeLimit = 5;

    /// <summary>The folders of downloaded bundles to which those of the package are copied.</summary>
    public static readonly HashSet<string> needCopyPackageAsset = [];

    private static readonly Dictionary<string, int> sizes = [];

    /// <summary>The list of what was downloaded bundle by bundle, which is kept up to date.</summary>
    public static hashCheck? hashLocal => hashPersistent;

    /// <summary>The lists in the order in which a bundle is looked for.</summary>
    public static IEnumerable<hashCheck> mCacheList => new[] { hashCaching, hashPackageAssets, hashPersistent, hashRemote }.OfType<hashCheck>();

    /// <summary>The list of the place from which a bundle is to be loaded: the first that has the server's version of it.</summary>
    public static hashCheck? GetHashCheck(string name)
    {
        if (s_IsLocalRWing)
            return hashPackageAssets;

        var stored = GetEncryAssetBundleName(name);
        var sum = hashRemote?.GetCheckSum(stored) ?? 0;
        if (sum == 0)
            return null;

        foreach (var list in mCacheList)
            if (list.GetCheckSum(stored) == sum)
                return list;
        return null;
    }

    public static bool IsLocalFile(string name)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Warning("IsLocalFile assetbundleName is Null");
            return false;
        }

        return hashRemote is not null && ReferenceEquals(hashRemote, hashPackageAssets) || GetHashCheck(name) is { } list && !ReferenceEquals(list, hashRemote);
    }

    /// <summary>Whether a bundle has to come from a server.</summary>
    public static bool IsRemote(string name) => !isLocal && !s_IsLocalRWing && hashRemote is { } remote && ReferenceEquals(GetHashCheck(name), remote);

    public static bool IsInRemote(string name) => hashRemote?.GetListKeyContent(GetEncryAssetBundleName(name)) != null;

    /// <summary>Whether a bundle is among those that were asked for by their address.</summary>
    public static bool IsInCaching(string name) =>
        hashRemote?[name] is { Length: > 0 } hash && File.Exists($"{PersistentCachingPath}{name.Split('.')[0]}/{hash}/__data");

    /// <summary>Whether the server's version of a bundle is among the background downloads.</summary>
    public static bool IsNewCaching(string name)
    {
        var stored = GetEncryAssetBundleName(name);
        return hashRemote?.GetCheckSum(stored) is > 0 and var sum && sum == hashCaching?.GetCheckSum(stored);
    }

    /// <summary>The bundles that are still to be downloaded, the last of the list first.</summary>
    /// <param name="addLangRes">Whether those for other languages count too.</param>
    public static string[]? GetDiffList(bool addLangRes)
    {
        if (hashRemote == null)
            return null;

        var left = hashRemote.langkey2mark == null || addLangRes
            ? []
            : hashRemote.langkey2mark.Values.SelectMany(static marks => marks)
                .SelectMany(static mark => hashRemote.langmark2list?.GetValueOrDefault(mark) ?? []).ToHashSet();
        return [.. hashRemote.GetListKeys().Where(name => !left.Contains(name) && !IsLocalFile(NameOfStored(name))).Reverse()];
    }

    /// <summary>The bytes of a bundle with all that it depends on.</summary>
    public static int GetResSize(string name)
    {
        if (sizes.TryGetValue(name, out var known))
            return known;
        if (hashRemote is not { } remote)
            return 0;

        return sizes[name] = remote.GetSize(name) + (dependencies.GetValueOrDefault(name) ?? []).Sum(remote.GetSize);
    }

    /// <summary>Notes that the server's version of a bundle has been kept.</summary>
    public static void SaveLocalHash(string name)
    {
        var stored = GetEncryAssetBundleName(name);
        hashLocal?.Update(stored, hashRemote?.GetListKeyContent(stored));
    }

    /// <summary>The same for a background download.</summary>
    public static void SaveCachingHash(string name)
    {
        var stored = GetEncryAssetBundleName(name);
        hashCaching?.Update(stored, hashRemote?.GetListKeyContent(stored));
    }

    public static void UpdateCachingFileTxt() => SaveList(hashCaching, HttpDownloadingPath + HashCachingPath, static list => list.ToJson());

    /// <summary>Whether a downloaded bundle is still what the server's list says. If not, it is forgotten and deleted.</summary>
    public static bool CheckLocalHash(string name) =>
        hashRemote != null && hashCaching?.GetListKeyContent(GetEncryAssetBundleName(name)) != null && CheckCachedFile(name);

    /// <summary>The CRC-32 of a file as decimal text, or "" if it can't be read.</summary>
    public static string GetFileSum(string fullPath)
    {
        try
        {
            return File.Exists(fullPath) ? $"{SumOf(fullPath, out _)}" : "";
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning(error.ToString());
            return "";
        }
    }

    /// <summary>The text of a file or, if it can't be read, that of its backup; null if there is none.</summary>
    public static string? ReadLocalFile(string path)
    {
        const string backup = "backup";
        try
        {
            return FileEd.ReadAllText(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Read [{path}] failed! error: {error.Message}");
            return path.EndsWith(backup, StringComparison.Ordinal) ? null : ReadLocalFile(path + backup);
        }
    }

    /// <summary>Writes a file whole or, if that fails, leaves the old one.</summary>
    /// <param name="bytes">A text or an array of bytes.</param>
    public static void SaveFile(string path, object bytes, string name)
    {
        Log.Info("SaveFile:" + path);
        SafeFile.Write(path, bytes as byte[] ?? System.Text.Encoding.UTF8.GetBytes((string)bytes));
    }

    public static void CheckDir(string path) => Directory.CreateDirectory(Path.GetDirectoryName(path)!);

    public static void CheckSaveFile(string path, object bytes, string name)
    {
        SaveFile(path, bytes, name);
        if (GetHashCheck(name) is not { } list || !ReferenceEquals(list, hashPersistent))
            SaveLocalHash(name);
    }

    public static bool DoNeedCopyPackageAsset() =>
        IsNeedCopyPackageAsset && p_copy_packageasset_out == 0 && !Is_RWing && Config.IsTrue(CopiedName, false);

    /// <summary>Has the package's bundles below a folder copied to the downloaded ones.</summary>
    public static bool AddNeedCopyPackageAssetSets(string path)
    {
        Log.Info("need copy PackageAsset dir:" + HttpDownloadingPath + path);
        return needCopyPackageAsset.Add(HttpDownloadingPath + path);
    }

    /// <summary>A path, if a bundle is to be copied there.</summary>
    public static string? SetNeedCopyPackageAsset(string path) =>
        DoNeedCopyPackageAsset() && needCopyPackageAsset.Any(folder => path.StartsWith(folder, StringComparison.Ordinal)) ? path : null;

    public static string GetCopyPackageAssetBundlePath(string abName) => BgDownloadFileMgr.PathOf(abName, hashPackageAssets?[abName]);

    /// <summary>Whether bytes are the server's version of a bundle, as it is stored.</summary>
    internal static bool IsAsListed(string name, byte[] bytes)
    {
        var stored = GetEncryAssetBundleName(name);
        return hashRemote is { } list && list.GetSize(stored) == bytes.Length && list.GetCheckSum(stored) == Crc32.Of(bytes);
    }

    /// <summary>As <see cref="CheckLocalHash"/>, for a file that the list may not know yet. Any thread may call it.</summary>
    internal static bool CheckCachedFile(string name)
    {
        var path = BgDownloadFileMgr.GetNewCachingDataPath(name);
        var stored = GetEncryAssetBundleName(name);
        try
        {
            if (File.Exists(path))
            {
                var sum = SumOf(path, out var length);
                if (length == hashRemote!.GetSize(stored) && sum == hashRemote.GetCheckSum(stored))
                    return hashCaching!.Update(stored, hashRemote.GetListKeyContent(stored));

                Log.Error($"CheckHash:{name} check crc error- {hashRemote.GetCheckSum(stored)} | {sum}");
                File.Delete(path);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning("CheckHash FS: " + error.Message);
        }

        hashCaching!.Remove(stored);
        return false;
    }

    /// <summary>Reads all lists. If the server's can't be had, there are none.</summary>
    public static IEnumerator<Wait> PrepareHashCheck(string? fileUrl)
    {
        if (!string.IsNullOrEmpty(fileUrl) && !s_IsLocalRWing && hashRemote == null)
        {
            var address = fileUrl.Replace(ListName, NewListName);
            string? text = null;
            for (var download = Download("update_file", address, static _ => null, got => text = got); download.MoveNext();)
                yield return download.Current;
            if (text == null)
                yield break;

            hashRemote = hashCheck.Parse(text, res_key, ch_res_key);
        }

        hashPersistent ??= hashCheck.Parse(ReadLocalFile(BaseDownloadingPath + ListName)) ?? new hashCheck();
        hashPersistent.isDirty = false;
        for (var package = InitHashPackageCheck(); package.MoveNext();)
            yield return package.Current;
        if (IsNeedCopyPackageAsset && Config.IsTrue(CopiedName, false))
            for (var package = InitHashPackageCheckFiles2(null); package.MoveNext();)
                yield return package.Current;

        isLocal = hashRemote is not null && ReferenceEquals(hashRemote, hashPackageAssets);
        InitHashCachingCheck();
        InitHashCheck();
    }

    public static IEnumerator<Wait> InitHashPackageCheck()
    {
        if (hashPackageAssets == null)
        {
            using var load = new WebLoad(BaseLoader.GetPackageAssetsPath() + ListName, PackageTimeLimit);
            yield return Wait.For(load.Done);
            if (load.error != null)
                Log.Error($"Download fileUrl list {load.url} failed! error_info:{load.error}");
            hashPackageAssets = hashCheck.Parse(load.text);
        }

        LogHelpBase.Instance.Log("ABM:hashPackageAssets");
        if (hashPackageAssets is not { } package)
            yield break;

        package.name = "hashPackageAssets";
        package.pathFunc = name => GetEncryPath(BaseInternalPath + MapFileInfo.GetFileKey(GetEncryAssetBundleName(name), package), false, name);
        package.loadFunc = loadFuncLocalPackage;
    }

    /// <param name="File2Callback">Gets the text of the list, if there is one.</param>
    public static IEnumerator<Wait> InitHashPackageCheckFiles2(Action<string>? File2Callback)
    {
        if (hashPackageAssetsFiles2 != null)
            yield break;

        using var load = new WebLoad(BaseLoader.GetPackageAssetsPath() + NewListName, PackageTimeLimit);
        yield return Wait.For(load.Done);
        if (load.error != null)
            Log.Error($"Download fileUrl list {load.url} failed!");
        hashPackageAssetsFiles2 = hashCheck.Parse(load.text);
        if (hashPackageAssetsFiles2 != null)
            File2Callback?.Invoke(load.text);
    }

    public static hashCheck InitHashCachingCheck()
    {
        hashCaching ??= hashCheck.Parse(ReadLocalFile(HttpDownloadingPath + HashCachingPath)) ?? new hashCheck();
        hashCaching.isDirty = false;
        hashCaching.name = "hashCaching";
        hashCaching.pathFunc = BgDownloadFileMgr.GetNewCachingDataPath;
        hashCaching.loadFunc = loadFuncLocal;
        return hashCaching;
    }

    public static void InitHashCheck()
    {
        if (hashRemote is { } remote && !isLocal && remote.name != OldResVersionManager.ListName)
        {
            remote.name = "hashRemote";
            remote.pathFunc = static name => GetResUrlOffset(GetEncryAssetBundleName(name));
            remote.loadFunc = remoteLoadFunc;
        }

        hashPersistent!.name = "hashPersistent";
        hashPersistent.pathFunc = static name => GetEncryPath(BaseDownloadingPath + name, false, name);
        hashPersistent.loadFunc = loadFuncLocal;
    }

    /// <summary>Once for each installation, if that is switched on. The next run goes on if this one ends before all are copied.</summary>
    public static async Task CopyPackageAssetToNewCaching()
    {
        if (!DoNeedCopyPackageAsset() || hashPackageAssets is not { } package || hashPackageAssetsFiles2 == null)
            return;

        needCopyPackageAsset.Add(HttpDownloadingPath + "casualgame");
        var worker = m_EncryptResourceWorker!;
        var copies = new List<Task>();
        foreach (var name in package.GetListKeys())
            if (SetNeedCopyPackageAsset(GetCopyPackageAssetBundlePath(name)) is { } target)
                copies.Add(worker.Read(new EncryptResourceLoader(name, package.pathFunc!(name)!, false, false) { assetBundleCachePath = target }));

        await Task.WhenAll(copies);
        if (m_EncryptResourceWorker != worker)
            return;

        p_copy_packageasset_out = 1;
        Preferences.SetInt(CopiedName, 1);
        Log.Info("CopyPackageAssetToNewCaching has done!!!");
    }

    /// <summary>Writes the list of what was kept, if it has changed.</summary>
    public static void UpdateFileTxt()
    {
        if (hashLocal is { isDirty: true }) // asked in every frame
            SaveList(hashLocal, BaseDownloadingPath + ListName, static list => list.ToIndentedJson());
    }

    private static void SaveList(hashCheck? list, string path, Func<hashCheck, string> write)
    {
        if (list is not { isDirty: true })
            return;

        try
        {
            list.isDirty = false;
            SaveFile(path, write(list), Path.GetFileName(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, path);
        }
    }

    private static void ForgetLists()
    {
        hashRemote = hashPackageAssets = hashPackageAssetsFiles2 = hashPersistent = hashCaching = null;
        sizes.Clear();
        MapFileInfo.Reset();
        BgDownloadFileMgr.Reset();
    }

    private static string NameOfStored(string stored) =>
        stored.EndsWith(".zip", StringComparison.Ordinal) && IsEncryptType(stored[..^4]) ? stored[..^4] : stored;

    private static uint SumOf(string path, out long length)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var piece = new byte[1 << 16];
        var sum = 0u;
        length = file.Length;
        for (int count; (count = file.Read(piece)) > 0;)
            sum = Crc32.Of(piece.AsSpan(0, count), sum);
        return sum;
    }
}
