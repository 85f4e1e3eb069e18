using System.Numerics;

namespace Engine;

/// <summary>
/// Moves its object like somebody who walks: up to obstacles and along them, never through. It is an upright capsule that
/// only this component feels; others meet the colliders of the object, which don't stop it.
/// </summary>
public sealed class CharacterController : Component
{
    public float Radius = 0.5f;

    /// <summary>With both round ends.</summary>
    public float Height = 2;

    /// <summary>The middle of the capsule, from the object's position.</summary>
    public Vector3 Offset;

    /// <summary>In degrees. What is steeper is a wall and no ground.</summary>
    public float SteepestGround = 45;

    private const float Skin = 0.01f; // how far it stays away from things
    private const int MostTurns = 5; // in one move

    private readonly List<Hit3D> hits = [];
    private readonly List<Vector3> walls = [];

    /// <summary>Whether its last move ended on the ground.</summary>
    public bool IsGrounded { get; private set; }

    /// <summary>Whether something was in the way of its last move.</summary>
    public bool IsBlocked { get; private set; }

    /// <returns>How far it has come.</returns>
    public Vector3 Move(Vector3 way)
    {
        IsGrounded = IsBlocked = false;
        walls.Clear();
        var start = Transform.Position;
        for (var turn = 0; turn < MostTurns; turn++)
        {
            // Sweeps can't tell the side of what they begin at: he would go through.
            Transform.Position += Physics3D.FindWayOut(AreaWith(Skin / 2), Object);
            if (way.Length() <= 1e-5f)
                break;

            var (length, direction) = (way.Length(), Vector3.Normalize(way));
            if (FindObstacle(direction, length + Skin) is not { } hit)
            {
                Transform.Position += way;
                break;
            }

            var free = Math.Clamp(hit.Distance - Skin, 0, length);
            Transform.Position += direction * free;
            if (free == length)
                break;

            IsBlocked = true;
            IsGrounded |= hit.Normal.Y >= MathF.Cos(SteepestGround * MathF.PI / 180);
            walls.Add(hit.Normal);
            way = SlideAlong(direction * (length - free));
        }

        return Transform.Position - start;
    }

    private Area3D AreaWith(float skin)
    {
        var scale = Vector3.Abs(Transform.Scale);
        var radius = Radius * MathF.Max(scale.X, scale.Z);
        var end = new Vector3(0, MathF.Max((Height * scale.Y / 2) - radius, 0), 0);
        var center = Transform.PointToWorld(Offset);
        return Area3D.Capsule(center - end, center + end, radius + skin);
    }

    private Hit3D? FindObstacle(Vector3 direction, float distance)
    {
        Physics3D.Sweep(AreaWith(0), direction, distance, hits, Layers.Collisions3D.Of(Object.Layer), triggers: false);
        foreach (var hit in hits)
            if (!Physics3D.BelongsTo(hit.Collider, Object) && Vector3.Dot(hit.Normal, direction) < -1e-4f)
                return hit;
        return null;
    }

    /// <summary>What is left of a way beside all walls that it has met: in a corner of two, only the line between them.</summary>
    private Vector3 SlideAlong(Vector3 way)
    {
        var last = walls[^1];
        var slide = way - (last * Vector3.Dot(way, last));
        foreach (var wall in walls)
        {
            if (Vector3.Dot(slide, wall) >= -1e-4f)
                continue;

            var edge = Vector3.Cross(last, wall);
            slide = edge.LengthSquared() < 1e-6f ? Vector3.Zero : edge * (Vector3.Dot(way, edge) / edge.LengthSquared());
        }

        return slide;
    }
}
