using BraskG;

namespace Diva;

// The framework's classes, made the game's own.
public sealed class BraskGame : BraskGame<BraskGame>;

public sealed class BraskGameEntry : BraskGameEntry<BraskGame>;

public sealed class BraskGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class BraskGamePath : BraskGamePath<BraskGame>;

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;

public sealed class DivaSfxMgr : BraskSfxMgr<BraskGame>;

public sealed class DivaVfxMgr : VfxMgr<BraskGame>;

public sealed class VibrationMgr : VibrationMgr<BraskGame>;

public sealed class FpsMgr : FpsMgr<BraskGame>;

public sealed class DivaInputMgr : DivaInputMgr<BraskGame>;

// These are for scripts; the game itself does without.
public sealed class BraskLoadMgr : BraskLoadMgr<BraskGame>;

public sealed class TutorialMgr : TutorialMgr<BraskGame>;

/// <summary>A ball is shot into a hole, through it, and down onto the next island.</summary>
public sealed class DivaEnter : BraskMiniGame<DivaEnter, BraskGame>
{
    protected override string Root => "casualgame/diva/game.template";

    protected override bool IsReady => BraskGame.Running;
}
