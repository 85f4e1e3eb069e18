using DrawProtect;

namespace DrawProtectA;

/// <summary>A couple dozes on the beach; a wall of sand keeps coconuts, crabs and waves away.</summary>
public sealed class DrawProtectAEnter : ProtectEnter<DrawProtectAEnter>
{
    protected override string Folder => "drawprotecta";
}
