using System.Numerics;
using Engine;

namespace Races;

/// <summary>A line on a canvas, as chalk draws it: round at its ends and corners.</summary>
public sealed class DrawnStroke : Graphic
{
    private const int Sides = 12;

    public float Thickness = 18;

    private readonly List<Vector2> points = [];

    public ListView<Vector2> Points => new(points);

    public void Add(Vector2 point)
    {
        points.Add(point);
        SetDirty();
    }

    public void Clear() => Shorten(0);

    /// <summary>Keeps only so many points, from the first on.</summary>
    public void Shorten(int count)
    {
        if (count >= points.Count)
            return;

        points.RemoveRange(count, points.Count - count);
        SetDirty();
    }

    protected override void Fill(Shape shape)
    {
        for (var i = 0; i < points.Count; i++)
        {
            AddDot(shape, points[i]);
            if (i > 0 && points[i] != points[i - 1])
                AddPiece(shape, points[i - 1], points[i]);
        }
    }

    private void AddDot(Shape shape, Vector2 center)
    {
        var middle = AddCorner(shape, center);
        for (var i = 0; i < Sides; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * i / Sides);
            AddCorner(shape, center + (new Vector2(cosine, sine) * Thickness / 2));
            shape.AddTriangle(middle, middle + 1 + i, middle + 1 + ((i + 1) % Sides));
        }
    }

    private void AddPiece(Shape shape, Vector2 from, Vector2 to)
    {
        var along = Vector2.Normalize(to - from) * Thickness / 2;
        var side = new Vector2(-along.Y, along.X);
        var first = AddCorner(shape, from + side);
        AddCorner(shape, from - side);
        AddCorner(shape, to + side);
        AddCorner(shape, to - side);
        shape.AddTriangle(first, first + 1, first + 2);
        shape.AddTriangle(first + 2, first + 1, first + 3);
    }

    private int AddCorner(Shape shape, Vector2 place) => shape.AddCorner(new Vector3(place, 0), Vector2.Zero, Color);
}
