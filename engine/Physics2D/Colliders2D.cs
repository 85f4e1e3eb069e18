using System.Numerics;

namespace Engine;

public sealed class BoxCollider2D : Collider2D
{
    private Vector2 size = Vector2.One;

    [Stored]
    public Vector2 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    private protected override void Describe(ShapeBuilder2D shapes)
    {
        var half = size / 2;
        shapes.AddPolygon([Offset - half, Offset + new Vector2(half.X, -half.Y), Offset + half, Offset + new Vector2(-half.X, half.Y)]);
    }
}

/// <summary>It stays round: of an uneven scale, the larger side counts.</summary>
public sealed class CircleCollider2D : Collider2D
{
    private float radius = 0.5f;

    [Stored]
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }

    private protected override void Describe(ShapeBuilder2D shapes) => shapes.AddCircle(Offset, radius);
}

/// <summary>A box with two round ends, which lie along its longer side.</summary>
public sealed class CapsuleCollider2D : Collider2D
{
    private Vector2 size = new(1, 2);

    [Stored]
    public Vector2 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    private protected override void Describe(ShapeBuilder2D shapes)
    {
        var scaled = Vector2.Abs(size) * shapes.Scale;
        var radius = MathF.Min(scaled.X, scaled.Y) / 2;
        var end = ((scaled / 2) - new Vector2(radius)) / Vector2.Max(shapes.Scale, new Vector2(1e-6f));
        shapes.AddLine(Offset - end, Offset + end, radius);
    }
}

/// <summary>Any outline. It may cross itself, as what players draw does; what it then goes round without filling is a hole.</summary>
public sealed class PolygonCollider2D : Collider2D
{
    private List<Vector2> points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0, 0.5f)];
    private List<Vector2[]>? parts;

    /// <summary>Assign a list to change them; what is done to the list later has no effect.</summary>
    [Stored]
    public List<Vector2> Points
    {
        get => points;
        set
        {
            points = [.. value];
            parts = null;
            Change();
        }
    }

    private protected override void Describe(ShapeBuilder2D shapes)
    {
        parts ??= ConvexParts.Of(points);
        foreach (var part in parts)
            shapes.AddPolygon(part, Offset);
    }
}

/// <summary>A line from point to point. Others can stand on it from both sides, but nothing is inside.</summary>
public sealed class EdgeCollider2D : LineCollider2D
{
    private List<Vector2> points = [new(-0.5f, 0), new(0.5f, 0)];

    /// <inheritdoc cref="PolygonCollider2D.Points"/>
    [Stored]
    public List<Vector2> Points
    {
        get => points;
        set
        {
            points = [.. value];
            ChangeSome();
        }
    }

    private protected override void ListLines() => AddLine(points);
}
