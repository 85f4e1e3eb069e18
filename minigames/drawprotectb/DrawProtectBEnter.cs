using DrawProtect;
using Engine;

namespace DrawProtectB;

/// <summary>Ants march over the tablecloth to eat the gingerbread man; a wall of icing keeps them away.</summary>
public sealed class DrawProtectBEnter : ProtectEnter<DrawProtectBEnter>
{
    protected override string Folder => "drawprotectb";

    protected override IEnumerator<Wait> Build(int level)
    {
        Time.TargetFrameRate = 60;
        return base.Build(level);
    }
}
