using Bridges;

namespace VureVuvoro;

/// <summary>Bridges over an alpine gorge: drawn first, then tried.</summary>
public sealed class VureVuvoroEnter : BridgeEnter<VureVuvoroEnter>
{
    protected override string Folder => "vurevuvoro";
}
