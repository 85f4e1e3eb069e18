using System.Security.Cryptography;
using System.Text;
using AssetLoadCfg;
using Engine;
using War.Common;

namespace War.Base;

// The start: where the servers are, what they offer, and what is here already.
public sealed partial class AssetBundleManager
{
    /// <summary>The file that tells where the servers are. Any other name marks it as encrypted.</summary>
    public static string UPDATE_CONFIG = UsualConfig;

    public static readonly string UpdateConfigEncryptKey = BundleCipher.Key;

    /// <summary>What the servers say of themselves, once it is known.</summary>
    public static string? serverUpdateJson;

    public static EncryptResourceWorker? m_EncryptResourceWorker;
    public static int m_workparam;
    public static int m_abBaseOffset;
    public static int m_abNameMod;

    /// <summary>The marks of the steps that the start has come to, as in ">>1>>2", for those who count where it ends.</summary>
    private static string logStep = "";

    private const string UsualConfig = "update.json";
    private const float ManifestTimeLimit = 10;
    private const float PreCheckTimeLimit = 3;
    private const long LargestCache = 600L << 20;

    /// <summary>Whether the package's bundles begin somewhere inside their files.</summary>
    internal static bool HasOffsets => m_abBaseOffset > 0 && m_abNameMod > 0;

    /// <summary>Reads the configuration, the lists and the manifest. If something is missing, there is no manifest in the end.</summary>
    public static IEnumerator<Wait> Initialize(string manifestAssetBundleName)
    {
        var startTime = Time.Now;
        if (instance == null)
            Scene.Keep(Scene.Create("AssetBundleManager").Add<AssetBundleManager>().Object);
        InitThreadCheckSumResDownloaded();
        LogHelpBase.bPrintT &= !s_IsLocalRWing;

        // On large machines a quarter of the memory may well be in use without its being short.
        MEM_UNLOAD_SIZE = Math.Clamp(Device.Memory / 4, 300, 1100);
        ClearMGRCollection();
        logStep = "";
        Step("Initialize2", 1);

        if (string.IsNullOrEmpty(serverUpdateJson))
            for (var configuration = FindServers(); configuration.MoveNext();)
                yield return configuration.Current;
        if (!string.IsNullOrEmpty(serverUpdateJson))
        {
            TakeServers(UpdateInfo.FromJson(serverUpdateJson) ?? new UpdateInfo());
        }
        else if (!s_IsLocalRWing)
        {
            LogHelpBase.Instance.Log("ABM:serverUpdateJson == null");
            yield break;
        }

        BundleCache.Folder = PersistentCachingPath;
        BundleCache.LargestSize = LargestCache;
        PrepareReading();
        for (var lists = PrepareHashCheck(file_url); lists.MoveNext();)
            yield return lists.Current;
        _ = CopyPackageAssetToNewCaching();
        if (hashRemote == null && !s_IsLocalRWing)
            yield break;

        RegisterDownLoadFunc();
        for (var check = PreABCheck(); check.MoveNext();)
            yield return check.Current;
        for (var manifest = LoadManifest(manifestAssetBundleName); manifest.MoveNext();)
            yield return manifest.Current;

        Step("ABM:AssetBundleManifest", 8);
        ShowConfirm(AssetBundleManifestObject == null);
        Track("abm_each_initialize", ("consume", Time.Now - startTime), ("log_step", logStep));
        if (AssetBundleManifestObject != null)
            BgDownloadFileMgr.CheckSum();
        LogHelpBase.Instance.PrintAll();
    }

    /// <summary>Waits, for a moment at most, until the last downloads have been looked at.</summary>
    public static IEnumerator<Wait> PreABCheck()
    {
        var deadline = Time.RealNow + PreCheckTimeLimit;
        yield return Wait.Until(() => BgDownloadFileMgr.preABChecked || Time.RealNow >= deadline);
    }

    public static void InitThreadCheckSumResDownloaded() => BgDownloadFileMgr.PreABCheckSum(Preferences.GetText("threadCheckSumRes"));

    private static void Step(string title, int mark)
    {
        LogHelpBase.Instance.Log(title);
        logStep += $">>{mark}";
    }

