using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Draws the graphic's shape once more behind it, moved and in one colour.</summary>
public class Shadow : ShapeEffect
{
    private readonly List<Vertex> copies = [];
    private readonly List<int> copyTriangles = [];

    [Stored]
    public Color Color
    {
        get;
        set => Change(ref field, value);
    } = new(0, 0, 0, 0.5f);

    [Stored]
    public Vector2 Offset
    {
        get;
        set => Change(ref field, value);
    } = new(1, -1);

    protected internal override void Apply(Shape shape) => AddBehind(shape, [Offset]);

    /// <summary>Puts one copy behind the shape for each offset. They are as opaque as what they copy.</summary>
    protected void AddBehind(Shape shape, ReadOnlySpan<Vector2> offsets)
    {
        copies.Clear();
        copyTriangles.Clear();
        var color = Color.ToBytes();
        foreach (var offset in offsets)
        {
            foreach (var triangleCorner in shape.Triangles)
                copyTriangles.Add(triangleCorner + copies.Count);
            foreach (var corner in shape.Corners)
                copies.Add(corner with
                {
                    Position = corner.Position + new Vector3(offset, 0),
                    Color = Color.Multiply(color, corner.Color | 0xFFFFFF),
                });
        }

        for (var i = 0; i < shape.Triangles.Count; i++)
            shape.Triangles[i] += copies.Count;
        shape.Corners.InsertRange(0, copies);
        shape.Triangles.InsertRange(0, copyTriangles);
    }
}

/// <summary>Draws the graphic's shape behind it on all sides, in one colour. Letters get a round edge.</summary>
public sealed class Outline : Shadow
{
    protected internal override void Apply(Shape shape)
    {
        var (x, y) = (Offset.X, Offset.Y);
        var text = Find<Text>();
        if (text != null)
        {
            var count = shape.Corners.Count;
            AddBehind(shape, [Vector2.Zero]);
            text.Grow(CollectionsMarshal.AsSpan(shape.Corners)[..count], Math.Max(Math.Abs(x), Math.Abs(y)));
            return;
        }

        AddBehind(shape, [new(x, y), new(x, -y), new(-x, y), new(-x, -y), new(x, 0), new(-x, 0), new(0, y), new(0, -y)]);
    }
}
