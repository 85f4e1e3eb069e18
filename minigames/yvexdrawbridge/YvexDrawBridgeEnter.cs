using Bridges;

namespace YvexDrawBridge;

/// <summary>Bridges that are drawn with crayons, in a playroom.</summary>
public sealed class YvexDrawBridgeEnter : BridgeEnter<YvexDrawBridgeEnter>
{
    protected override string Folder => "yvexdrawbridge";
}
