using System.Globalization;
using System.Text;
using System.Text.Json;
using AssetLoadSubPackageCfg;
using Engine;
using War.Script;

namespace War.Base;

// From the package's own information to that of the servers.
public sealed partial class AssetsUpdator
{
    private const float RetryPause = 2;
    private const float PlatformPause = 0.1f;
    private const int PlatformAttempts = 50;
    private const int RaceTimeLimit = 20;
    private const int LongestInformation = 1 << 20;

    private Dictionary<string, object?> assetsUpdateInfo = [];
    private Dictionary<string, object?> operationConfig = [];
    private long assetsVersion;
    private float startTime;
    private bool usedLocalUpdateJson;
    private RockHttp? race;

    private static bool ReadsScrambled => Config.IsTrue("p_encryptUpdateAndServerInfo");

    /// <summary>The whole update.</summary>
    private IEnumerator<Wait> InitStart()
    {
        Engine.Log.Info("AssetsUpdator Start");
        startTime = Time.RealNow;
        Now.Passes = 0;
        TellPlatformOfStart();
        StartRoutine(KeepLists());
        while (UpdateConfig == null)
        {
            yield return Wait.For(StartRoutine(Load()));
            Now.Passes++;
            if (UpdateConfig != null)
                break;

            yield return Wait.RealSeconds(RetryPause);
            AssetBundleManager.NEXT_DNS();
        }

        yield return Wait.For(StartRoutine(UpdateRes()));
        if (!IsReady) // it has failed in a way that nobody thought of
        {
            Track("update_failed");
            yield return Wait.For(StartRoutine(UseInstalled("update_failed")));
            yield return Wait.For(StartRoutine(OnUpdateCompleted()));
        }

        StopRoutines();
    }

    private static void TellPlatformOfStart()
    {
        var platform = TovanSDK.Instance;
        GameEvents.Track("asset_updator_start",
            ("system_memory_size", Device.Memory),
            ("last_role_id", (double)Preferences.GetFloat("last_role_id", -1)),
            ("last_svn_version", global::GameConfig.Instance().TryGetString("BRANCH_VERSION", null)));
        platform.StartEvent("updateBegin", "ver=" + GetTimeMark());
        platform.ChannelSDKReport("sdk_page_game_start", "");
        platform.SetSuperProperties(JsonSerializer.Serialize(new { system_memory_size = Device.Memory }));
    }

    internal static string GetTimeMark() => DateTime.Now.ToString("yyyy-MM-dd.HH-mm-ss-ff", CultureInfo.InvariantCulture);

    /// <summary>Saves the lists of what is kept when they have changed.</summary>
    private IEnumerator<Wait> KeepLists()
    {
        while (true)
        {
            AssetsSync.Instance.UpdateFileTxt(Lists.Persistent);
            BgDownloadFileMgr.CheckSaveCacheFileTxt(Lists.Caching);
            yield return Wait.Frame;
        }
    }

    /// <summary>One attempt to learn which version the servers have.</summary>
    private IEnumerator<Wait> Load()
    {
        assetsUpdateInfo = [];
        Take(ReadPackageFile(Now.PackageFile, "package.json", out _), "load_inclusion_package_json_done");
        CurrStatus = Status.LoadingLocalVersionInfo;
        var text = ReadPackageFile(AssetBundleManager.UPDATE_CONFIG, BundleStart.UsualConfig, out var error);
        Take(text, "load_inclusion_update_json_done");
        if (error == null && assetsUpdateInfo.NumberOf("version") == null)
            error = "There is no version in it.";
        if (error != null)
        {
            RaiseError(ErrCode.ELoadPackageAssetsVersion, error);
            yield break;
        }

        if (OtherServer != "")
        {
            var servers = OtherServer.Split(',').Select(static server => (object?)(server.TrimEnd('/') + "/$platform/" + BundleStart.UsualConfig)).ToList();
            (assetsUpdateInfo["update_url"], assetsUpdateInfo["update_urls"]) = (servers[0], servers);
        }

        Config.AddConfigs(assetsUpdateInfo);
        yield return Wait.For(StartRoutine(AskPlatform()));
        ApkUpdateConfig = assetsUpdateInfo;
        Config.AddConfigs(assetsUpdateInfo);
        if (global::GameConfig.Instance().TryGetBool("ENABLE_SUB_PACKAGE", false))
            SubPackageCfg.ReplaceGameconfig(assetsUpdateInfo);
        NotePackage();

        var saved = ReadLocalUpdateInfo(AssetBundleManagerFolder);
        assetsVersion = Math.Max(assetsUpdateInfo.NumberOf("version") ?? 0, saved.NumberOf("version") ?? 0);
        localUpJsonStr = AssetBundleManager.ToJson(saved ?? assetsUpdateInfo, JsonModule.Compact);

        var isAsked = FetchJson(GetUrlByPlatform(assetsUpdateInfo.TextOf("update_url"), 0), assetsUpdateInfo.TextsOf("update_urls"));
        var maySkip = GetConfigByDomainOrLocal("use_local_update_json_new") == "true" || !isAsked;
        var patience = GetTimeOutConfigByDomain(4, "updateSkipTimeout");
        Track("old_res_version__toggle", ("isOpenOldResVersion", OldResVersionManager.isOpenOldResVersion), ("isSaveHashRemoteVirtual", OldResVersionManager.isSaveHashRemoteVirtual), ("skipTimeout", patience));
        var timer = new FrameTimer(isAsked ? patience : 0);
        while (UpdateConfig == null)
        {
            if (timer.IsOver && maySkip)
                UseLocal(saved ?? assetsUpdateInfo);
            else
                yield return Wait.Frame;
        }

        SetGlobalLuaExceptionReport();
    }

