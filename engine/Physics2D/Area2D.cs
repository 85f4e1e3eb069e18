using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>A part of the world to look for colliders in, or to sweep through it.</summary>
public readonly struct Area2D
{
    // One at a time is in use, so that asking leaves no garbage.
    private static readonly CircleShape circle = new(1, 0);
    private static readonly PolygonShape box = MakeBox();

    private readonly Vector2 size; // of a circle, the radius and -1
    private readonly Vector2[]? outline;

    private Area2D(Vector2 center, Vector2 size, float angle, Vector2[]? outline)
    {
        Center = center;
        Angle = angle * MathF.PI / 180;
        this.size = size;
        this.outline = outline;
    }

    public Vector2 Center { get; }

    internal float Angle { get; }

    public static Area2D Circle(Vector2 center, float radius) => new(center, new Vector2(radius, -1), 0, null);

    /// <param name="angle">In degrees, anticlockwise.</param>
    public static Area2D Box(Vector2 center, Vector2 size, float angle = 0) => new(center, Vector2.Abs(size), angle, null);

    /// <summary>Any outline, in world points.</summary>
    public static Area2D Polygon(params Vector2[] points) => new(Vector2.Zero, Vector2.Zero, 0, points);

    /// <summary>The library's shapes of it, around its centre; good until the next call.</summary>
    internal List<NativeShape> ToShapes()
    {
        var shapes = Physics2D.Shapes.Begin(Matrix3x2.Identity);
        if (outline != null)
        {
            foreach (var part in ConvexParts.Of(outline))
                Physics2D.Shapes.AddPolygon(part);
        }
        else if (size.Y < 0)
        {
            circle.Radius = MathF.Max(size.X, 0.0001f);
            shapes.Add(circle);
        }
        else
        {
            var half = Vector2.Max(size / 2, new Vector2(0.0001f));
            box.Vertices[0] = new(-half.X, -half.Y);
            box.Vertices[1] = new(half.X, -half.Y);
            box.Vertices[2] = new(half.X, half.Y);
            box.Vertices[3] = new(-half.X, half.Y);
            shapes.Add(box);
        }

        return shapes;
    }

    /// <summary>Its points change with each use, its normals never.</summary>
    private static PolygonShape MakeBox()
    {
        var box = new PolygonShape(PolygonTools.CreateRectangle(1, 1), 0);
        box.Normals[0] = new(0, -1);
        box.Normals[1] = new(1, 0);
        box.Normals[2] = new(0, 1);
        box.Normals[3] = new(-1, 0);
        return box;
    }
}
