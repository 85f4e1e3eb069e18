using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>Where something met a collider. The normal points away from it.</summary>
public readonly record struct Hit3D(Collider3D Collider, Vector3 Point, Vector3 Normal, float Distance) : IHit
{
    AnyCollider IHit.Collider => Collider;
}

// What lies where. All find what has just been moved, steps or no steps, on all layers unless some are given. Rays don't
// see what they begin in, nor the back of a hollow mesh.
public static partial class Physics3D
{
    private const float Farthest = 100_000;

    private static readonly List<IDynamicTreeProxy> near = [];
    private static readonly List<Hit3D> hits = [];
    private static readonly List<Collider3D> overlaps = [];
    private static LayerSet askedLayers;
    private static bool asksForTriggers;
    private static Collider3D? askedCollider;
    private static Vector3 askedFrom;
    private static Vector3 askedWay;

    private static readonly DynamicTree.RayCastFilterPre mayHit = static proxy => IsAsked(proxy);
    private static readonly DynamicTree.SweepCastFilterPre mayMeet = static proxy => IsAsked(proxy);
    private static readonly DynamicTree.FindNearestFilterPre isAskedCollider = static proxy => OwnerOf(proxy) == askedCollider;
    private static readonly DynamicTree.RayCastFilterPost isOutside = static hit => hit.Normal != default;

    private static readonly DynamicTree.RayCastFilterPost noteHit = static hit =>
    {
        if (hit.Normal != default)
            hits.AddNearest(new Hit3D(OwnerOf(hit.Entity!), askedFrom + (askedWay * hit.Lambda), hit.Normal, hit.Lambda));
        return false; // as if it weren't there: so the ray goes on
    };

    private static readonly DynamicTree.SweepCastFilterPost noteMeeting = static hit =>
    {
        hits.AddNearest(ToHit(hit.Entity!, hit.PointB, hit.Normal, hit.Lambda));
        return false;
    };

    private static readonly Comparison<Hit3D> byDistance = static (a, b) =>
        (a.Distance, a.Collider.InstanceId).CompareTo((b.Distance, b.Collider.InstanceId));

    private static readonly Comparison<Collider3D> byAge = static (a, b) => a.InstanceId.CompareTo(b.InstanceId);

    internal static bool HasColliders => colliders.Count > 0;

    /// <summary>The first collider on a ray.</summary>
    public static Hit3D? CastRay(Vector3 from, Vector3 direction, float distance = Farthest, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        var way = Normalize(direction);
        return way != Vector3.Zero && World.DynamicTree.RayCast(from, way, MathF.Min(distance, Farthest), mayHit, isOutside, out var proxy, out var normal, out var length)
            ? new Hit3D(OwnerOf(proxy!), from + (way * length), normal, length)
            : null;
    }

    /// <summary>Lists all colliders on a ray, the nearest first.</summary>
    public static void CastRay(Vector3 from, Vector3 direction, List<Hit3D> found, float distance = Farthest, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        hits.Clear();
        (askedFrom, askedWay) = (from, Normalize(direction));
        if (askedWay != Vector3.Zero)
            World.DynamicTree.RayCast(from, askedWay, MathF.Min(distance, Farthest), mayHit, noteHit, out _, out _, out _);
        GiveHits(found);
    }

    /// <summary>The first collider between two points.</summary>
    public static Hit3D? CastLine(Vector3 from, Vector3 to, LayerSet? layers = null, bool triggers = true) =>
        CastRay(from, to - from, Vector3.Distance(from, to), layers, triggers);

    public static void CastLine(Vector3 from, Vector3 to, List<Hit3D> found, LayerSet? layers = null, bool triggers = true) =>
        CastRay(from, to - from, found, Vector3.Distance(from, to), layers, triggers);

    /// <summary>The first collider that an area would meet on its way; where it overlaps one already, the distance is 0.</summary>
    public static Hit3D? Sweep(Area3D area, Vector3 direction, float distance, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        return World.DynamicTree.SweepCast(area, area.Rotation, area.Center, Normalize(direction), MathF.Min(distance, Farthest), mayMeet, null, out var proxy, out _, out var point, out var normal, out var length)
            ? ToHit(proxy!, point, normal, length)
            : null;
    }

    public static void Sweep(Area3D area, Vector3 direction, float distance, List<Hit3D> found, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        hits.Clear();
        World.DynamicTree.SweepCast(area, area.Rotation, area.Center, Normalize(direction), MathF.Min(distance, Farthest), mayMeet, noteMeeting, out _, out _, out _, out _, out _);
        GiveHits(found);
    }