    /// <param name="ev">What tells those who count that it could be read.</param>
    private void Take(string? text, string ev)
    {
        if (JsonTable.Parse(text) is not { } table)
            return;

        foreach (var (key, value) in table)
            assetsUpdateInfo[key] = value;
        Track(ev);
    }

    /// <summary>Servers can ask to be told of errors in scripts.</summary>
    private static void SetGlobalLuaExceptionReport()
    {
        var wish = UpdateConfig.TextOf("enable_global_lua_exception_report");
        var isWanted = LuaEnvironment.EnableGlobalLuaExceptionReport = bool.TryParse(wish, out var value) && value;
        Log($"[LAUNCH]AssetsUpdator.SetGlobalLuaExceptionReport() :  enable_global_lua_exception_report={wish} EnableGlobalLuaExceptionReport={isWanted}");
    }

    /// <summary>Waits for the platform's settings. What has none says so at once.</summary>
    private IEnumerator<Wait> AskPlatform()
    {
        var waitsForever = Config.IsTrue("p_getExtParamsLoop");
        var isDone = false;
        for (var attempt = 0; !isDone && (waitsForever || attempt < PlatformAttempts); attempt++)
        {
            TovanSDK.Instance.GetExtParams(text => isDone = TakePlatformSettings(text));
            if (!isDone)
                yield return Wait.RealSeconds(PlatformPause);
        }
    }

    /// <returns>Whether they are complete.</returns>
    private bool TakePlatformSettings(string text)
    {
        if (text == "not support")
        {
            ExtParams = [];
            return true;
        }

        if (text == "")
            return false;

        Guarded.Call(OnUpdateDriverNodeUrl, text);
        if (JsonTable.Parse(text) is not { } settings)
            return false;

        ExtParams ??= [];
        foreach (var key in settings.Keys)
            ExtParams[key] = settings.TextOf(key);
        Preferences.SetText("getExtParamsBySdk", text);
        ExtParams["jsonStr"] = text;
        if (settings.GetValueOrDefault("extConfig") is not List<object?> { Count: > 0 } entries)
            return false;

        foreach (var entry in entries.OfType<Dictionary<string, object?>>())
            TakePlatformSetting(entry.TextOf("Key"), entry.GetValueOrDefault("Value"));
        return true;
    }

    private void TakePlatformSetting(string key, object? value)
    {
        ExtParams![key] = value;
        if (key is not ("operationConfig" or "update") || (value as Dictionary<string, object?> ?? JsonTable.Parse(value?.ToString())) is not { } table)
            return;

        if (key == "operationConfig")
        {
            operationConfig = table;
            return;
        }

        var kept = assetsUpdateInfo.IsTrue("use_specific_updatejson")
            ? assetsUpdateInfo.TextOf("specific_updatejson").Split(',', StringSplitOptions.RemoveEmptyEntries)
            : [];
        foreach (var (name, setting) in table)
            if (!kept.Contains(name))
                assetsUpdateInfo[name] = setting;
    }

    /// <summary>Derives what others want to know of the package.</summary>
    private void NotePackage()
    {
        Config.SetConfig("p_copy_packageasset_out", GetConfigByDomainOrLocal("p_copy_packageasset_out") != "false" ? "True" : "False");
        var version = GetFileVer(assetsUpdateInfo.TextOf("files_url"));
        local_config["GetPackageAssetsPath_filesVer"] = version;
        local_config["wholepackage"] = assetsUpdateInfo.GetValueOrDefault("wholepackage") ?? "false";
        OldResVersionManager.SetWholepackage(assetsUpdateInfo.IsTrue("wholepackage"), version);
        OldResVersionManager.SetIsOpenOldResVersion(GetConfigByDomainOrLocal("is_open_old_res_version") == "true");
        OldResVersionManager.SetIsSaveHashRemoteVirtual(GetConfigByDomainOrLocal("is_save_hash_remote_virtual") == "true");
    }

