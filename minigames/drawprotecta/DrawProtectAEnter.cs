using DrawProtect;
using Engine;

namespace DrawProtectA;

/// <summary>A couple dozes on the beach; a wall of sand keeps coconuts, crabs and waves away.</summary>
public sealed class DrawProtectAEnter : ProtectEnter<DrawProtectAEnter>
{
    protected override string Folder => "drawprotecta";

    protected override IEnumerator<Wait> Build(int level)
    {
        Input.MultiTouch = false;
        return base.Build(level);
    }
}
