using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>Makes the library's shapes of a collider. All points are the collider's own, radii those of the world.</summary>
internal sealed class ShapeBuilder2D
{
    private const float Smallest = 0.0001f;

    private readonly List<NativeShape> shapes = [];
    private Matrix3x2 toBody;

    /// <summary>How long the collider's units are.</summary>
    public Vector2 Scale { get; private set; }

    public float LargerScale => MathF.Max(Scale.X, Scale.Y);

    public List<NativeShape> Begin(in Matrix3x2 colliderToBody)
    {
        toBody = colliderToBody;
        Scale = new Vector2(new Vector2(toBody.M11, toBody.M12).Length(), new Vector2(toBody.M21, toBody.M22).Length());
        shapes.Clear();
        return shapes;
    }

    /// <param name="radius">In the collider's units.</param>
    public void AddCircle(Vector2 center, float radius) => AddRound(center, radius * LargerScale);

    /// <summary>A convex one of at most eight points; see <see cref="ConvexParts"/>.</summary>
    public void AddPolygon(ReadOnlySpan<Vector2> points, Vector2 offset = default)
    {
        var vertices = new Vertices(points.Length);
        foreach (var point in points)
            vertices.Add(Map(offset + point).ToNative());
        Add(vertices);
    }

    /// <summary>A thick line with round ends.</summary>
    /// <param name="isFirst">Whether it needs a round start; in a row of lines, that is the end of the one before.</param>
    public void AddLine(Vector2 start, Vector2 end, float radius, bool isFirst = true)
    {
        if (isFirst)
            AddRound(start, radius);

        var (from, to) = (Map(start), Map(end));
        var length = Vector2.Distance(from, to);
        if (!(length > Smallest))
            return;

        AddRound(end, radius);
        var way = (to - from) / length;
        var side = new Vector2(-way.Y, way.X) * radius;
        Add([(from - side).ToNative(), (to - side).ToNative(), (to + side).ToNative(), (from + side).ToNative()]);
    }

    /// <summary>A band with a round end or, if it has no radius, a thin edge.</summary>
    public void AddPiece(in LinePiece piece, Vector2 offset, float radius)
    {
        if (radius > 0)
        {
            AddLine(offset + piece.Start, offset + piece.End, radius, isFirst: piece.Start == piece.End);
            return;
        }

        var (start, end) = (Map(offset + piece.Start), Map(offset + piece.End));
        if (!(Vector2.Distance(start, end) > Smallest))
            return;

        var edge = new EdgeShape(start.ToNative(), end.ToNative()) { HasVertex0 = piece.Before != null, HasVertex3 = piece.After != null };
        if (piece.Before is { } before)
            edge.Vertex0 = Map(offset + before).ToNative();
        if (piece.After is { } after)
            edge.Vertex3 = Map(offset + after).ToNative();
        shapes.Add(edge);
    }

    private void Add(Vertices vertices)
    {
        vertices.ForceCounterClockWise();
        if (!(vertices.GetArea() > Smallest * Smallest))
            return;

        var shape = new PolygonShape(vertices, 1);
        if (shape.MassData.Area > 0) // else it is a sliver without a middle, and its body would be nowhere
            shapes.Add(shape);
    }

    private void AddRound(Vector2 center, float radius)
    {
        if (radius > Smallest && IsFinite(center))
            shapes.Add(new CircleShape(radius, 1) { Position = Map(center).ToNative() });
    }

    private static bool IsFinite(Vector2 point) => float.IsFinite(point.X + point.Y);

    private Vector2 Map(Vector2 point) => Vector2.Transform(point, toBody);
}
