using Engine;

namespace BoxRunner;

/// <summary>What of the game is offered. Without board and red packets there is nothing to do between runs, so each begins at once.</summary>
public sealed class App : Component
{
    public bool isShowRedPacket = true;
    public bool isShowMerge = true;

    public static App Instance => Scene.Get<App>();

    public static bool IsShowRedPacket() => Instance.isShowRedPacket;

    /// <summary>Whether there is nothing to do between runs.</summary>
    public bool StartsAtOnce => !isShowMerge && !isShowRedPacket;

    /// <summary>Back to the host.</summary>
    public void OnClose() => BoxRunnerEnter.Instance.Close();

    protected override void OnQuit() => AppData.Instance.SaveData();
}
