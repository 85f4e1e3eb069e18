using System.Security.Cryptography;
using System.Text;
using Engine;
using War.Common;

namespace War.Base;

/// <summary>One start: where the servers are, what they offer, and what is here already.</summary>
internal sealed class BundleStart
{
    public const string UsualConfig = "update.json";

    private const float ManifestTimeLimit = 10;
    private const long LargestCache = 600L << 20;

    /// <summary>The marks of the steps that were reached, as in ">>1>>2", for those who count where it ends.</summary>
    private string steps = "";

    /// <summary>Downloads a text, with many attempts.</summary>
    /// <param name="ev">What the events are called that tell of it.</param>
    /// <param name="findNext">Gives the address to try after one that failed; null for the same.</param>
    public static IEnumerator<Wait> Download(string ev, string url, Func<int, string?> findNext, Action<string> take)
    {
        for (var i = 0; i < AssetBundleManager.URL_LENGTH * 6; i++)
        {
            GameEvents.Track(ev + "_start", ("url", url), ("times", i));
            using var load = AssetBundleManager.makeWebLoad(url, AssetBundleManager.GetTimeout(i));
            yield return Wait.For(load.Done);
            if (load.error == null)
            {
                GameEvents.Track(ev + "_finish", ("url", url), ("times", i));
                StartTrouble.Hide();
                take(load.text);
                yield break;
            }

            if (i > 0)
                StartTrouble.TellNoServer();

            Log.Error($"Download {url} failed! times-{i}: {load.error}");
            GameEvents.Track(ev + "_error", ("url", url), ("times", i), ("error", load.error));
            url = findNext(i) ?? url;
        }
    }

    /// <summary>The text of a <see cref="AssetBundleManager.UPDATE_CONFIG"/>, or null.</summary>
    public static string? ReadConfig(string path)
    {
        var name = AssetBundleManager.UPDATE_CONFIG;
        if (name == UsualConfig)
            return AssetBundleManager.ReadLocalFile(path);

        try
        {
            return FileEd.LoadBytes(path) is { } stored ? Encoding.Unicode.GetString(BundleCipher.Decrypt(stored, name)) : null;
        }
        catch (CryptographicException error)
        {
            Log.Error(error, path);
            return null;
        }
    }

    public IEnumerator<Wait> Run(string manifestName, BundlePlaces places, PackageCopy copy)
    {
        var startTime = Time.Now;
        AssetBundleManager.InitThreadCheckSumResDownloaded();
        LogHelpBase.bPrintT &= !AssetBundleManager.s_IsLocalRWing;

        // On large machines a quarter of the memory may well be in use without its being short.
        AssetBundleManager.MEM_UNLOAD_SIZE = Math.Clamp(Device.Memory / 4, 300, 1100);
        AssetBundleManager.ClearMGRCollection();
        Step("Initialize2", 1);

        if (string.IsNullOrEmpty(AssetBundleManager.serverUpdateJson))
            for (var configuration = FindServers(); configuration.MoveNext();)
                yield return configuration.Current;
        if (AssetBundleManager.serverUpdateJson is { Length: > 0 } told)
        {
            try
            {
                TakeServers(UpdateInfo.FromJson(told) ?? new UpdateInfo());
            }
            catch (Exception error) // whatever they say, what is here can start
            {
                Log.Error(error, "what the servers say");
            }
        }
        else if (!AssetBundleManager.s_IsLocalRWing)
        {
            LogHelpBase.Instance.Log("ABM:serverUpdateJson == null");
            yield break;
        }

        BundleCache.Folder = AssetBundleManager.PersistentCachingPath;
        BundleCache.LargestSize = LargestCache;
        AssetBundleManager.SetEncryptSets();
        copy.ReadDone();
        places.ReadForms();
        for (var lists = AssetBundleManager.PrepareHashCheck(AssetBundleManager.file_url); lists.MoveNext();)
            yield return lists.Current;
        _ = AssetBundleManager.CopyPackageAssetToNewCaching();
        if (AssetBundleManager.hashRemote == null && !AssetBundleManager.s_IsLocalRWing)
            yield break;

        AssetBundleManager.RegisterDownLoadFunc();
        for (var check = AssetBundleManager.PreABCheck(); check.MoveNext();)
            yield return check.Current;
        for (var manifest = LoadManifest(manifestName); manifest.MoveNext();)
            yield return manifest.Current;

        Step("ABM:AssetBundleManifest", 8);
        AssetBundleManager.ShowConfirm(AssetBundleManager.AssetBundleManifestObject == null);
        GameEvents.Track("abm_each_initialize", ("consume", Time.Now - startTime), ("log_step", steps));
        if (AssetBundleManager.AssetBundleManifestObject != null)
            AssetBundleManager.Begin(AssetBundleManager.SetNewCachingPath());
        LogHelpBase.Instance.PrintAll();
    }

