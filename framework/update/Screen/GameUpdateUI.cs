using System.Globalization;
using System.Text.Json;
using Engine;
using War.Base;
using War.Common;

namespace War.GameUp;

using ErrCode = AssetsUpdator.ErrCode;
using Status = AssetsUpdator.Status;

/// <summary>Shows what the updater does, and opens the game when it is done.</summary>
public sealed class GameUpdateUI : Component
{
    public Slider progressBar = null!;
    public UiRect progressBg = null!;
    public UiRect? TipsProgressBg;
    public UiRect startUpCanvas = null!;
    public Text info = null!;
    public Text? tips;
    public SceneObject reinstallMsgBox = null!;
    public SceneObject forceUpdateAppStore = null!;
    public Button btnDownload = null!;

    /// <summary>For who doesn't want to wait: it comes when an update takes long.</summary>
    public Button? btnPlay;

    private const int Percentage = 100;
    private const int GameScene = 1;
    private const float SpeedTime = 0.5f; // a number that changes faster can't be read
    private const float PatientTime = 3;

    private string newestVersion = "1.0.1";
    private bool needRebootApp;
    private bool hasBegun;
    private float lastTime;
    private int lastBytes;
    private float speed; // in KB

    private static bool IsDomestic => global::GameConfig.Instance().TryGetBool("TovanSDK_DOMESTIC", false);

    protected override void OnCreate()
    {
        Log.Warning($"cost time,app start:{Time.RealNow}");
        AssetsUpdator.OnCompleted += OnUpdateComplete;
        AssetsUpdator.OnError += OnUpdateError;
        AssetsUpdator.OnProgress += OnUpdateProgress;
        AssetsUpdator.OnDownload += OnDownloadApkProgress;
        AssetsUpdator.OnStatusChanged += OnUpdatorStatusChanged;
        AssetsUpdator.IsUpdateDll += NoteRestart;
        AssetsUpdator.StartDownloadApk += NoteVersion;
        btnDownload.Clicked.Add(downloadNewVersion);
        reinstallMsgBox.Active = forceUpdateAppStore.Active = false;
        if (btnPlay != null)
        {
            btnPlay.Object.Active = false;
            btnPlay.Clicked.Add(static () => Scene.Get<AssetsUpdator>().Skip());
        }

        ShowTips("");
    }

    protected override void OnStart()
    {
        InitProgressUI();
        if (btnPlay != null)
            StartRoutine(OfferToPlay(btnPlay));
    }

    protected override void OnDestroy()
    {
        AssetsUpdator.OnCompleted -= OnUpdateComplete;
        AssetsUpdator.OnError -= OnUpdateError;
        AssetsUpdator.OnProgress -= OnUpdateProgress;
        AssetsUpdator.OnDownload -= OnDownloadApkProgress;
        AssetsUpdator.OnStatusChanged -= OnUpdatorStatusChanged;
        AssetsUpdator.IsUpdateDll -= NoteRestart;
        AssetsUpdator.StartDownloadApk -= NoteVersion;
    }

    private static string TextOf(string key, params object?[] values)
    {
        var text = I18NManager.GetText(key);
        return values.Length > 0 ? string.Format(CultureInfo.InvariantCulture, text, values) : text;
    }

    /// <summary>The panel and its bar take most of the canvas's width.</summary>
    private void InitProgressUI()
    {
        var width = startUpCanvas.Rect.Width;
        progressBg.Size = progressBg.Size with { X = width * 0.9777778f };
        var bar = (UiRect)progressBar.Transform;
        bar.Size = bar.Size with { X = width * 0.9513889f };
        if (TipsProgressBg != null)
            TipsProgressBg.Size = progressBg.Size;
    }

    private static IEnumerator<Wait> OfferToPlay(Button button)
    {
        yield return Wait.RealSeconds(PatientTime);
        while (true)
        {
            button.Object.Active = Scene.Get<AssetsUpdator>().CanSkip;
            yield return Wait.Frame;
        }
    }

    private void NoteRestart(bool isNeeded) => needRebootApp = isNeeded;

    private void NoteVersion(string version) => newestVersion = version;

    private void OnUpdateProgress(int current, int total)
    {
        progressBar.Value = total > 0 ? current / (float)total : 1;
        var version = newestVersion;
        if (total != Percentage)
        {
            if (Time.RealNow - lastTime > SpeedTime)
                MeasureSpeed(current);
            version += string.Create(CultureInfo.InvariantCulture, $"({total / 1048576:F2}M {speed:F1}KB/s)");
        }

        info.Content = TextOf("download_patch", version, progressBar.Value * 100) + (needRebootApp ? "\n" + TextOf("will_reboot") : "");
        if (!hasBegun)
            Tell("updateBegin", "", "update_begin", static platform => platform.TrackUpdateBegin());
        hasBegun = true;
        if (current == total)
            Tell("updateEnd", "update = 100%", "update_end", static platform => platform.TrackUpdateEnd());
    }

