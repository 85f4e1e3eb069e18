using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>One shape of a collider, made ready for asking how far many points are from its surface.</summary>
internal readonly struct Surface3D
{
    private readonly RigidBodyShape shape;
    private readonly RigidBodyShape form; // without its place
    private readonly Vector3 center;
    private readonly Quaternion rotation;
    private readonly Quaternion toLocal;
    private readonly Vector3 half; // of a box, or the straight half of a capsule
    private readonly float radius;
    private readonly Vector3 min;
    private readonly Vector3 max;

    public Surface3D(RigidBodyShape shape)
    {
        this.shape = form = shape;
        Collider = Physics3D.OwnerOf(shape);
        (min, max) = (shape.WorldBoundingBox.Min, shape.WorldBoundingBox.Max);
        var body = shape.RigidBody;
        (center, rotation) = (body.Position, body.Orientation);
        if (shape is TransformedShape moved)
        {
            form = moved.OriginalShape;
            center += Vector3.Transform(moved.Translation, rotation);
            rotation *= JQuaternion.CreateFromMatrix(moved.Transformation);
        }

        toLocal = Quaternion.Inverse(rotation);
        half = form switch
        {
            BoxShape box => (Vector3)box.Size / 2,
            CapsuleShape capsule => new Vector3(0, capsule.Length / 2, 0),
            _ => Vector3.Zero,
        };
        radius = form switch
        {
            SphereShape sphere => sphere.Radius,
            CapsuleShape capsule => capsule.Radius,
            _ => 0,
        };
    }

    public Collider3D Collider { get; }

    /// <summary>Looks where a point is, if that is nearer than a distance.</summary>
    /// <param name="normal">Away from the surface.</param>
    /// <param name="distance">Less than 0 inside.</param>
    public bool Find(Vector3 point, float farthest, out Vector3 normal, out float distance)
    {
        (normal, distance) = (Vector3.UnitY, 0);
        var reach = new Vector3(farthest);
        if (Vector3.Clamp(point, min - reach, max + reach) != point)
            return false;

        if (form is TriangleShape triangle)
            FindFace(triangle, point, out normal, out distance);
        else if (form is BoxShape or SphereShape or CapsuleShape)
            FindRound(Vector3.Transform(point - center, toLocal), out normal, out distance);
        else if (!FindAny(point, out normal, out distance))
            return false;
        return distance < farthest;
    }

    private void FindRound(Vector3 local, out Vector3 normal, out float distance)
    {
        var way = local - Vector3.Clamp(local, -half, half);
        var length = way.Length();
        distance = length - radius;
        if (length > 1e-6f)
        {
            normal = Vector3.Transform(way / length, rotation);
            return;
        }

        // Inside, the nearest side is the way out; from the middle of something round, any way is.
        var depth = half - Vector3.Abs(local);
        var out0 = depth.X <= depth.Y && depth.X <= depth.Z ? new Vector3(MathF.CopySign(1, local.X), 0, 0)
            : depth.Y <= depth.Z ? new Vector3(0, MathF.CopySign(1, local.Y), 0)
            : new Vector3(0, 0, MathF.CopySign(1, local.Z));
        if (radius == 0)
            distance = -MathF.Min(depth.X, MathF.Min(depth.Y, depth.Z));
        normal = Vector3.Transform(out0, rotation);
    }

    private static void FindFace(TriangleShape triangle, Vector3 point, out Vector3 normal, out float distance)
    {
        triangle.GetWorldVertices(out var first, out var second, out var third);
        Vector3 a = first, b = second, c = third;
        var face = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        distance = Vector3.Dot(point - a, face);
        normal = face;
        var foot = point - (face * distance);
        if (IsLeft(a, b, foot, face) && IsLeft(b, c, foot, face) && IsLeft(c, a, foot, face))
        {
            if (distance < -0.3f) // then it belongs to the other side
                distance = float.PositiveInfinity;
            return;
        }

        var nearest = Nearest(point, Nearest(point, OnEdge(a, b, point), OnEdge(b, c, point)), OnEdge(c, a, point));
        var way = point - nearest;
        distance = distance < 0 ? float.PositiveInfinity : way.Length();
        if (distance > 1e-6f && !float.IsInfinity(distance))
            normal = way / distance;
    }

    private static bool IsLeft(Vector3 from, Vector3 to, Vector3 point, Vector3 face) => Vector3.Dot(Vector3.Cross(to - from, point - from), face) >= 0;

    private static Vector3 OnEdge(Vector3 from, Vector3 to, Vector3 point) =>
        from + ((to - from) * Math.Clamp(Vector3.Dot(point - from, to - from) / (to - from).LengthSquared(), 0, 1));

    private static Vector3 Nearest(Vector3 point, Vector3 a, Vector3 b) =>
        Vector3.DistanceSquared(point, a) < Vector3.DistanceSquared(point, b) ? a : b;

    private bool FindAny(Vector3 point, out Vector3 normal, out float distance)
    {
        var dot = SupportPrimitives.CreateSphere(0.001f);
        var body = shape.RigidBody;
        if (NarrowPhase.Distance(dot, shape, JQuaternion.Identity, body.Orientation, point, body.Position, out _, out var nearest, out _, out distance))
        {
            var way = point - (Vector3)nearest;
            distance = way.Length();
            normal = distance > 1e-6f ? way / distance : Vector3.UnitY;
            return distance > 1e-6f;
        }

        var isInside = NarrowPhase.MprEpa(dot, shape, JQuaternion.Identity, body.Orientation, point, body.Position, out _, out _, out var inwards, out var depth);
        (normal, distance) = (-(Vector3)inwards, -depth);
        return isInside;
    }
}