    private static IEnumerator<Wait> LoadManifest(string name)
    {
        AssetBundleManager.isManifestDone = false;
        var deadline = Time.RealNow + ManifestTimeLimit;
        GameEvents.Track("manifest_load", ("log_begin", 1));
        AssetBundleManager.LoadAssetAsync(name, null, typeof(BundleManifest), Take, isLoadingAssetBundleManifest: true);
        yield return Wait.Until(() => AssetBundleManager.isManifestDone || Time.RealNow > deadline);
        if (AssetBundleManager.isManifestDone)
            yield break;

        Log.Info("TimeOut:" + name);
        AssetBundleManager.UnloadAssetBundle(name, false);

        static void Take(object? manifest)
        {
            AssetBundleManager.isManifestDone = true;
            AssetBundleManager.AssetBundleManifestObject = manifest as BundleManifest;
            GameEvents.Track("manifest_load", ("log_begin", 0));
        }
    }

    /// <summary>Whether a range of versions has that of this client. One that can't be understood has none.</summary>
    private static bool HasThisClient(string versions)
    {
        try
        {
            return AssetBundleManager.VersionIsInclude(App.Version, versions);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log.Warning($"The servers have a resource list for the versions \"{versions}\", which is no range.");
            return false;
        }
    }

    private void Step(string title, int mark)
    {
        LogHelpBase.Instance.Log(title);
        steps += $">>{mark}";
    }

    /// <summary>Asks the servers that the installed configuration names, one after another.</summary>
    private IEnumerator<Wait> FindServers()
    {
        var path = AssetBundleManager.LocalPathNoVer(AssetBundleManager.UPDATE_CONFIG, false);
        var text = ReadConfig(path);
        Step("ABM:ReadLocalFile_update_json", 2);
        if (string.IsNullOrEmpty(text) || UpdateInfo.FromJson(text) is not { } info)
            yield break;

        (AssetBundleManager.res_key, AssetBundleManager.ch_res_key, AssetBundleManager.file_url) = (info.Res_Key, info.Ch_Res_Key, info.FilesUrl);
        var urls = info.Update_Urls ?? [];
        var url = AssetBundleManager.DNS_IND < urls.Length ? urls[AssetBundleManager.DNS_IND] : info.UpdateUrl;
        if (AssetBundleManager.s_IsLocalRWing || string.IsNullOrEmpty(url))
            yield break;

        for (var download = Download("update_config", url, Next, static got => AssetBundleManager.serverUpdateJson = got); download.MoveNext();)
            yield return download.Current;

        string? Next(int attempt)
        {
            Step($"ABM:remote_update_jsonFail-{attempt}", 5);
            if (urls.Length == 0)
                return null;

            AssetBundleManager.DNS_IND = (AssetBundleManager.DNS_IND + 1) % urls.Length;
            return urls[AssetBundleManager.DNS_IND];
        }
    }

    private void TakeServers(UpdateInfo info)
    {
        if (info.FilesUrlMap?.FirstOrDefault(static entry => HasThisClient(entry.Key)).Value is { } own)
            info.FilesUrl = own;
        AssetBundleManager.file_url = AssetBundleManager.Is_RWing && info.RwFilesUrl != null ? info.RwFilesUrl : info.FilesUrl;
        AssetBundleManager.InitResUrls(info.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), info.Update_Urls);
        Step("ABM:remote_update_json", 6);
        Step("Initialize6", 7);
    }
}
