using System.Numerics;
using Engine;

/// <summary>A hole of any shape: each <see cref="HoleImage"/> below it is seen only outside, and fingers reach through its rectangle.</summary>
public class HoleMask : Mask
{
    public override bool Accepts(Vector2 screenPoint) => !IsRunning || !base.Accepts(screenPoint);
}

/// <summary>An image that is seen only where the masks around it have no shape.</summary>
public class HoleImage : Image
{
    protected override Stencil StencilInside(int masks) => base.StencilInside(masks) with { Compare = Compare.NotEqual };
}
