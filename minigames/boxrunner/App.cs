using Engine;

namespace BoxRunner;

/// <summary>What of the game is offered, and the way back to the host.</summary>
public sealed class App : Component
{
    public bool isShowRedPacket = true;
    public bool isShowMerge = true;

    /// <summary>Whether adverts double gifts. There is no service yet that plays them, so each counts as watched.</summary>
    public bool isShowAdverts;

    /// <summary>Whether a level begins with its first run. The main screen is found on the way home then.</summary>
    public bool startsAtOnce;

    public static App Instance => Scene.Get<App>();

    /// <summary>What the host does when the player leaves.</summary>
    public Action? closeCb { get; set; }

    public static bool IsShowRedPacket() => Instance.isShowRedPacket;

    public void OnClose() => closeCb?.Invoke();

    protected override void OnFocus(bool focused)
    {
        if (!focused)
            AppData.Instance.SaveData();
    }

    protected override void OnQuit() => AppData.Instance.SaveData();
}
