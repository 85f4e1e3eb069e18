using System.Text;
using Engine;
using ICSharpCode.SharpZipLib.Zip;
using War.Script;

namespace War.Base;

using Utility = War.Script.Utility;

// The resource lists: the package's own, that of what was kept, and the server's.
public sealed partial class AssetsUpdator
{
    private const int MostZipFailures = 5;
    private const float LateTime = 60;
    private const int LongestList = 16 << 20; // of 20 000 bundles it has 3 MB

    /// <summary>How the server's list was found: 1 by download, 2 kept from the last time, 3 and 4 an older version, 5 the package's own.</summary>
    private int iReportFilesFinish;

    /// <summary>The newest version of which all but the mini-games is here; null if that is the package's own. Whatever servers send, it can start.</summary>
    private (KeptList Kept, hashCheck List)? installed;

    /// <summary>Why lists were refused, each reason once.</summary>
    private readonly HashSet<string> refusals = [];

    /// <summary>Whether this run waits for the server's list. One that comes later is for the next.</summary>
    private bool isAwaited;

    private static ResourceLists Lists => ResourceLists.Now;

    private static string PackageKey => ApkUpdateConfig.TextOf("collection_res_key") is { Length: > 0 } key ? key : ApkUpdateConfig.TextOf("res_key");

    /// <summary>Reads the lists, sees whether this client is too old, and fetches what the game begins with.</summary>
    public IEnumerator<Wait> UpdateRes()
    {
        var offered = UpdateConfig.NumberOf("reviewing_version") ?? -1;
        var own = ApkUpdateConfig.NumberOf("reviewing_version") ?? -1;
        Log($"version--> l:{own} , r:{offered}");
        Is_RWing = own == GetRwVer() || (offered != -1 && own == offered && !usedLocalUpdateJson);
        isSetRw = true;
        Guarded.Call(onSetRwFinish);
        Guarded.Call(onSetRwFinishCsharp);

        for (var package = AskForNewPackage(); !Is_RWing && package.MoveNext();)
            yield return package.Current;
        for (var lists = PrepareHashCheck(UpdateConfig.TextOf("files_url")); lists.MoveNext();)
            yield return lists.Current;
        Log("Updator:PrepareHashCheck");
        for (var bundles = FetchFirst(); !Is_RWing && !usedLocalUpdateJson && bundles.MoveNext();)
            yield return bundles.Current;
        yield return Wait.For(StartRoutine(OnUpdateCompleted()));
    }

    /// <param name="fileUrl">The address of the server's list; "" if there is none.</param>
    public IEnumerator<Wait> PrepareHashCheck(string fileUrl)
    {
        AssetBundleManager.BaseDownloadingURL = BaseLoader.GetBasePersistentUrl();
        AssetBundleManager.BaseInternalPath = BaseLoader.GetPackageAssetsPath();
        AssetsSync.Instance.m_BaseDownloadingPath = AssetBundleManagerFolder;
        Utility.SetZipDefaultCodePage(Encoding.UTF8.CodePage);
        iReportFilesFinish = 0;
        ReadLocalLists();
        if (Is_RWing)
            Lists.Remote = Lists.Package;
        else
            FindInstalled();
        var patience = GetTimeOutConfigByDomain(6, "filesSkipTimeout");
        Track("update_file_init", ("usedLocalUpdateJson", usedLocalUpdateJson), ("skipFilesTimeout", patience));

        for (var list = FindServersList(fileUrl, patience); Lists.Remote == null && fileUrl != "" && !usedLocalUpdateJson && list.MoveNext();)
            yield return list.Current;
        OldResVersionManager.SetRemoteFilesUrl(UpdateConfig.TextOf("files_url"), usedLocalUpdateJson);
        RemoveOldDownloads();
        var hasList = Lists.Remote != null;
        for (var other = hasList ? AvoidLargeUpdate() : UseInstalled("download_files2_timeout"); !Is_RWing && other.MoveNext();)
            yield return other.Current;
        if (!hasList && !Is_RWing)
            Track("SkipRemoteHash");

        SetHookResKey();
        if (Lists.Remote != null && iReportFilesFinish != 1)
            Track("update_file_finish", ("finish_id", iReportFilesFinish));
    }

    /// <summary>Begins to ask all servers for the list.</summary>
    /// <param name="currentPatchUrl">Its address on one of them.</param>
    public void DownloadFiles2Txt(string currentPatchUrl)
    {
        if (Lists.Remote != null)
            return;

        isAwaited = true;
        Track("update_file_start");
        var urls = MirrorsOf(currentPatchUrl);
        if (!ListProof.IsWanted)
        {
            Engine.Log.Warning("This build has no file \"listkey\" to know the developers by, so it takes resources from whoever answers.");
            DownloadList(currentPatchUrl, urls, null, null);
            return;
        }

        // The signature comes first. Then it is known which list to wait for, whoever sends it.
        var newest = Math.Max(assetsVersion, KeptList.Read()?.Proof?.Version ?? 0);
        Ask(Array.ConvertAll(urls, static url => url[..(url.LastIndexOf('/') + 1)] + ListProof.FileName), answer =>
        {
            var file = answer.data;
            var proof = ListProof.Read(file);
            if (!Accept(answer.url, ListProof.FindFault(proof, newest)))
                return !isAwaited;

            DownloadList(currentPatchUrl, urls, proof, file);
            return true;
        });
    }

