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
    private const float CheckTimeLimit = 3;
    private const long LargestCache = 600L << 20;

    private readonly BundleSettings settings = BundleSettings.Now;
    private readonly BundleServers servers = BundleServers.Now;

    /// <summary>The marks of the steps that were reached, as in ">>1>>2", for those who count where it ends.</summary>
    private string steps = "";

    /// <summary>Downloads a text, with many attempts.</summary>
    /// <param name="ev">What the events are called that tell of it.</param>
    /// <param name="findNext">Gives the address to try after one that failed; null for the same.</param>
    public static IEnumerator<Wait> Download(string ev, string url, Func<int, string?> findNext, Action<string> take)
    {
        for (var i = 0; i < BundleServers.Now.Count * 6; i++)
        {
            GameEvents.Track(ev + "_start", ("url", url), ("times", i));
            using var load = AssetBundleManager.makeWebLoad(url, BundleServers.Now.TimeLimitOf(i));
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
        var name = BundleSettings.Now.UpdateFile;
        if (name == UsualConfig)
            return BundleFiles.ReadText(path);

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

    /// <summary>Looks at what the last run has downloaded, beside the frame.</summary>
    public static void CheckLastDownloads() => BgDownloadFileMgr.PreABCheckSum(Preferences.GetText("threadCheckSumRes"));

    /// <summary>Waits for that, but for a moment at most.</summary>
    public static IEnumerator<Wait> AwaitLastCheck()
    {
        var deadline = Time.RealNow + CheckTimeLimit;
        yield return Wait.Until(() => BgDownloadFileMgr.preABChecked || Time.RealNow >= deadline);
    }

    /// <summary>Looks at all downloads that the list has forgotten, beside the frame.</summary>
    public static IEnumerator<Wait> CheckForgotten()
    {
        if (ResourceLists.Now.Remote == null)
            yield break;

        Log.Info("SetNewCachingPath");
        yield return Wait.Frame;
        BgDownloadFileMgr.CheckSum();
        Log.Info("SetNewCachingPath finish");
    }

    public IEnumerator<Wait> Run(string manifestName)
    {
        var startTime = Time.Now;
        CheckLastDownloads();
        LogHelpBase.bPrintT &= !settings.IsWithoutServers;

        // On large machines a quarter of the memory may well be in use without its being short.
        ReleasedBundles.Now.LeastMemory = Math.Clamp(Device.Memory / 4, 300, 1100);
        AssetBundleManager.ClearMGRCollection();
        Step("Initialize2", 1);

        if (string.IsNullOrEmpty(settings.ServerUpdate))
            for (var configuration = FindServers(); configuration.MoveNext();)
                yield return configuration.Current;
        if (settings.ServerUpdate is { Length: > 0 } told)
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
        else if (!settings.IsWithoutServers)
        {
            LogHelpBase.Instance.Log("ABM:serverUpdateJson == null");
            yield break;
        }

        BundleCache.Folder = AssetBundleManager.PersistentCachingPath;
        BundleCache.LargestSize = LargestCache;
        PackageCopy.Now.ReadDone();
        BundlePlaces.Now.ReadForms();
        for (var lists = ListReader.ReadAll(servers.ListUrl); lists.MoveNext();)
            yield return lists.Current;
        _ = PackageCopy.Now.CopyAll();
        if (ResourceLists.Now.Remote == null && !settings.IsWithoutServers)
            yield break;

        BundleDownloads.Now.Listen();
        for (var check = AwaitLastCheck(); check.MoveNext();)
            yield return check.Current;
        for (var manifest = LoadManifest(manifestName); manifest.MoveNext();)
            yield return manifest.Current;

        Step("ABM:AssetBundleManifest", 8);
        AssetBundleManager.ShowConfirm(settings.Manifest == null);
        GameEvents.Track("abm_each_initialize", ("consume", Time.Now - startTime), ("log_step", steps));
        if (settings.Manifest != null)
            AssetBundleManager.Begin(CheckForgotten());
        LogHelpBase.Instance.PrintAll();
    }

    private IEnumerator<Wait> LoadManifest(string name)
    {
        settings.IsManifestDone = false;
        var deadline = Time.RealNow + ManifestTimeLimit;
        GameEvents.Track("manifest_load", ("log_begin", 1));
        BundleRequests.Now.Ask(name, new LoadConfig(Take, LoadConfig.SINGLE), isManifest: true);
        yield return Wait.Until(() => settings.IsManifestDone || Time.RealNow > deadline);
        if (settings.IsManifestDone)
            yield break;

        StartTrouble.TellSlow();
        yield return Wait.Until(() => settings.IsManifestDone || LoadedBundles.Now.StateOf(name)?.IsFromServer != false); // only servers can be exchanged
        if (settings.IsManifestDone)
            yield break;

        Log.Info("TimeOut:" + name);
        BundleRequests.Now.Release(name);

        void Take(object? manifest)
        {
            settings.IsManifestDone = true;
            settings.Manifest = manifest as BundleManifest;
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
        var path = AssetBundleManager.LocalPathNoVer(settings.UpdateFile, false);
        var text = ReadConfig(path);
        Step("ABM:ReadLocalFile_update_json", 2);
        if (string.IsNullOrEmpty(text) || UpdateInfo.FromJson(text) is not { } info)
            yield break;

        (servers.ListKey, servers.ChannelListKey, servers.ListUrl) = (info.Res_Key, info.Ch_Res_Key, info.FilesUrl);
        var urls = info.Update_Urls ?? [];
        var url = servers.Index < urls.Length ? urls[servers.Index] : info.UpdateUrl;
        if (settings.IsWithoutServers || string.IsNullOrEmpty(url))
            yield break;

        for (var download = Download("update_config", url, Next, got => settings.ServerUpdate = got); download.MoveNext();)
            yield return download.Current;

        string? Next(int attempt)
        {
            Step($"ABM:remote_update_jsonFail-{attempt}", 5);
            if (urls.Length == 0)
                return null;

            servers.Index = (servers.Index + 1) % urls.Length;
            return urls[servers.Index];
        }
    }

    private void TakeServers(UpdateInfo info)
    {
        if (info.FilesUrlMap?.FirstOrDefault(static entry => HasThisClient(entry.Key)).Value is { } own)
            info.FilesUrl = own;
        servers.ListUrl = settings.IsDevelopment && info.RwFilesUrl != null ? info.RwFilesUrl : info.FilesUrl;
        servers.Take(info.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), info.Update_Urls);
        Step("ABM:remote_update_json", 6);
        Step("Initialize6", 7);
    }
}
