using BraskG;
using Engine;

namespace YvexViziDiva;

public sealed class BraskLevelMgr : BraskLevelMgr<BraskGame, ViziDivaBraskLevel>
{
    public Worm curWorm => curLevel!.Get<Worm>(In.AllChildren);

    protected override int? KeyOf(int index)
    {
        var order = BraskGame.GetMgr<ConfigMgr>()!.spanLevelConfigs;
        var place = Math.Max(0, index - 1);
        return place < order.Length ? order[place].trueLevelIndex : null;
    }

    protected override bool Restart(ViziDivaBraskLevel level)
    {
        BraskGame.GetMgr<GridMgr>()!.RevertSnapshotToIndex0();
        return true;
    }
}
