/*
 * Draws a net of five spokes and some rings as flat strips. Fill goes from spoke to spoke and adds
 * the piece of each ring that leads to the next; AddLine turns every line into two triangles.
 */
using System.Numerics;
using Engine;

namespace Showcase.SceneKit;

/// <summary>The rings and spokes behind a chart of five values.</summary>
public sealed class Web : Graphic
{
    public float Radius = 160;
    public int Rings = 4;
    public float Thickness = 3;

    private const int Spokes = 5;

    protected override void Fill(Shape shape)
    {
        for (var i = 0; i < Spokes; i++)
        {
            AddLine(shape, Vector2.Zero, Way(i) * Radius);
            // With four rings the radii are 40, 80, 120 and 160. Way(5) points where Way(0) does,
            // which closes each ring.
            for (var ring = 1; ring <= Rings; ring++)
                AddLine(shape, Way(i) * Radius * ring / Rings, Way(i + 1) * Radius * ring / Rings);
        }
    }

    private static Vector2 Way(int spoke)
    {
        // Sine goes to the right and cosine up, so spoke 0 points up and the others follow
        // clockwise, 72 degrees apart.
        var (right, up) = MathF.SinCos(MathF.Tau / Spokes * spoke);
        return new Vector2(right, up);
    }

    private void AddLine(Shape shape, Vector2 from, Vector2 to)
    {
        // Half the thickness to each side. Both ends must differ, or there is no direction.
        var way = Vector2.Normalize(to - from) * Thickness / 2;
        var side = new Vector2(-way.Y, way.X);
        // The shape may hold corners already, so the triangles count from this one.
        var first = shape.AddCorner(new Vector3(from + side, 0), default, Color);
        shape.AddCorner(new Vector3(to + side, 0), default, Color);
        shape.AddCorner(new Vector3(to - side, 0), default, Color);
        shape.AddCorner(new Vector3(from - side, 0), default, Color);
        shape.AddTriangle(first, first + 1, first + 2);
        shape.AddTriangle(first + 2, first + 3, first);
    }
}
