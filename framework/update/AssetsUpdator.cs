using System.Globalization;
using com.device.logcat;
using Engine;
using War.Common;

namespace War.Base;

using Utility = War.Script.Utility;

/// <summary>
/// Brings the resources up to date before the game begins: it learns from the servers which version there is, reads the resource
/// lists, fetches what the game begins with, and says that the game may start. What it is doing, others learn by the static
/// callbacks. It runs once, however often its scene is opened.
/// </summary>
public sealed partial class AssetsUpdator : Component
{
    /// <summary>What is being done.</summary>
    public enum Status
    {
        None = 0,
        LoadingLocalVersionInfo = 1,
        RequestingRemoteVersionInfo = 2,
        RequestingPatchInfo = 3,
        DownloadingPatch = 4,
        WaitingForExtraction = 5,
        UpdateServerInfo = 6,
    }

    /// <summary>What has gone wrong.</summary>
    public enum ErrCode
    {
        ELoadPackageAssetsVersion = 0,
        ERequestRemoteAssetVersion = 1,
        ERequestPatchList = 2,
        EDownloadPatch = 3,
        EReinstall = 4,
        EUpdateServerInfo = 5,
        EShowAppStoreUI = 6,
    }

    /// <param name="total">100 if the other is a percentage, else both are bytes.</param>
    public delegate void UpdateProgress(int current, int total);

    public delegate void ErrorCallback(ErrCode code, string message);

    public delegate void UpdateCompleteCallback();

    public delegate void StatusChangedCallback(Status curr);

    public static UpdateProgress? OnProgress { get => Now.Progress; set => Now.Progress = value; }

    /// <summary>The same for a new package.</summary>
    public static UpdateProgress? OnDownload { get => Now.PackageProgress; set => Now.PackageProgress = value; }

    public static ErrorCallback? OnError { get => Now.Error; set => Now.Error = value; }

    public static UpdateCompleteCallback? OnCompleted { get => Now.Completed; set => Now.Completed = value; }

    public static StatusChangedCallback? OnStatusChanged { get => Now.StatusChanged; set => Now.StatusChanged = value; }

    /// <summary>Told whether the game has to be started anew after the update.</summary>
    public static Action<bool>? IsUpdateDll { get => Now.NeedsRestart; set => Now.NeedsRestart = value; }

    /// <summary>Told the version that is being fetched.</summary>
    public static Action<string>? StartDownloadApk { get => Now.VersionBegins; set => Now.VersionBegins = value; }

    /// <summary>Called when <see cref="Is_RWing"/> is known.</summary>
    public static Action? onSetRwFinish { get => Now.ReviewKnown; set => Now.ReviewKnown = value; }

    /// <inheritdoc cref="onSetRwFinish"/>
    public static Action? onSetRwFinishCsharp { get => Now.ReviewKnownToScreen; set => Now.ReviewKnownToScreen = value; }

    /// <summary>Gets the platform's settings as they came.</summary>
    public static Action<string>? OnUpdateDriverNodeUrl { get => Now.NodeFound; set => Now.NodeFound = value; }

    public static Action? OnInitDynamicUrl { get => Now.DynamicUrlBegins; set => Now.DynamicUrlBegins = value; }

    public static Status CurrStatus
    {
        get => Now.Status;
        set
        {
            Now.Status = value;
            OnStatusChanged?.Invoke(value);
        }
    }

    /// <summary>Whether the update is over.</summary>
    public static bool IsReady => Now.IsReady;

    /// <summary>What the servers say of themselves; null until they have answered.</summary>
    public static Dictionary<string, object?>? UpdateConfig { get => Now.Server; set => Now.Server = value; }

    /// <summary>What the package says of itself.</summary>
    public static Dictionary<string, object?>? ApkUpdateConfig { get => Now.Package; set => Now.Package = value; }

    public static Dictionary<string, string>? UrlConfig { get => Now.Addresses; set => Now.Addresses = value; }

    /// <summary>The platform's settings.</summary>
    public static Dictionary<string, object?>? ExtParams { get => Now.Platform; set => Now.Platform = value; }

