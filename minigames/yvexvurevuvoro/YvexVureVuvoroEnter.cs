using Bridges;

namespace YvexVureVuvoro;

/// <summary>Bridges by the sea, with balloons and aeroplanes: the fullest of the bridge games.</summary>
public sealed class YvexVureVuvoroEnter : BridgeEnter<YvexVureVuvoroEnter>
{
    protected override string Folder => "yvexvurevuvoro";
}
