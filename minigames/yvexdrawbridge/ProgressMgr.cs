using Bridges;

namespace YvexDrawBridge;

/// <summary>As in the other games, but the player draws anew after each run. To start over is a step that can be taken back.</summary>
public sealed class ProgressMgr : Bridges.ProgressMgr
{
    private static BarCreatorUIMgr Creator => (BarCreatorUIMgr)BraskGame.GetMgr<Bridges.BarCreatorUIMgr>()!;

    public override void ResetLua()
    {
        base.ResetLua();
        if (curState == "drawing")
            Creator.DrawInit();
    }

    protected override void Draw()
    {
        StartOver();
        base.Draw();
        Creator.DrawInit();
        Creator.OfferLastBridge();
    }

    protected override void StartOver()
    {
        Creator.KeepBridge();
        LoadBridge();
    }
}
