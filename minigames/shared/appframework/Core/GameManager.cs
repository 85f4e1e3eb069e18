using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore;

/// <summary>Starts the framework, and tells its parts what happens to the application.</summary>
public sealed class GameManager : BaseManager<GameManager>
{
    private bool isRunning;

    public string GameName { get; private set; } = "INIT";

    public int GameFrameRate { get; private set; } = 60;

    public int designWidth { get; private set; } = 1080;

    public int designHeight { get; private set; } = 1920;

    /// <summary>
    /// The client decides about frames, the screen and certificates; here the game only says what it is made for. Where the
    /// framework runs already, as in an app that opens the game, it goes on.
    /// </summary>
    /// <param name="initCall">Called when the framework's servers are known, and before its services begin.</param>
    public static void Init(string gameName, int frameRate, int designWidth, int designHeight, Action? initCall = null)
    {
        var manager = Instance;
        (manager.GameName, manager.GameFrameRate, manager.designWidth, manager.designHeight) = (gameName, frameRate, designWidth, designHeight);
        if (manager.isRunning)
            return;

        manager.isRunning = true;
        Log.Info($"{gameName}Framework version is {FrameworkConst.FrameworkVersion}");
        ResourceLoad.InitResourceLoad();
        UrlManager.Instance.OnInitUrl();
        initCall?.Invoke();
        AccountCenter.Instance.OnEnter();
        ADCenter.Instance.OnEnter();
        AnalysisCenter.Instance.OnEnter();
        PushCenter.Instance.OnEnter();
        ShareCenter.Instance.OnEnter();
    }

    protected override void OnLateUpdate() => DataPool.CheckSerialize();

    protected override void OnPause(bool paused)
    {
        if (paused)
            SQLite.PauseAll();
        else
            SQLite.ResumAll();
        AccountCenter.Instance.OnApplicationPause(paused);
        ADCenter.Instance.OnApplicationPause(paused);
        AnalysisCenter.Instance.OnApplicationPause(paused);
        PushCenter.Instance.OnApplicationPause(paused);
        ShareCenter.Instance.OnApplicationPause(paused);
        EventManager.Broadcast(EventConst.APPLICATION_PAUSE, paused);
    }

    protected override void OnFocus(bool focused)
    {
        AccountCenter.Instance.OnApplicationFocus(focused);
        ADCenter.Instance.OnApplicationFocus(focused);
        AnalysisCenter.Instance.OnApplicationFocus(focused);
        PushCenter.Instance.OnApplicationFocus(focused);
        ShareCenter.Instance.OnApplicationFocus(focused);
    }

    protected override void OnQuit()
    {
        AccountCenter.Instance.OnApplicationQuit();
        ADCenter.Instance.OnApplicationQuit();
        AnalysisCenter.Instance.OnApplicationQuit();
        PushCenter.Instance.OnApplicationQuit();
        ShareCenter.Instance.OnApplicationQuit();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        DataPool.CheckSerialize();
        SQLite.CloseAll();
    }
}
