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

    public void AddThinLine(List<Vector2> points, Vector2 offset)
    {
        var vertices = new Vertices(points.Count);
        foreach (var point in points)
            if (Map(offset + point).ToNative() is var vertex && (vertices.Count == 0 ? IsFinite(point) : (vertex - vertices[^1]).Length() > Smallest))
                vertices.Add(vertex);

        // Each part knows its neighbours, so that nothing trips over the joints between them.
        var isLoop = vertices.Count > 3 && (vertices[0] - vertices[^1]).Length() < Smallest;
        for (var i = 1; i < vertices.Count; i++)
        {
            var edge = new EdgeShape(vertices[i - 1], vertices[i]) { HasVertex0 = i > 1 || isLoop, HasVertex3 = i + 1 < vertices.Count || isLoop };
            edge.Vertex0 = i > 1 ? vertices[i - 2] : vertices[^2];
            edge.Vertex3 = i + 1 < vertices.Count ? vertices[i + 1] : vertices[1];
            shapes.Add(edge);
        }
    }

    private void Add(Vertices vertices)
    {
        vertices.ForceCounterClockWise();
        if (vertices.GetArea() > Smallest * Smallest)
            shapes.Add(new PolygonShape(vertices, 1));
    }

    private void AddRound(Vector2 center, float radius)
    {
        if (radius > Smallest && IsFinite(center))
            shapes.Add(new CircleShape(radius, 1) { Position = Map(center).ToNative() });
    }

    private static bool IsFinite(Vector2 point) => float.IsFinite(point.X + point.Y);

    private Vector2 Map(Vector2 point) => Vector2.Transform(point, toBody);
}