    public static Dictionary<string, object?> local_config { get => Now.Derived; set => Now.Derived = value; }

    public static string localUpJsonStr { get => Now.LocalText; set => Now.LocalText = value; }

    public static string remoteUpJsonStr { get => Now.ServerText; set => Now.ServerText = value; }

    /// <summary>This version is only being reviewed: it runs from its package.</summary>
    public static bool Is_RWing { get => AssetBundleManager.Is_RWing; set => AssetBundleManager.Is_RWing = value; }

    public static bool isSetRw { get => Now.IsReviewKnown; set => Now.IsReviewKnown = value; }

    public static bool isAgreePri { get => Now.HasAgreed; set => Now.HasAgreed = value; }

    /// <summary>Whether all steps of an update are counted, and not only the first ones.</summary>
    public static bool isOpenReportEvent { get => Now.Reports; set => Now.Reports = value; }

    /// <summary>The channel's file in the package.</summary>
    public const string DIFF_CHANNEL_CONFIG_JSON = "diff_channel_config.json";

    /// <summary>What the package's files are called, as they are stored.</summary>
    public static string PACKAGE_JSON { get => Now.PackageFile; set => Now.PackageFile = value; }

    /// <inheritdoc cref="PACKAGE_JSON"/>
    public static string files_key { get => Now.ListFile; set => Now.ListFile = value; }

    /// <summary>Where the client is sold, as a number.</summary>
    public static string ChannelStr => global::GameConfig.Instance().TryGetString("CHANNEL_ID", "0") ?? "0";

    /// <summary>Whether the scripts see to new packages themselves.</summary>
    public static bool enableLuaApk => global::GameConfig.Instance().TryGetBool("ENABLE_LUA_APK", false);

    /// <summary>What the country service has answered.</summary>
    public static string ISOReqStr { get => Now.Country; set => Now.Country = value; }

    /// <summary>Resource servers that take the place of those that the package names, with "," between them; "" for none.</summary>
    public static string OtherServer { get => Now.OtherServer; set => Now.OtherServer = value; }

    private static State Now => Statics<State>.Now;

    public static void RegisterDriverNodeUpdateCb(Action<string> callback) => OnUpdateDriverNodeUrl += callback;

    public static void RegisterInitDynamicUrlCb(Action callback) => OnInitDynamicUrl += callback;

    public static bool IsWebIos() => false;

    public static bool IsHostApp() => false;

    public static int URL_LENGTH { get => AssetBundleManager.URL_LENGTH; set => AssetBundleManager.URL_LENGTH = value; }

    public static int GetTimeout(int i) => AssetBundleManager.GetTimeout(i);

    public static void TrackEvent(string ev, Dictionary<string, object?> properties, JsonModule module = JsonModule.Indented, bool isReported = true)
    {
        if (isReported)
            AssetBundleManager.TrackEvent(ev, properties, module);
    }

    public static void StartEvent(string action, string message) => TovanSDK.Instance.StartEvent(action, message);

    public static void Log(string text)
    {
        if (!Is_RWing)
            LogHelpBase.LogMessage(text);
    }

    public static void LogWarning(object? value) => LogHelpBase.LogMessage(value);

    public static void LogFormat(string format, params object?[] values) => LogHelpBase.LogMessage(string.Format(CultureInfo.InvariantCulture, format, values));

    public static void LogWarningFormat(string format, params object?[] values) => LogFormat(format, values);

    public static void LogErrorFormat(string format, params object?[] values) => LogError(string.Format(CultureInfo.InvariantCulture, format, values));

    public static void LogError(object? value) => LogHelpBase.LogError(value);

    public void RaiseError(ErrCode code, string message) => OnError?.Invoke(code, message);

    protected override void OnCreate()
    {
        HearEvents();
        GameEvents.Track("assetsUpdator_Awake");
        if (!global::GameConfig.Instance().TryGetBool("TovanSDK_DOMESTIC", false))
            StartRoutine(ReqISOCode());
        FindStoredNames();
        if (global::GameConfig.Instance().TryGetBool("ENABLE_STORE_CHANNEL", false))
            AssetLoadCfg.LoadChannelCfg.LoadConfig(null);
        Track("assetsUpdator_CheckAgreePri_start", ("step", "1"));
        Track("assetsUpdator_CheckAgreePri_start", ("step", "3"));
        Begin();
    }

