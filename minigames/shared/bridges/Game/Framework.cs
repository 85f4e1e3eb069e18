using BraskG;

namespace Bridges;

// The framework's classes, made the games' own.
public sealed class SpanGameEntry : BraskGameEntry<BraskGame>;

public sealed class SpanGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class SpanBraskReferCollection : BraskReferCollection;

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;

public sealed class BraskLoadMgr : BraskLoadMgr<BraskGame>;

public sealed class SpanSfxMgr : BraskSfxMgr<BraskGame>;

public sealed class SpanVfxMgr : VfxMgr<BraskGame>;

public sealed class VibrationMgr : VibrationMgr<BraskGame>;

public sealed class FpsMgr : FpsMgr<BraskGame>;

/// <summary>The entry of a bridge game, whose template is in the folder of that name.</summary>
public abstract class BridgeEnter<T> : BraskMiniGame<T, BraskGame> where T : BridgeEnter<T>, new()
{
    protected abstract string Folder { get; }

    protected override string Root => $"casualgame/{Folder}/game.template";

    protected override bool IsReady => BraskGame.Running;

    /// <summary>A level that is won, or whose camera is on its way, is built anew.</summary>
    protected override bool ResetLevel()
    {
        var flow = BraskGame.GetMgr<ProgressMgr>();
        if (flow == null)
            return false;

        if (flow.curState == "transition")
            BraskGame.Snapshots.Forget(); // as before and after it
        if (flow.curState is not ("drawing" or "running" or "fail"))
            return false;

        flow.ResetLua();
        return true;
    }
}
