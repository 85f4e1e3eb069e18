using System.Globalization;
using System.Text.Json;
using Engine;
using War.Base;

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

    /// <summary>A picture that only some channels have.</summary>
    public RawImage? rawImage;

    /// <summary>For who doesn't want to wait: it comes when an update takes long, and when one has failed.</summary>
    public Button? btnPlay;

    /// <summary>What that means for the update.</summary>
    public I18NText? playHint;

    private const int Percentage = 100;
    private const float Kilobyte = 1024;
    private const int GameScene = 1;
    private const float SpeedTime = 0.5f; // a number that changes faster can't be read
    private const float PatientTime = 3;

    private static readonly string[] picturedChannels = ["2118002", "2118003"];

    private string newestVersion = "1.0.1";
    private bool needRebootApp;
    private bool hasFailed; // and the player doesn't know yet
    private bool isOver;
    private bool hasBegun;
    private float lastTime;
    private int lastBytes;
    private float speed; // in bytes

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
            btnPlay.Clicked.Add(Play);
        }

        if (rawImage != null && picturedChannels.Contains(AssetsUpdator.ChannelStr))
            rawImage.Enabled = true;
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

    private IEnumerator<Wait> OfferToPlay(Button button)
    {
        yield return Wait.RealSeconds(PatientTime);
        while (!isOver)
        {
            button.Object.Active = Scene.Get<AssetsUpdator>().CanSkip;
            yield return Wait.Frame;
        }
    }

    private void Play()
    {
        if (isOver)
            OpenGame();
        else
            Scene.Get<AssetsUpdator>().Skip();
    }

    private void NoteRestart(bool isNeeded) => needRebootApp = isNeeded;

    private void NoteVersion(string version) => newestVersion = version;

    private void OnUpdateProgress(int current, int total)
    {
        progressBar.Value = total > 0 ? current / (float)total : 1;
        if (!hasBegun)
            lastBytes = current; // an earlier start has fetched them
        var text = TextOf("download_patch", newestVersion, progressBar.Value * 100);
        if (total != Percentage)
        {
            if (Time.RealNow - lastTime > (speed > 0 ? SpeedTime : 0)) // a short update ends before that
                MeasureSpeed(current);
            text += "\n" + TextOf("download_size", SizeOf(current), SizeOf(total), SizeOf(speed));
        }

        info.Content = text + (needRebootApp ? "\n" + TextOf("will_reboot") : "");
        if (!hasBegun)
            Tell("updateBegin", "", "update_begin", static platform => platform.TrackUpdateBegin());
        hasBegun = true;
        if (current == total)
            Tell("updateEnd", "update = 100%", "update_end", static platform => platform.TrackUpdateEnd());
    }

    private void MeasureSpeed(int current)
    {
        speed = Math.Max(current - lastBytes, 0) / (Time.RealNow - lastTime);
        (lastTime, lastBytes) = (Time.RealNow, current);
    }

    private static string SizeOf(float bytes) =>
        string.Format(CultureInfo.InvariantCulture, bytes < Kilobyte * Kilobyte ? "{0:F0} KB" : "{1:F1} MB", bytes / Kilobyte, bytes / Kilobyte / Kilobyte);

    private void OnDownloadApkProgress(int current, int total)
    {
        progressBar.Value = total > 0 ? current / (float)total : 1;
        info.Content = TextOf("download_apk", newestVersion, progressBar.Value * 100);
    }

    private void OnUpdatorStatusChanged(Status status)
    {
        hasFailed = false; // it tries again
        if (status == Status.RequestingPatchInfo)
            progressBar.Value = 0;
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

    /// <summary>The game follows at once, unless there is something that the player must know first.</summary>
    private void OnUpdateComplete()
    {
        isOver = true;
        if (!hasFailed || btnPlay == null)
        {
            OpenGame();
            return;
        }

        info.Content = TextOf("update_failed");
        if (playHint != null)
            playHint.i18nKey = "play_installed";
        btnPlay.Object.Active = true;
    }

    private void OpenGame()
    {
        if (btnPlay != null)
            btnPlay.Object.Active = false;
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
                hasFailed = true;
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
        skip.Object.Active = AssetsUpdator.MaySkipPackage;
        btnDownload.Object.Active = AssetsUpdator.PackageAddress != "";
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

    private void downloadNewVersion() => StartRoutine(GetNewVersion());

    /// <summary>Fetches the newest version if the developers have signed it; else shows where it is to be had.</summary>
    private IEnumerator<Wait> GetNewVersion()
    {
        forceUpdateAppStore.Active = false;
        var updater = Scene.Get<AssetsUpdator>();
        yield return Wait.For(updater.StartRoutine(updater.UpdateApk(AssetsUpdator.UpdateConfig, AssetsUpdator.PackageFolder)));
        if (updater.HasPackage)
            yield break;

        if (hasFailed)
            forceUpdateAppStore.Get<I18NText>(In.Children).i18nKey = "package_failed";
        else
            Desktop.Open(AssetsUpdator.PackageAddress);
        hasFailed = false;
        forceUpdateAppStore.Active = true;
    }

    private void ShowTips(string text)
    {
        if (tips == null)
            return;

        tips.Content = text;
        tips.Object.Active = text != "";
        if (TipsProgressBg == null)
            return;

        TipsProgressBg.Object.Active = text != "";
        progressBg.Object.Active = text == "";
    }

    private static void Tell(string action, string rest, string ev, Action<TovanSDK_Android> count)
    {
        var platform = TovanSDK.Instance;
        platform.StartEvent(action, action == "updateError" ? rest : $"ver={AssetsUpdator.GetTimeMark()}{rest}");
        platform.TrackEvent(ev, JsonSerializer.Serialize(new
        {
            pid = int.TryParse(AssetsUpdator.ChannelStr, out var channel) ? channel : 0,
            uuid = platform.GetUUID(),
            imei_idfa = platform.GetImeiMD5(),
            radid = platform.GetRadid(),
            rsid = platform.GetRsid(),
        }));
        if (IsDomestic)
            count(platform);
    }
}
