using BraskG;
using Engine;

namespace RezaVuRorYVEX;

public sealed class TopUI : TopUI<BraskGame>
{
    private static SaveAllMgr Game => BraskGame.GetMgr<SaveAllMgr>()!;

    protected override Transform? Player => Game.Player != null ? Game.Player.Transform : null;

    protected override void ResetGame() => Game.ResetGame();

    /// <summary>The picture may still change.</summary>
    protected override void OnLateUpdate()
    {
        if (help != null && help.Object.Active)
            UpdateHelpState(true);
    }
}

public sealed class UIMgr : UIMgr<BraskGame>
{
    public TopUI TopUI = null!;

    protected override Camera? ScreenView => null;
}
