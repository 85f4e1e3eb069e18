using System.Globalization;
using System.Text.Json.Nodes;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;

/// <summary>What the player sees of an update.</summary>
public interface IDownloadListener
{
    void ShowUpdateView();

    /// <param name="text">Empty to keep the last one.</param>
    void UpdateProgress(int percent, string text);

    /// <summary>Tells something, with a button.</summary>
    void ShowTipView(string tip, string button, string? error, Action pressed);

    void ShowConfirmView(string notice, Action confirmed);

    /// <summary>How many steps the game's own loading has.</summary>
    int GetLoadCount();

    /// <param name="step">From 1.</param>
    /// <returns>Whether the step is done; else it is called again in the next frame.</returns>
    bool DoLoad(int step);

    void OnLoadDone();
}

/// <summary>
/// Brings the game's files up to date, then has the game load. It begins with what is installed if a server is silent, slow or
/// wrong, or if the player doesn't want to wait.
/// </summary>
public sealed class DownloadView : Component
{
    private const double PackedPart = 0.8; // of a file's size is what travels
    private const float LongestCheck = 10;
    private const float TimeToRetry = 5;
    private const int LongestNotice = 500; // nobody reads more

    private readonly ResDownloader down = new();
    private IDownloadListener listener = null!;
    private bool isVersionUpdate; // files are on their way
    private bool isWithinGame;
    private bool isLaunched;
    private float? patience; // seconds until the game begins with what is installed

    /// <summary>Whether the game's server is asked first where everything is.</summary>
    public static bool EnableGM
    {
        get => Statics<State>.Now.AsksServer;
        set => Statics<State>.Now.AsksServer = value;
    }

    public void SetDownloadListener(IDownloadListener listener) => this.listener = listener;

    /// <summary>Before the game begins.</summary>
    public void StartGame()
    {
        (isWithinGame, patience) = (false, LongestCheck);
        listener.ShowUpdateView();
        if (EnableGM)
            AskServer();
        else
            CheckExtract();
    }

    /// <summary>For a part that is needed only now.</summary>
    public void DownloadByStep()
    {
        isWithinGame = true;
        ResourceLoad.UnloadAllResource();
        listener.ShowUpdateView();
        CheckUpdate();
    }

    /// <summary>Begins with what is installed. Files that are on their way come meanwhile, for the next start.</summary>
    public void PlayInstalled()
    {
        if (isLaunched || isWithinGame)
            return;

        if (!isVersionUpdate)
            down.Clear();
        BeginLaunch();
    }

    protected override void OnCreate() => down.SetCheckHandler(Decide);

    protected override void OnUpdate()
    {
        if (patience is { } left)
        {
            patience = left - Time.RealStep;
            if (patience <= 0)
                PlayInstalled();
        }

        if (!isVersionUpdate)
            return;

        if (!isLaunched)
            listener.UpdateProgress(down.GetProgress(), "");
        if (!down.IsDownloadComplete())
            return;

        isVersionUpdate = false;
        EndDownload();
    }

    protected override void OnDestroy() => down.Clear();

    private static string Text(string key, params object[] values) => Localization.GetByKey(key, values);

    private void AskServer()
    {
        listener.UpdateProgress(0, Text("request_account_server"));
        var data = HttpData.To(UrlManager.Instance.GetGameUrl(), "/api/update");
        (data.method, data.isEncrypt) = (EHttpMethod.Post, false);
        data.AddPostData("gamekey", UrlManager.Instance.GetGameKey());
        new HTTPRequest(data, Hear).Start();
    }

    private void Hear(HTTPResponse response)
    {
        if (this == null || isLaunched)
            return;

        if (response.error != "")
        {
            Tell(Text("connect_update_server_fail", response.error), AskServer);
            return;
        }

        var (code, data) = Read(response.responseStr);
        if (code == "200" && data != null)
        {
            UrlManager.Instance.ParseServerJson(data);
            CheckExtract();
        }
        else
        {
            Tell(Text("server_error", code), AskServer);
        }
    }

    private static (string Code, JsonObject? Data) Read(string text)
    {
        try
        {
            var answer = JsonNode.Parse(text) as JsonObject;
            var data = answer?["data"] as JsonObject;
            return ($"{answer?["code"]}", data?.Count > 0 ? data : null);
        }
        catch (Exception error) when (error is System.Text.Json.JsonException or ArgumentException) // the latter if a name comes twice
        {
            return ("", null);
        }
    }

    /// <summary>Makes room once for what updates bring to this version.</summary>
    private void CheckExtract()
    {
        listener.UpdateProgress(0, Text("extract_res"));
        if (ResourceLoad.GetLocalAppInfo().isReleaseOk)
            CheckUpdate();
        else
            StartRoutine(Extract());
    }

