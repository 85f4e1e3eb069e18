using BraskG;

namespace Lanterns;

// The framework's classes, made the game's own.
public sealed class BraskGame : BraskGame<BraskGame>;

public sealed class BraskGameEntry : BraskGameEntry<BraskGame>;

public sealed class BraskGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;

public sealed class BraskLevelMgr : BraskLevelMgr<BraskGame, LanternLevel>;

public sealed class LanternsEnter : BraskMiniGame<LanternsEnter, BraskGame>
{
    protected override string Root => "casualgame/lanterns/game.template";

    protected override bool IsReady => BraskGame.Running;
}