    /// <summary>Lists the colliders that overlap an area, the oldest first.</summary>
    public static void FindIn(Area3D area, List<Collider3D> found, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        found.Clear();
        foreach (var proxy in FindNear(area.Bounds))
        {
            if (!IsAsked(proxy))
                continue;

            var (shape, collider) = ((RigidBodyShape)proxy, OwnerOf(proxy));
            if (!found.Contains(collider) && NarrowPhase.Overlap(area, shape, area.Rotation, shape.RigidBody.Orientation, area.Center, shape.RigidBody.Position))
                found.Add(collider);
        }

        found.Sort(byAge);
    }

    /// <summary>Whether any collider overlaps an area.</summary>
    public static bool IsAnyIn(Area3D area, LayerSet? layers = null, bool triggers = true)
    {
        FindIn(area, overlaps, layers, triggers);
        return overlaps.Count > 0;
    }

    /// <summary>Whether a collider is on an object or a part of its body.</summary>
    internal static bool BelongsTo(Collider3D collider, SceneObject owner) =>
        collider.Object == owner || (collider.Body != null && collider.Body.Object == owner);

    /// <summary>How an area must move so that it no longer overlaps what the layer of an object meets.</summary>
    internal static Vector3 FindWayOut(Area3D area, SceneObject owner)
    {
        Ask(Layers.Collisions3D.Of(owner.Layer), triggers: false);
        var way = Vector3.Zero;
        foreach (var proxy in FindNear(area.Bounds))
        {
            if (!IsAsked(proxy) || BelongsTo(OwnerOf(proxy), owner))
                continue;

            var shape = (RigidBodyShape)proxy;
            if (NarrowPhase.MprEpa(area, shape, area.Rotation, shape.RigidBody.Orientation, area.Center + way, shape.RigidBody.Position, out _, out _, out var inwards, out var depth))
                way -= (Vector3)inwards * depth;
        }

        return way;
    }

    internal static void FindOverlaps(Collider3D collider, List<Collider3D> found, LayerSet? layers)
    {
        Ask(layers, triggers: true);
        found.Clear();
        foreach (var part in collider.Parts)
            foreach (var proxy in FindNear(part.WorldBoundingBox))
                if (IsAsked(proxy) && OwnerOf(proxy) is var other && other != collider && !found.Contains(other) && Overlap(part, (RigidBodyShape)proxy))
                    found.Add(other);
        found.Sort(byAge);
    }

    internal static bool Contains(Collider3D collider, Vector3 point)
    {
        foreach (var part in collider.Parts)
            if (part is TransformedShape && NarrowPhase.PointTest(part, JMatrix.CreateFromQuaternion(part.RigidBody.Orientation), part.RigidBody.Position, point))
                return true;
        return false;
    }

    internal static Vector3 ClosestPoint(Collider3D collider, Vector3 point)
    {
        if (Contains(collider, point))
            return point;

        askedCollider = collider;
        return World.DynamicTree.FindNearestPoint(point, isAskedCollider, null, out _, out _, out var closest, out _, out var distance) && distance > 0
            ? closest
            : point;
    }

    /// <summary>The nearest point of all that belongs to a body; its middle, if nothing does.</summary>
    internal static Vector3 ClosestPoint(Body3D body, Vector3 point)
    {
        Sync();
        var (closest, shortest) = (body.CenterOfMass, float.PositiveInfinity);
        foreach (var collider in colliders)
        {
            if (collider.Body != body || collider.IsTrigger)
                continue;

            var found = ClosestPoint(collider, point);
            if (Vector3.Distance(found, point) < shortest)
                (closest, shortest) = (found, Vector3.Distance(found, point));
        }

        return closest;
    }

    /// <summary>The shapes that may touch a box; good until the next call.</summary>
    private static List<IDynamicTreeProxy> FindNear(in JBoundingBox box)
    {
        near.Clear();
        World.DynamicTree.Query(near, box);
        return near;
    }

    private static void Ask(LayerSet? layers, bool triggers)
    {
        Sync();
        (askedLayers, asksForTriggers) = (layers ?? LayerSet.All, triggers);
    }

    private static bool IsAsked(IDynamicTreeProxy proxy)
    {
        var collider = OwnerOf(proxy);
        return (asksForTriggers || !collider.IsTrigger) && askedLayers.Contains(collider.Object.Layer);
    }

    private static Hit3D ToHit(IDynamicTreeProxy proxy, Vector3 point, Vector3 normal, float distance) =>
        new(OwnerOf(proxy), point, -normal, distance);

    private static void GiveHits(List<Hit3D> found)
    {
        hits.Sort(byDistance);
        found.Clear();
        found.AddRange(hits);
    }

    private static Vector3 Normalize(Vector3 vector) => vector == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(vector);
}
