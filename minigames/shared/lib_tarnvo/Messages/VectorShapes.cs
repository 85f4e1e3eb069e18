using System.Numerics;
using Engine;

namespace lib_Tarnvo;

/// <summary>Shapes for a moment: what is drawn while a camera is about to draw is in that picture only.</summary>
public static class VectorShapes
{
    private const float DegreesAStep = 6;

    /// <summary>A part of a ring that lies in x and z, as on the ground.</summary>
    /// <param name="from">In degrees, 0 is far from the camera, and on to the right.</param>
    public static void DrawArc(this Camera camera, Vector3 center, float radius, float thickness, Color color, float from = 0, float to = 360)
    {
        var shape = camera.Add(Matrix4x4.CreateTranslation(center));
        var steps = (int)MathF.Ceiling(MathF.Abs(to - from) / DegreesAStep);
        for (var i = 0; i <= steps; i++)
        {
            var (sine, cosine) = MathF.SinCos(float.Lerp(from, to, i / MathF.Max(steps, 1)) * MathF.PI / 180);
            var way = new Vector3(sine, 0, cosine);
            var inner = shape.AddCorner(way * (radius - (thickness / 2)), Vector2.Zero, color);
            shape.AddCorner(way * (radius + (thickness / 2)), Vector2.Zero, color);
            if (i > 0)
                AddBand(shape, inner - 2);
        }
    }

    /// <summary>A round spot that lies in x and z.</summary>
    public static void DrawDisc(this Camera camera, Vector3 center, float radius, Color color) => camera.DrawArc(center, radius / 2, radius, color);

    /// <summary>A straight line that faces the camera.</summary>
    public static void DrawLine(this Camera camera, Vector3 from, Vector3 to, float thickness, Color color)
    {
        var shape = camera.Add(Matrix4x4.Identity);
        var aside = Vector3.Cross(to - from, camera.Transform.Forward);
        if (aside == Vector3.Zero)
            return;

        aside = Vector3.Normalize(aside) * thickness / 2;
        foreach (var corner in (ReadOnlySpan<Vector3>)[from - aside, from + aside, to - aside, to + aside])
            shape.AddCorner(corner, Vector2.Zero, color);
        AddBand(shape, 0);
    }

    /// <summary>Joins two pairs of corners.</summary>
    private static void AddBand(Shape shape, int first)
    {
        shape.AddTriangle(first, first + 1, first + 2);
        shape.AddTriangle(first + 2, first + 1, first + 3);
    }
}