    private IEnumerator<Wait> Extract()
    {
        FileUtils.Instance.ClearFolder(Path.Combine(ResourceLoad.GetUpdateResPath(), "db"));
        yield return Wait.EndOfFrame;
        if (isLaunched)
            yield break;

        var info = ResourceLoad.GetLocalAppInfo();
        info.isReleaseOk = true;
        if (ResourceLoad.SaveLocalAppInfo(info))
            CheckUpdate();
        else
            Tell(Text("extract_error", PathConst.APP_INFO_FILE_NAME), CheckExtract);
    }

    private void CheckUpdate()
    {
        isVersionUpdate = false;
        listener.UpdateProgress(0, Text("check_update"));
        down.Clear();
        down.CheckUpdateMode();
    }

    private void Decide(ResDownloader.UpdateMode mode, string? error)
    {
        if (!string.IsNullOrEmpty(error))
        {
            AnalysisCenter.Instance.OnStep("AnalysisTypeGameResCompareError", "AnalysisParamResCompareError", error);
            Tell(Text("connect_update_server_fail", error), CheckUpdate);
        }
        else if (mode == ResDownloader.UpdateMode.UpdateRes && down.GetTotalUpdateSize() == 0)
        {
            Download(); // only the list is new
        }
        else if (mode == ResDownloader.UpdateMode.UpdateRes)
        {
            var size = Math.Max(0.01, down.GetTotalUpdateSize() * PackedPart / (1 << 20));
            var notice = down.GetUpdateNotice();
            if (notice is { Length: > LongestNotice })
                notice = notice[..LongestNotice] + "...";
            Ask(Text("update_content", notice, size.ToString("0.00", CultureInfo.InvariantCulture)), Download);
        }
        else if (mode == ResDownloader.UpdateMode.UpdateApp)
        {
            Ask(Text("download_app_tips"), static () => Desktop.Open(UrlManager.Instance.GetForceUpdateUrl()));
        }
        else
        {
            AnalysisCenter.Instance.OnStep("AnalysisTypeGameResCompareSuccess");
            BeginLaunch();
        }
    }

    private void Ask(string notice, Action confirmed)
    {
        patience = null;
        if (UrlManager.Instance.GetIsShowUpdateView())
            listener.ShowConfirmView(notice, confirmed);
        else
            confirmed();
    }

    private void Download()
    {
        isVersionUpdate = true;
        down.StartUpdateRes();
    }

    private void EndDownload()
    {
        down.WriteToLocal();
        if (isLaunched)
            return;

        ResourceLoad.UnloadAllResource();
        listener.ShowUpdateView();
        if (down.IsDownloadError())
        {
            AnalysisCenter.Instance.OnStep("AnalysisTypeGameResDownloadError", "AnalysisParamResDownloadError", "download_file_error");
            Tell(Text("download_file_error"), CheckUpdate, string.Join('\n', down.GetDownloadError().Concat(down.GetSaveError())));
            return;
        }

        AnalysisCenter.Instance.OnStep("AnalysisTypeGameResDownloadSuccess");
        Log.Info("download success ");
        BeginLaunch();
    }

    private void Tell(string tip, Action again, string? error = null)
    {
        patience = TimeToRetry;
        listener.ShowTipView(tip, Text("retry"), error, () =>
        {
            patience = LongestCheck;
            again();
        });
    }

    private void BeginLaunch()
    {
        (patience, isLaunched) = (null, !isWithinGame);
        StartRoutine(Launch());
    }

    private IEnumerator<Wait> Launch()
    {
        listener.UpdateProgress(isWithinGame ? 100 : 0, Text("enter_game"));
        yield return Wait.EndOfFrame;
        if (isWithinGame)
        {
            listener.ShowTipView(Text("download_success_tips"), Text("sure"), null, static () => { });
            yield break;
        }

        LuaManager.Instance.InitStart();
        var count = listener.GetLoadCount();
        for (var step = 1; step <= count;)
        {
            if (listener.DoLoad(step))
                step++;
            listener.UpdateProgress(Math.Min(step, count) * 99 / count, "");
            yield return Wait.EndOfFrame;
        }

        listener.UpdateProgress(100, "");
        listener.OnLoadDone();
    }

    [OutlivesGame]
    private sealed class State
    {
        public bool AsksServer;
    }
}

/// <summary>Brings the files of a further part of the game as soon as it is there.</summary>
public sealed class DownloadByStepManager : Component
{
    public IDownloadListener Listener = null!;

    protected override void OnStart()
    {
        var view = Add<DownloadView>();
        view.SetDownloadListener(Listener);
        view.DownloadByStep();
    }
}