    /// <summary>Asks the servers that the installed configuration names, one after another.</summary>
    private static IEnumerator<Wait> FindServers()
    {
        var path = LocalPathNoVer(UPDATE_CONFIG, false);
        var text = ReadConfig(path);
        Step("ABM:ReadLocalFile_update_json", 2);
        if (string.IsNullOrEmpty(text) || UpdateInfo.FromJson(text) is not { } info)
            yield break;

        (res_key, ch_res_key, file_url) = (info.Res_Key, info.Ch_Res_Key, info.FilesUrl);
        var urls = info.Update_Urls ?? [];
        var url = DNS_IND < urls.Length ? urls[DNS_IND] : info.UpdateUrl;
        if (s_IsLocalRWing || string.IsNullOrEmpty(url))
            yield break;

        for (var download = Download("update_config", url, Next, static got => serverUpdateJson = got); download.MoveNext();)
            yield return download.Current;

        string? Next(int attempt)
        {
            Step($"ABM:remote_update_jsonFail-{attempt}", 5);
            if (urls.Length > 0)
                DNS_IND = (DNS_IND + 1) % urls.Length;
            return urls.Length > 0 ? urls[DNS_IND] : null;
        }
    }

    /// <summary>Downloads a text, with many attempts.</summary>
    /// <param name="ev">What the events are called that tell of it.</param>
    /// <param name="findNext">Gives the address to try after one that failed; null for the same.</param>
    private static IEnumerator<Wait> Download(string ev, string url, Func<int, string?> findNext, Action<string> take)
    {
        for (var i = 0; i < URL_LENGTH * 6; i++)
        {
            Track(ev + "_start", ("url", url), ("times", i));
            using var load = makeWebLoad(url, GetTimeout(i));
            yield return Wait.For(load.Done);
            if (load.error == null)
            {
                Track(ev + "_finish", ("url", url), ("times", i));
                take(load.text);
                yield break;
            }

            Log.Error($"Download {url} failed! times-{i}: {load.error}");
            Track(ev + "_error", ("url", url), ("times", i), ("error", load.error));
            url = findNext(i) ?? url;
        }
    }

    private static void TakeServers(UpdateInfo info)
    {
        if (info.FilesUrlMap?.FirstOrDefault(static entry => VersionIsInclude(App.Version, entry.Key)).Value is { } own)
            info.FilesUrl = own;
        file_url = Is_RWing && info.RwFilesUrl != null ? info.RwFilesUrl : info.FilesUrl;
        InitResUrls(info.ResourceUrl?.Replace("$platform", BaseLoader.GetBundlePlatformFolder()), info.Update_Urls);
        Step("ABM:remote_update_json", 6);
        Step("Initialize6", 7);
    }

    private static void PrepareReading()
    {
        p_copy_packageasset_out = Preferences.GetInt(CopiedName);
        m_workparam = LoadChannelCfg.TryGetResKeyInt("worker");
        m_abBaseOffset = LoadChannelCfg.TryGetResKeyInt("abBaseOffset");
        m_abNameMod = LoadChannelCfg.TryGetResKeyInt("abNameMod");
        Log.Info($"worker:{m_workparam}, baseoffset:{m_abBaseOffset}, namemod:{m_abNameMod}");
        m_EncryptResourceWorker?.Close();
        m_EncryptResourceWorker = new EncryptResourceWorker(m_workparam) { ins = ABPathKey.Instance };
    }

    private static IEnumerator<Wait> LoadManifest(string name)
    {
        var isDone = false;
        var deadline = Time.RealNow + ManifestTimeLimit;
        Track("manifest_load", ("log_begin", 1));
        LoadAssetAsync(name, null, typeof(BundleManifest), Take, isLoadingAssetBundleManifest: true);
        yield return Wait.Until(() => isDone || Time.RealNow > deadline);
        if (isDone)
            yield break;

        Log.Info("TimeOut:" + name);
        UnloadAssetBundle(name, false);

        void Take(object? manifest)
        {
            isDone = true;
            AssetBundleManifestObject = manifest as BundleManifest;
            Track("manifest_load", ("log_begin", 0));
        }
    }

    /// <summary>The text of a <see cref="UPDATE_CONFIG"/>, or null.</summary>
    internal static string? ReadConfig(string path)
    {
        if (UPDATE_CONFIG == UsualConfig)
            return ReadLocalFile(path);

        try
        {
            return FileEd.LoadBytes(path) is { } stored ? Encoding.Unicode.GetString(BundleCipher.Decrypt(stored, UPDATE_CONFIG)) : null;
        }
        catch (CryptographicException error)
        {
            Log.Error(error, path);
            return null;
        }
    }
}
