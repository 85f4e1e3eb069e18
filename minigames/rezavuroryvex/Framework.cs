using BraskG;

namespace RezaVuRorYVEX;

// The framework's classes, made the game's own.
public sealed class BraskGame : BraskGame<BraskGame>;

public sealed class BraskGameEntry : BraskGameEntry<BraskGame>;

public sealed class BraskGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class VibrationMgr : VibrationMgr<BraskGame>;

public sealed class FpsMgr : FpsMgr<BraskGame>;

public sealed class ViveDiduDirInputMgr : DivaInputMgr<BraskGame>;

// These are for scripts; the game itself does without.
public sealed class BraskGamePath : BraskGamePath<BraskGame>;

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;

public sealed class BraskLoadMgr : BraskLoadMgr<BraskGame>;

public sealed class BraskLevelMgr : BraskLevelMgr<BraskGame, SaveBraskLevel>;

public sealed class BraskSfxMgr : BraskSfxMgr<BraskGame>;

public sealed class VfxMgr : VfxMgr<BraskGame>;

public sealed class TutorialMgr : TutorialMgr<BraskGame>;

/// <summary>A drawn line falls onto a toy stage, and keeps a little actor from all that falls, runs and shoots there.</summary>
public sealed class RezaVuRorYVEXEnter : BraskMiniGame<RezaVuRorYVEXEnter, BraskGame>
{
    protected override string Root => "casualgame/rezavuroryvex/game.template";

    protected override bool IsReady => BraskGame.GetMgr<SaveAllMgr>() is var game && game != null && game.IsGaming;

    /// <summary>A level that was won is built anew.</summary>
    protected override bool ResetLevel()
    {
        if (BraskGame.GetMgr<SaveAllMgr>()!.IsSuccess)
            return false;

        BraskGame.GetMgr<ProgressMgr>()!.ResetLua();
        return true;
    }
}