    protected override void OnDestroy() => Now.IsReady = false;

    /// <summary>The platform counts what happens from now on, also in the game that follows.</summary>
    private static void HearEvents()
    {
        AssetBundleManager.trackEvent -= TrackEventHandler;
        AssetBundleManager.trackEvent += TrackEventHandler;
        AssetLoader.trackEvent -= TrackEventHandler;
        AssetLoader.trackEvent += TrackEventHandler;
    }

    private static void Track(string ev, params ReadOnlySpan<(string Key, object? Value)> properties)
    {
        if (isOpenReportEvent)
            GameEvents.Track(ev, properties);
    }

    private static void TrackEventHandler(string ev, string properties) => TovanSDK.Instance.TrackEvent(ev, properties);

    private static void Begin()
    {
        Track("assetsUpdator_init_start");
        var build = global::GameConfig.Instance();
        LogDebug.Instance.SetEnableLog(true, limitCount: 3000);
        if (build.TryGetBool("ENABLE_LOGCAT_CATCH", false) && LogcatManager.Instance.isEnable())
            TakeDeviceLog();
        AssetBundleManager.s_IsEnableHttpsocket2Reweb = build.TryGetBool("ENABLE_HTTPSOCKET_2_REWEB", false);
        Now.IsReady = false;
    }

    /// <summary>The device's own log has ours too, so it takes its place.</summary>
    private static void TakeDeviceLog()
    {
        var device = LogcatManager.Instance;
        Engine.Log.Written -= LogDebug.Instance.HandleLog;
        device.lineReceivedThreaded = static line => LogDebug.Instance.HandleLog(line, "", LogKind.Log);
        device.Start();
        device.AddPattern(Environment.ProcessId.ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnStart()
    {
        Track("start_load_PackageAssets_Bg");
        StartRoutine(ShowOwnPicture());
        if (Now.HasBegun)
            return;

        Now.HasBegun = true;
        Track("Engine_Profiler_Attach_Begin");
        Utility.OnBeginSample += static _ => { };
        Utility.OnEndSample += static () => { };
        Track("Engine_Profiler_Attach_End");
        StartRoutine(InitStart());
    }

    /// <summary>A package may have a picture of its own for the start.</summary>
    private static IEnumerator<Wait> ShowOwnPicture()
    {
        var holder = Scene.Find("StartupCanvas/Bg/Model/UILoginBg/imgLoginBg");
        var image = holder != null ? holder.Find<RawImage>() : null;
        var file = Folders.Package + "/updatehero1.png";
        if (image == null || !File.Exists(file))
            yield break;

        using var request = WebRequest.Get(file);
        yield return Wait.For(request.Send());
        if (image == null)
            yield break;

        image.Picture = request.GetPicture();
        image.Enabled = true;
    }

    internal sealed class State
    {
        public UpdateProgress? Progress;
        public UpdateProgress? PackageProgress;
        public ErrorCallback? Error;
        public UpdateCompleteCallback? Completed;
        public StatusChangedCallback? StatusChanged;
        public Action<bool>? NeedsRestart;
        public Action<string>? VersionBegins;
        public Action? ReviewKnown;
        public Action? ReviewKnownToScreen;
        public Action<string>? NodeFound;
        public Action? DynamicUrlBegins;
        public Status Status;
        public bool IsReady;
        public bool HasBegun;
        public int Passes; // in which the servers were asked for their version
        public bool IsReviewKnown;
        public bool HasAgreed;
        public bool Reports = true;
        public Dictionary<string, object?>? Server;
        public Dictionary<string, object?>? Package;
        public Dictionary<string, string>? Addresses;
        public Dictionary<string, object?>? Platform;
        public Dictionary<string, object?> Derived = [];
        public string LocalText = "";
        public string ServerText = "";
        public string Country = "";
        public string OtherServer = BuildSettings.Get("ResourceServer");
        public string PackageFile = "package.json";
        public string ListFile = "files.txt";
    }
}