    private void MeasureSpeed(int current)
    {
        speed = Math.Max(current - lastBytes, 0) / (Time.RealNow - lastTime) / 1024;
        (lastTime, lastBytes) = (Time.RealNow, current);
    }

    private void OnDownloadApkProgress(int current, int total)
    {
        progressBar.Value = total > 0 ? current / (float)total : 1;
        info.Content = TextOf("download_apk", newestVersion, progressBar.Value * 100);
    }

    private void OnUpdatorStatusChanged(Status status)
    {
        var restart = needRebootApp ? TextOf("will_reboot") : "";
        info.Content = status switch
        {
            Status.LoadingLocalVersionInfo => TextOf("load_local_version"),
            Status.RequestingRemoteVersionInfo => TextOf("req_remote_ver"),
            Status.UpdateServerInfo => TextOf("update_server_info"),
            Status.RequestingPatchInfo => TextOf("req_patch_info") + restart,
            Status.WaitingForExtraction => TextOf("wait_extraction") + restart,
            _ => info.Content,
        };
    }

    private void OnUpdateComplete()
    {
        ShowTips(AssetsUpdator.Is_RWing ? "" : TextOf("load_configuration"));
        StartTrouble.OpenScene(Scene.Files[GameScene]);
    }

    private void OnUpdateError(ErrCode code, string message)
    {
        switch (code)
        {
            case ErrCode.EShowAppStoreUI:
                AskForNewVersion();
                Log.Warning($"The force version has expired : {code} - {message}");
                break;
            case ErrCode.EReinstall:
                reinstallMsgBox.Active = true;
                Log.Warning($"The version has expired : {code} - {message}");
                break;
            default:
                info.Content = TextOf("update_error", code);
                Log.Error($"OnUpdateError {code} - {message}");
                TovanSDK.Instance.ChannelAttributionReport("update_error", JsonSerializer.Serialize(new Dictionary<string, string> { [$"{code}"[1..]] = info.Content }));
                break;
        }

        Tell("updateError", "error=" + code, "update_error", platform => platform.TrackUpdateError($"OnUpdateError {code} - {message}"));
    }

    private void AskForNewVersion()
    {
        var skip = forceUpdateAppStore.Get<Button>(In.Children);
        var oldest = AssetsUpdator.UpdateConfig.TextOf("skip_install_version");
        skip.Object.Active = AssetsUpdator.IsHigher(App.Version, oldest);
        btnDownload.Object.Active = FindAddress() != "";
        if (!skip.Object.Active && !btnDownload.Object.Active)
        {
            reinstallMsgBox.Active = true; // nothing to choose from
            return;
        }

        forceUpdateAppStore.Active = true;
        skip.Clicked.Add(() =>
        {
            forceUpdateAppStore.Active = false;
            Scene.Get<AssetsUpdator>().SkipUpdateJumpAppStore();
        });
    }

    /// <summary>Shows where the newest version is to be had.</summary>
    private void downloadNewVersion() => Desktop.Open(FindAddress());

    private static string FindAddress()
    {
        var build = global::GameConfig.Instance();
        var (abroad, atHome) = (AssetsUpdator.UpdateConfig.TextOf("downdload_url"), AssetsUpdator.UpdateConfig.TextOf("downdload_url_china"));
        var address = build.TryGetString("VERSION_TYPE", "0") == "0" && atHome != "" ? atHome : abroad;
        return address != "" ? address.Replace("$CHANNEL_ID", build.TryGetString("CHANNEL_ID", "0")) : BuildSettings.Get("StorePage");
    }

    private void ShowTips(string text)
    {
        if (tips == null)
            return;

        tips.Object.Active = text != "";
        tips.Content = text;
    }

    private static void Tell(string action, string rest, string ev, Action<TovanSDK_Android> count)
    {
        var platform = TovanSDK.Instance;
        platform.StartEvent(action, action == "updateError" ? rest : $"ver={AssetsUpdator.GetTimeMark()}{rest}");
        platform.TrackEvent(ev, JsonSerializer.Serialize(new
        {
            pid = int.TryParse(global::GameConfig.Instance().TryGetString("CHANNEL_ID", "0"), out var channel) ? channel : 0,
            uuid = platform.GetUUID(),
            imei_idfa = platform.GetImeiMD5(),
            radid = platform.GetRadid(),
            rsid = platform.GetRsid(),
        }));
        if (IsDomestic)
            count(platform);
    }
}
