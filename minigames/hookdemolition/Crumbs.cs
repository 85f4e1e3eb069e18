using System.Numerics;
using Engine;

namespace HookDemolition;

/// <summary>Crumbs that fly apart where a piece breaks off, in its colour.</summary>
public sealed class Crumbs : Component
{
    private const float Time = 0.7f;

    /// <summary>The crumbs themselves.</summary>
    public MeshRenderer Debirs = null!;

    internal void Burst(Color color, float size, CopyPool pool)
    {
        Debirs.Values.Set("_Color", color);
        var crumbs = Debirs.Transform;
        crumbs.LocalScale = new Vector3(0.5f * size);
        crumbs.LocalAngles = new Vector3(0, Chance.Range(0f, 360), 0);
        Tweens.Sequence()
            .Append(crumbs.ScaleTo(1.6f * size, Time / 3).Ease(Ease.OutQuad))
            .Append(crumbs.ScaleTo(0, Time * 2 / 3).Ease(Ease.InQuad))
            .Call(() => pool.Return(Object));
    }
}
