using System.Numerics;

namespace Engine;

/// <summary>
/// Shows only as much of everything below its object as lies in the shape of the object's graphic. Masks can stand in
/// one another: each has a bit of the stencil.
/// </summary>
[Needs(typeof(UiRect))]
public class Mask : Component, IRaycastFilter
{
    /// <summary>As many masks can stand in one another as the stencil has bits; further ones cut nothing.</summary>
    internal const int Most = 8;

    /// <summary>Whether the graphic itself is seen too.</summary>
    public bool ShowGraphic = true;

    /// <summary>Pointers know only the rectangle, not the shape.</summary>
    public virtual bool Accepts(Vector2 screenPoint) => ((UiRect)Transform).Contains(screenPoint);

    /// <summary>Marks the shape, where all masks around it have left their marks.</summary>
    internal static Stencil Begin(int masksAround) =>
        new((2 << masksAround) - 1, masksAround == 0 ? Compare.Always : Compare.Equal, StencilAction.Replace, Inside(masksAround), 1 << masksAround);

    /// <summary>Wipes the mark away.</summary>
    internal static Stencil End(int masksAround) => Begin(masksAround) with { Pass = StencilAction.Zero };

    /// <summary>The bits that so many masks leave.</summary>
    internal static int Inside(int masks) => (1 << masks) - 1;

    private protected override void Switched() => CanvasTree.SetDirty();
}
