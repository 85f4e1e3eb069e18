using BraskG;

namespace YvexViziDiva;

// The framework's classes, made the game's own.
public sealed class BraskGame : BraskGame<BraskGame>
{
    /// <summary>Turns a win that hasn't been reported yet into a loss.</summary>
    public void ForceLose()
    {
        var flow = GetMgr<ProgressMgr>();
        if (flow != null)
            flow.FireForceFailRun();
    }
}

public sealed class BraskGameEntry : BraskGameEntry<BraskGame>;

public sealed class BraskGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class BraskGamePath : BraskGamePath<BraskGame>;

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;

public sealed class BraskSfxMgr : BraskSfxMgr<BraskGame>;

public sealed class VfxMgr : VfxMgr<BraskGame>;

public sealed class VibrationMgr : VibrationMgr<BraskGame>
{
    protected override float Pause => 0.15f;
}

public sealed class FpsMgr : FpsMgr<BraskGame>;

public sealed class InputMgr : InputMgr<BraskGame>;

public sealed class BraskLocalizeMgr : BraskLocalizeMgr<BraskGame>;

// These are for scripts; the game itself does without.
public sealed class BraskLocalizer : BraskLocalizer<BraskGame>;

public sealed class TutorialMgr : TutorialMgr<BraskGame>;

public sealed class YvexViziDivaEnter : BraskMiniGame<YvexViziDivaEnter, BraskGame>
{
    protected override string Root => "casualgame/yvexvizidiva/game.template";

    protected override bool IsReady => BraskGame.Running;

    /// <summary>A level that is played or lost goes back to its first state; a won one is built anew.</summary>
    protected override bool ResetLevel()
    {
        var flow = BraskGame.GetMgr<ProgressMgr>()!;
        flow.ResetLua();
        return flow.state == "transition";
    }
}
