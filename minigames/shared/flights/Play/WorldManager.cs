using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace Flights;

/// <summary>Leads through an attempt: a way is drawn, somebody flies along it, and then it is won or lost.</summary>
public sealed class WorldManager : OneInLevel<WorldManager>
{
    private const float ResetTime = 0.5f;
    private const float ResultPause = 2; // so that the end is seen

    private DrawController mDrawCtrl = null!;
    private PlayerController mPlayerCtrl = null!;
    private LevelBehaviour mLevelBehaviour = null!;
    private MiniGameEntry entry = null!;

    [NotStored]
    public EGameState CurGameState;

    /// <summary>The game's folder in "casualgame".</summary>
    internal string Folder { get; private set; } = "";

    internal bool IsWon { get; private set; }

    public void InitBattle(MiniGameEntry entry, string folder)
    {
        (this.entry, Folder) = (entry, folder);
        mLevelBehaviour = Get<LevelBehaviour>(In.Children);
        mPlayerCtrl.InitStartPos(mLevelBehaviour.RoleType, mLevelBehaviour.StartPos, mLevelBehaviour.FaceType);
        StartBattleMode();
    }

    public void StartBattleMode()
    {
        CurGameState = EGameState.Drawing;
        mDrawCtrl.SetDrawInfo(mLevelBehaviour.StartPos, OnDrawComplete);
        Tell(static listener => listener.OnStartDraw());
    }

    public void OnDrawComplete(Vector3[] posArr, int posNum)
    {
        CurGameState = EGameState.Running;
        Tell(static listener => listener.OnStartRun());
        mPlayerCtrl.StartMove(posArr, posNum);
    }

    /// <summary>Begins anew, with an empty sky.</summary>
    public void ResetBattle()
    {
        if (CurGameState is EGameState.Ready or EGameState.Reset)
            return;

        CurGameState = EGameState.Reset;
        StopRoutines();
        Tell(static listener => listener.OnResetBattle(ResetTime));
        StartRoutine(After(ResetTime, StartBattleMode));
    }

    /// <summary>The player gives up.</summary>
    public new void OnQuit() => entry.Fail();

    public void OnFail()
    {
        if (End(isWin: false))
            StartRoutine(After(ResultPause, entry.Fail));
    }

    public void OnSuccess()
    {
        if (!End(isWin: true))
            return;

        InGameUI.Instance.PlayVictoryEffect();
        SoundManager.Instance.PlayVictory();
        StartRoutine(After(ResultPause, entry.Success));
    }

    /// <summary>The level is decided, perhaps in the middle of an attempt.</summary>
    internal void Stop()
    {
        CurGameState = EGameState.Over;
        StopRoutines();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        (mDrawCtrl, mPlayerCtrl) = (Get<DrawController>(In.Children), Get<PlayerController>(In.Children));
    }

    protected override void OnUpdate()
    {
        if (CurGameState == EGameState.Running)
            mDrawCtrl.ShowFlown(mPlayerCtrl.Flown);
    }

    private static IEnumerator<Wait> After(float seconds, Action callback)
    {
        yield return Wait.Seconds(seconds);
        callback();
    }

    private bool End(bool isWin)
    {
        if (CurGameState != EGameState.Running)
            return false;

        (CurGameState, IsWon) = (EGameState.Over, isWin);
        Tell(isWin ? static listener => listener.OnBattleResult(true) : static listener => listener.OnBattleResult(false));
        return true;
    }

    private void Tell(Action<IBattleStateListener> news)
    {
        foreach (var listener in FindAll<IBattleStateListener>(In.AllChildren))
            news(listener);
    }
}