    private void UseLocal(Dictionary<string, object?> information)
    {
        Engine.Log.Warning("download_updateJson_timeout");
        usedLocalUpdateJson = true;
        StopAsking();
        ParseUpdateJson(localUpJsonStr, JsonTable.Parse(localUpJsonStr) ?? information);
        TellOfServer("use local update.json", ("json", localUpJsonStr));
    }

    /// <summary>Asks all servers at once which version they have. The first answer that can be read counts.</summary>
    /// <returns>False if there is nobody to ask.</returns>
    public bool FetchJson(string? serverUrl, string[]? mirrors)
    {
        GameEvents.Track("update_config_start");
        string[] urls = [.. (mirrors is { Length: > 0 } ? mirrors : [serverUrl ?? ""]).Where(static url => url != "").Select(static url => GetUrlByPlatform(url, 0)).Distinct()];
        if (urls.Length == 0)
            return false;

        CurrStatus = Status.RequestingRemoteVersionInfo;
        TovanSDK.Instance.CheckNetworkStateByHost(urls[0]);
        if (ReadsScrambled)
            urls = Array.ConvertAll(urls, static url => url.Replace(".json", ".data"));
        Ask(urls, TakeServerInformation);
        return true;
    }

    /// <summary>Asks all addresses for a file until one has given what can be used, or nobody waits any more.</summary>
    /// <param name="take">Tells whether an answer is good.</param>
    private void Ask(string[] urls, Func<CCallbackResponse, bool> take)
    {
        const string file = "file";
        var asked = race = new RockHttp { timeout = RaceTimeLimit };
        asked.callback = _ => asked.finish = take(asked.Cache[file]!);
        asked.SetUrls(file, Array.FindAll(urls, static url => Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")); // no files of this machine
        asked.Start();
    }

    private void StopAsking()
    {
        if (race != null)
            race.finish = true;
    }

    private bool TakeServerInformation(CCallbackResponse answer)
    {
        if (UpdateConfig != null)
            return true; // too late

        var text = ReadsScrambled ? Unscramble(answer.data) : answer.text;
        if (text.Length > LongestInformation || JsonTable.Parse(text) is not { Count: > 0 } information)
        {
            Engine.Log.Warning($"update.json Read failed! error: [{answer.url}]");
            return false;
        }

        PackageNews.RemoveForeign(information, answer.url);
        remoteUpJsonStr = text;
        InitAfterGetConfig(information, answer.url, text);
        return true;
    }

    internal static string Unscramble(byte[] bytes) => Encoding.UTF8.GetString(Common.AlgorithmUtils.XorEncrypt(bytes, Convert.ToByte(Common.BuildSettings.Get("ServerTextKey"), 16)));

    public void InitAfterGetConfig(Dictionary<string, object?> information, string url, string text)
    {
        ParseUpdateJson(text, information);
        TellOfServer(url);
        if (information.TextOf("up_error_log") is { Length: > 0 } log)
            Engine.Log.Info(log + "==up_error_log");
    }

    private static void TellOfServer(string url, params ReadOnlySpan<(string Key, object? Value)> more) =>
        Track("update_config_finish", [("url", url), ("res_key", ApkUpdateConfig.TextOf("res_key")), ("last_role_id", Preferences.GetFloat("last_role_id", -1)), .. more]);

    /// <summary>Takes what the servers say, or what stands in for it. The list's newer form has another name.</summary>
    public void ParseUpdateJson(string text, Dictionary<string, object?>? information)
    {
        if (information == null)
            return;

        var isZipped = information.IsTrue("use_file2_zip");
        foreach (var key in new[] { "files_url", "review_files_url" })
            if (information.TextOf(key) is { Length: > 0 } url)
                information[key] = url.Replace("files.txt", isZipped ? "files2.bytes" : "files2.txt");
        if (information.TextOf("rf_url") is { Length: > 0 } other)
            information["files_url"] = isZipped ? other.Replace(".txt", ".bytes") : other;

        local_config["remote_filesVer"] = GetFileVer(information.TextOf("files_url"));
        local_config["use_inner_files"] = information.GetValueOrDefault("use_inner_files") ?? "false";
        AssetBundleManager.serverUpdateJson = string.IsNullOrEmpty(text) ? AssetBundleManager.ToJson(information, JsonModule.Compact) : text;
        UpdateConfig = information;
    }
}
