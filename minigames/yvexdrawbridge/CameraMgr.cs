using Bridges;

namespace YvexDrawBridge;

/// <summary>Sees as much of a level as the table of levels says.</summary>
public sealed class CameraMgr : Bridges.CameraMgr
{
    /// <summary>In degrees, around what the table counts.</summary>
    private const float Margin = 2.5f;

    protected override float RestSize => BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.config.baseFov + Margin;
}