    /// <summary>Notes in one list which of its bundles the package has in the server's version, so that their copies can go.</summary>
    public static void CombineHashCheck(hashCheck? remote, hashCheck persistent, hashCheck? stream)
    {
        if (remote is null || stream is null)
            return;

        var folder = AssetsSync.Instance.m_BaseDownloadingPath = AssetBundleManagerFolder;
        foreach (var (name, entry) in remote.Copy())
        {
            var kept = persistent.GetListKeyContent(name);
            if (stream.CheckSame(name, entry))
            {
                persistent.Update(name, stream.GetListKeyContent(name));
                if (kept != null && stream.CheckSame(name, kept) && File.Exists(folder + name))
                    File.Delete(folder + name);
            }
            else if (kept != null && !File.Exists(folder + name))
            {
                persistent.Remove(name);
            }
        }

        AssetsSync.Instance.UpdateFileTxt(persistent);
    }

    /// <summary>There is only one place for downloaded scripts. If a run ended before it could note which version it had put there, their sum tells.</summary>
    private static void NoteScripts(hashCheck kept)
    {
        var name = AssetBundleManager.GetEncryAssetBundleName(BundlePlaces.Scripts);
        var sum = AssetBundleManager.GetFileSum(AssetBundleManagerFolder + name);
        if (sum == (kept.GetListKeyContent(name) != null ? kept.GetCheckSumStr(name) : ""))
            return;

        if (KeptList.ReadAll().Select(Parse).FirstOrDefault(list => list?.GetCheckSumStr(name) == sum) is { } known)
            kept.Update(name, known.GetListKeyContent(name));
        else
            kept.Remove(name);
    }

    private static string[] MirrorsOf(string url)
    {
        string[] addresses = UpdateConfig.TextsOf("update_urls") is { Length: > 0 } several ? several : [UpdateConfig.TextOf("update_url")];
        var own = AssetBundleManager.GetDNS(url);
        string[] hosts = [.. addresses.Select(AssetBundleManager.GetDNS).OfType<string>().Distinct()];
        return own == null || hosts.Length == 0 ? [url] : Array.ConvertAll(hosts, host => host + url[own.Length..]);
    }

    /// <param name="patience">In seconds.</param>
    private IEnumerator<Wait> FindServersList(string fileUrl, float patience)
    {
        if (KeptList.Address == fileUrl && KeptList.Read() is { } kept)
        {
            Lists.Remote = Parse(kept);
            iReportFilesFinish = 2;
        }

        if (Lists.Remote != null)
            yield break;

        CurrStatus = Status.RequestingPatchInfo;
        DownloadFiles2Txt(fileUrl);
        var mayGoOn = local_config.IsTrue("use_inner_files") || GetConfigByDomainOrLocal("use_local_update_json_new") == "true";
        var timer = new FrameTimer(patience);
        while (isAwaited && !isSkipped && !(timer.IsOver && (mayGoOn || refusals.Count > 0)))
            yield return Wait.Frame;
        if (!isAwaited)
            yield break;

        isAwaited = false;
        _ = StopAskingLater();
        Track("download_files2_timeout");
    }

    /// <summary>Over a slow line, the list may still come while the game begins. The next start finds it.</summary>
    private async Task StopAskingLater()
    {
        await BundleDownloads.Pause(LateTime);
        StopAsking();
    }

    private void DownloadList(string address, string[] urls, ListProof? proof, byte[]? proofFile)
    {
        var failures = 0;
        Ask(urls, answer =>
        {
            var text = answer.url.EndsWith(".bytes", StringComparison.Ordinal) ? Unzip(answer.data) : answer.data;
            if (text == null)
            {
                if (++failures <= MostZipFailures)
                    return !isAwaited;

                DownloadList(address, Array.ConvertAll(urls, static url => url.Replace("files2.bytes", "files2.txt")), proof, proofFile);
                return true;
            }

            if (!Accept(answer.url, proof != null && ListProof.SumOf(text) != proof.List ? "it isn't the list that the developers have signed" : null))
                return !isAwaited;
            if ((text.Length <= LongestList ? Parse(new KeptList(text, proof)) : null) is not { } list)
            {
                Log("hashRemote parse error");
                return !isAwaited;
            }

            KeptList.Save(address, text, proofFile, installed?.Kept);
            if (!isAwaited)
                return true;

            isAwaited = false;
            Lists.Remote = list;
            iReportFilesFinish = 1;
            Track("update_file_finish", ("finish_id", iReportFilesFinish), ("url", answer.url));
            return true;
        });
    }

