using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>The flow of a level. Its end is reported after a while, in which a loss can be taken back.</summary>
public sealed class ProgressMgr : ProgressMgr<BraskGame>
{
    public float winDelay = 1.5f;
    public float failDelay = 2.5f;

    private Routine? endCore;

    private static BraskLevelMgr Levels => BraskGame.GetMgr<BraskLevelMgr>()!;

    private static UIMgr Screens => BraskGame.GetMgr<UIMgr>()!;

    private bool IsReplayed
    {
        get
        {
            var start = Game.Find<BraskGameEntryGenFromTemplate>();
            return isTesting && (start == null || !start.fromLua);
        }
    }

    public override void FireWinRun()
    {
        Log.Info("FireWinRun");
        Vibrate(HapticType.Success);
        Sounds.Play("Win sound 23");
        EndRun(1, "tWinRun", IsReplayed);
    }

    public override void FireFailRun()
    {
        Log.Info("FireFailRun");
        Levels.curWorm.isDead = true;
        base.FireFailRun();
        Screens.Highlight(Screens.back);
    }

    /// <summary>Loses a level that is won, but not reported yet.</summary>
    public void FireForceFailRun()
    {
        Log.Info("FireForceFailRun");
        Fire(isTesting ? "tEndRun" : "tForceFail");
        Vibrate(HapticType.Failure);
    }

    /// <summary>Keeps the end of a run from being reported.</summary>
    public void KillEndCo()
    {
        if (endCore == null)
            return;

        Log.Info("kill end core");
        endCore.Stop();
        endCore = null;
    }

    protected override void Configure(NFsm<string, string> flow)
    {
        base.Configure(flow);
        flow.Configure("transition").Permit("tBack", "running");
        flow.Configure("fail").Permit("tBack", "running");
        flow.Configure("win").Permit("tForceFail", "fail");
    }

    protected override IEnumerator<Wait> Prepare()
    {
        var level = Game.levelIndex;
        Levels.LoadLevel(level);
        if (Levels.curLevelTemplate == null)
        {
            NFail();
            yield break;
        }

        yield return Wait.For(StartRoutine(Levels.GenLevel(level)));
        Tell("GenLevel");
        Screens.NotHighlight(default, false);

        yield return Wait.For(StartRoutine(Levels.curLevel!.InitLevel()));
        Tell("InitLevel");
        Screens.ShowLevel(level);
        Screens.StopCo();
        Screens.SetAllNormal();
        yield return Wait.For(StartRoutine(Screens.OnGameLoaded()));

        Screens.keyListPointer = -1;
        Screens.NextKey();
        Tell("OnGameLoaded");
        Game.onLuaStatePlaying?.Invoke();
        yield return Wait.Frame;
        EndPreparation();
    }

    protected override void OnStep() => KillEndCo();

    protected override void OnWin() => EndLater(Win());

    protected override void OnFail() => EndLater(Lose());

    protected override void Return(string trigger)
    {
        if (trigger == "tEndRun")
            EndLater(TestAgain());
        else
            StartRoutine(PlayAgain());
    }

    private void EndLater(IEnumerator<Wait> end)
    {
        BraskGame.GetMgr<CameraMgr>()!.target = null;
        endCore = StartRoutine(end);
    }

    private IEnumerator<Wait> Win()
    {
        yield return Wait.Seconds(winDelay);
        endCore = null;
        Screens.OnGameEndRun(true);
        NWin();
    }

    private IEnumerator<Wait> Lose()
    {
        yield return Wait.Seconds(failDelay);
        endCore = null;
        Screens.OnGameEndRun(false);
        NFail();
    }

    private IEnumerator<Wait> TestAgain()
    {
        yield return Wait.Seconds(failDelay);
        Fire("tPreTranEnd");
    }

    private IEnumerator<Wait> PlayAgain()
    {
        yield return Wait.For(StartRoutine(Screens.OnGameRun()));
        yield return Wait.Frame;
        Fire("tPreTranEnd");
    }
}
