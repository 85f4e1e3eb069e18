using Engine;

namespace ShapePuncher;

public enum BattleState
{
    Wait,
    Game,
    Pause,
    GameOver,
}

/// <summary>Begins the fight, and tells the host how it ended. The first end counts.</summary>
public sealed class BattleMgr : Listener
{
    private const float Joy = 2; // seconds until a win is told

    public static BattleMgr Instance => Scene.Get<BattleMgr>();

    public BattleState state { get; private set; }

    public void StartBattle()
    {
        state = BattleState.Game;
        Send.SendMsg(SendType.GameBattleStart);
    }

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers => [(SendType.GameWin, OnWin), (SendType.GameLoss, OnLoss)];

    private void OnWin(object[] objs)
    {
        if (state == BattleState.GameOver)
            return;

        state = BattleState.GameOver;
        ShapePuncherEnter.Instance.isGameOver = true;
        PlayerMgr.Instance.ItemView.Cheer();
        Tweens.CallLater(Joy, ShapePuncherEnter.Instance.Success).For(this);
    }

    private void OnLoss(object[] objs)
    {
        if (state == BattleState.GameOver)
            return;

        state = BattleState.GameOver;
        Tweens.CallLater(0, ShapePuncherEnter.Instance.Fail).For(this);
    }
}
