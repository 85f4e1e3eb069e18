using System.Globalization;
using System.Text.Json.Nodes;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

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

/// <summary>Brings the game's files up to date, then has the game load.</summary>
public sealed class DownloadView : Component
{
    private const double PackedPart = 0.8; // of a file's size is what travels

    private readonly ResDownloader down = new();
    private IDownloadListener listener = null!;
    private bool isFetching;
    private bool isWithinGame;

    /// <summary>Whether the game's server is asked first where everything is.</summary>
    public bool EnableGM { get; set; }

    public void SetDownloadListener(IDownloadListener listener) => this.listener = listener;

    /// <summary>Before the game begins.</summary>
    public void StartGame()
    {
        isWithinGame = false;
        listener.ShowUpdateView();
        if (EnableGM)
            AskServer();
        else
            CheckUpdate();
    }

    /// <summary>For a part that is needed only now.</summary>
    public void DownloadByStep()
    {
        isWithinGame = true;
        ResourceLoad.UnloadAllResource();
        listener.ShowUpdateView();
        CheckUpdate();
    }

    protected override void OnCreate() => down.SetCheckHandler(Decide);

    protected override void OnUpdate()
    {
        if (!isFetching)
            return;

        listener.UpdateProgress(down.GetProgress(), "");
        if (!down.IsDownloadComplete())
            return;

        isFetching = false;
        EndFetching();
    }

    protected override void OnDestroy() => down.Clear();

    private static string Text(string key, params object[] values) => string.Format(CultureInfo.InvariantCulture, Localization.GetByKey(key), values);

    private void AskServer()
    {
        listener.UpdateProgress(0, Text("request_account_server"));
        var data = new HttpData(UrlManager.Instance.GetGameUrl() + "/api/update") { method = EHttpMethod.Post, isEncrypt = false };
        data.AddPostData("gamekey", UrlManager.Instance.GetGameKey());
        new HTTPRequest(data, Hear).Start();
    }

    private void Hear(HTTPResponse response)
    {
        if (this == null)
            return;

        if (response.error != "")
        {
            Tell(Text("connect_update_server_fail", response.error), AskServer);
            return;
        }

        var answer = TryParse(response.responseStr);
        if (answer?["code"]?.ToString() == "200" && answer["data"] is JsonObject data)
        {
            UrlManager.Instance.ParseServerJson(data);
            CheckUpdate();
        }
        else
        {
            Tell(Text("server_error", answer?["code"]?.ToString() ?? ""), AskServer);
        }
    }

    private static JsonNode? TryParse(string text)
    {
        try
        {
            return JsonNode.Parse(text);
        }
        catch (System.Text.Json.JsonException)
        {
            return null;
        }
    }

    private void CheckUpdate()
    {
        isFetching = false;
        listener.UpdateProgress(0, Text("check_update"));
        down.Clear();
        down.CheckUpdateMode();
    }

    private void Decide(ResDownloader.UpdateMode mode, string? error)
    {
        if (!string.IsNullOrEmpty(error))
            Tell(Text("connect_update_server_fail", error), CheckUpdate);
        else if (mode == ResDownloader.UpdateMode.UpdateRes)
            listener.ShowConfirmView(Text("update_content", down.GetUpdateNotice(), (down.GetTotalUpdateSize() * PackedPart / (1 << 20)).ToString("0.00", CultureInfo.InvariantCulture)), Fetch);
        else if (mode == ResDownloader.UpdateMode.UpdateApp)
            listener.ShowConfirmView(Text("download_app_tips"), static () => Desktop.Open(UrlManager.Instance.GetForceUpdateUrl()));
        else
            StartRoutine(Launch());
    }

    private void Fetch()
    {
        isFetching = true;
        down.StartUpdateRes();
    }

    private void EndFetching()
    {
        down.WriteToLocal();
        ResourceLoad.UnloadAllResource();
        listener.ShowUpdateView();
        if (down.IsDownloadError())
            listener.ShowTipView(Text("download_file_error"), Text("retry"), string.Join('\n', down.GetDownloadError().Concat(down.GetSaveError())), CheckUpdate);
        else
            StartRoutine(Launch());
    }

    private void Tell(string tip, Action again) => listener.ShowTipView(tip, Text("retry"), null, again);

    private IEnumerator<Wait> Launch()
    {
        listener.UpdateProgress(0, Text("enter_game"));
        yield return Wait.EndOfFrame;
        if (isWithinGame)
        {
            listener.ShowTipView(Text("download_success_tips"), Text("sure"), null, static () => { });
            yield break;
        }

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
}