    /// <summary>The only file of an archive, or null.</summary>
    private static byte[]? Unzip(byte[] archive)
    {
        try
        {
            using var zip = new ZipInputStream(new MemoryStream(archive));
            if (zip.GetNextEntry() == null)
                return null;

            using var file = new MemoryStream();
            var piece = new byte[1 << 16];
            for (int count; (count = zip.Read(piece)) > 0;)
            {
                file.Write(piece, 0, count);
                if (file.Length > LongestList)
                    throw new InvalidDataException("A list can't be that long.");
            }

            return file.ToArray();
        }
        catch (Exception error) // the library throws all kinds of them
        {
            Engine.Log.Warning(" 解压报错 " + error.Message);
            return null;
        }
    }

    /// <summary>Null for what isn't the list of a game: each has a manifest, and scripts.</summary>
    private static hashCheck? Parse(KeptList list)
    {
        var read = hashCheck.Parse(Encoding.UTF8.GetString(list.Text), PackageKey, ApkUpdateConfig.TextOf("ch_res_key"));
        if (read?.GetListKeyContent(BaseLoader.GetBundlePlatformFolder()) == null || read.GetListKeyContent(AssetBundleManager.GetEncryAssetBundleName(BundlePlaces.Scripts)) == null)
            return null;

        read.Sums = list.Proof?.Bundles;
        return read;
    }

    /// <summary>Tells once why a file is refused.</summary>
    private bool Accept(string url, string? fault)
    {
        if (fault != null && refusals.Add($"{url} is refused: {fault}."))
            Engine.Log.Warning($"{url} is refused: {fault}.");
        return fault == null;
    }

    /// <summary>Reads what is here, so that it can be told what is missing.</summary>
    private static void ReadLocalLists()
    {
        Lists.Remote = null;
        Lists.Package = hashCheck.Parse(ReadPackageFile(Now.ListFile, "files.txt", out _));
        var kept = Lists.Persistent = hashCheck.Parse(ReadLocalFile(AssetBundleManagerFolder + "files.txt")) ?? new hashCheck { list = [] };
        kept.isDirty = false;
        NoteScripts(kept);
        AssetBundleManager.res_key = PackageKey;
        AssetBundleManager.ch_res_key = ApkUpdateConfig.TextOf("ch_res_key");
        Lists.Order = [.. new[] { AssetBundleManager.InitHashCachingCheck(), kept, Lists.Package }.OfType<hashCheck>()];
    }

    private void FindInstalled()
    {
        var packaged = Lists.Package?.Newest ?? 0; // a client that was installed since then is newer
        installed = null;
        foreach (var kept in KeptList.ReadAll())
        {
            if (Parse(kept) is not { } list || list.Newest < packaged || !IsWhole(list))
                continue;

            installed = (kept, list);
            break;
        }

        Lists.Remote = null;
    }

    /// <summary>Whether all of a version is here, but for the mini-games. It takes the place of the server's list.</summary>
    private static bool IsWhole(hashCheck list)
    {
        Lists.Remote = list;
        return FindMissing().Length == 0;
    }

    /// <summary>What no version needs any more that could start.</summary>
    private void RemoveOldDownloads()
    {
        if (Lists.Remote is { } remote && !Is_RWing)
            BgDownloadFileMgr.KeepOnly([remote, .. KeptList.ReadAll().Select(static kept => hashCheck.Parse(kept.Text, 0, kept.Text.Length)).Append(Lists.Caching).OfType<hashCheck>()]);
    }

    /// <summary>Without the newest version: the one that is installed, be it by an update or with the package.</summary>
    /// <param name="reason">For those who count how often that happens.</param>
    private IEnumerator<Wait> UseInstalled(string reason)
    {
        isAwaited = false;
        Lists.Remote = null;
        for (var old = OldResVersionManager.UseOldResVersionByRoutine(reason); old.MoveNext();)
            yield return old.Current;
        iReportFilesFinish = usedLocalUpdateJson ? 3 : 4;
        var newest = installed?.List;
        if (Lists.Remote is { } noted && (newest == null || newest.Newest <= noted.Newest) && IsWhole(noted))
            yield break;
        if (newest != null && IsWhole(newest)) // its files are noted again, in the place of newer ones
            yield break;

        Log("Updator:GetPackageAssetsFiles2");
        for (var package = AssetBundleManager.InitHashPackageCheckFiles2(null); package.MoveNext();)
            yield return package.Current;
        Lists.Remote = hashCheck.Parse(Lists.PackageAsOffered?.ToJson(), PackageKey, ApkUpdateConfig.TextOf("ch_res_key")) ?? Lists.Package;
        iReportFilesFinish = 5;
    }

    private IEnumerator<Wait> AvoidLargeUpdate()
    {
        var missing = FindMissing();
        var size = missing.Sum(name => (long)Lists.Remote!.GetSize(name));
        Log($"UseOldResVersion downLoad-res-size:{size}   OPEN_CONDITIONS__UPDATE_RES_SIZE:{OldResVersionManager.OPEN_CONDITIONS__UPDATE_RES_SIZE}");
        if (size <= OldResVersionManager.OPEN_CONDITIONS__UPDATE_RES_SIZE || !OldResVersionManager.isOpenOldResVersion)
            yield break;

        BeginFetching(missing).GiveWay(); // it comes while the game is played, for a later start
        for (var old = UseInstalled("exceed_update_res_size"); old.MoveNext();)
            yield return old.Current;
    }
}
