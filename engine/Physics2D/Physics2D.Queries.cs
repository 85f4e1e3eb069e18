using System.Numerics;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;
using Native = nkast.Aether.Physics2D.Common;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;

namespace Engine;

/// <summary>Where something met a collider. The normal points away from it.</summary>
public readonly record struct Hit2D(Collider2D Collider, Vector2 Point, Vector2 Normal, float Distance) : IHit
{
    AnyCollider IHit.Collider => Collider;
}

// What lies where. All find what has just been moved, steps or no steps, on all layers unless some are given. Those that
// give one answer give the first: the nearest hit or, of those that overlap, the one in front.
public static partial class Physics2D
{
    private const float Farthest = 100_000;

    private static readonly CircleShape dot = new(0.0001f, 0);
    private static readonly List<Fixture> near = [];
    private static readonly List<Hit2D> hits = []; // while they are gathered, distances are fractions of the way
    private static readonly List<Collider2D> overlaps = [];
    private static LayerSet askedLayers;
    private static bool asksForTriggers;
    private static bool asksForFirst;

    private static readonly QueryReportFixtureDelegate noteNear = static fixture =>
    {
        near.Add(fixture);
        return true;
    };

    private static readonly RayCastReportFixtureDelegate noteHit = static (fixture, point, normal, fraction) =>
    {
        var collider = (Collider2D)fixture.Tag;
        if (!IsAsked(collider))
            return -1; // as if it weren't there

        hits.AddNearest(new Hit2D(collider, point.ToEngine(), normal.ToEngine(), fraction));
        return asksForFirst ? fraction : 1; // how far to look on
    };

    private static readonly Comparison<Hit2D> byDistance = static (a, b) =>
        (a.Distance, a.Collider.InstanceId).CompareTo((b.Distance, b.Collider.InstanceId));

    private static readonly Comparison<Collider2D> byDepth = static (a, b) =>
        (a.Transform.Position.Z, a.InstanceId).CompareTo((b.Transform.Position.Z, b.InstanceId));

    /// <summary>The first collider on a ray.</summary>
    public static Hit2D? CastRay(Vector2 from, Vector2 direction, float distance = Farthest, LayerSet? layers = null, bool triggers = true) =>
        CastLine(from, EndOf(from, direction, distance), layers, triggers);

    /// <summary>Lists all colliders on a ray, the nearest first.</summary>
    public static void CastRay(Vector2 from, Vector2 direction, List<Hit2D> found, float distance = Farthest, LayerSet? layers = null, bool triggers = true) =>
        CastLine(from, EndOf(from, direction, distance), found, layers, triggers);

    /// <summary>The first collider between two points.</summary>
    public static Hit2D? CastLine(Vector2 from, Vector2 to, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers, first: true);
        GatherOnLine(from, to);
        return hits.Count > 0 ? hits[0] : null;
    }

    public static void CastLine(Vector2 from, Vector2 to, List<Hit2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        GatherOnLine(from, to);
        found.Clear();
        found.AddRange(hits);
    }

    /// <summary>The first collider that an area would meet on its way.</summary>
    public static Hit2D? Sweep(Area2D area, Vector2 direction, float distance, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        GatherOnWay(area, EndOf(Vector2.Zero, direction, distance));
        return hits.Count > 0 ? hits[0] : null;
    }

    public static void Sweep(Area2D area, Vector2 direction, float distance, List<Hit2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        GatherOnWay(area, EndOf(Vector2.Zero, direction, distance));
        found.Clear();
        found.AddRange(hits);
    }

    /// <summary>The collider in front at a point.</summary>
    public static Collider2D? FindAt(Vector2 point, LayerSet? layers = null, bool triggers = true)
    {
        FindAt(point, overlaps, layers, triggers);
        return overlaps.Count > 0 ? overlaps[0] : null;
    }

    /// <summary>Lists all colliders at a point, the one in front first.</summary>
    public static void FindAt(Vector2 point, List<Collider2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        found.Clear();
        foreach (var fixture in FindNear(point))
            if (Contains(fixture, point) && IsAsked((Collider2D)fixture.Tag) && !found.Contains((Collider2D)fixture.Tag))
                found.Add((Collider2D)fixture.Tag);
        found.Sort(byDepth);
    }

    /// <summary>The collider in front of those that overlap an area.</summary>
    public static Collider2D? FindIn(Area2D area, LayerSet? layers = null, bool triggers = true)
    {
        FindIn(area, overlaps, layers, triggers);
        return overlaps.Count > 0 ? overlaps[0] : null;
    }

    public static void FindIn(Area2D area, List<Collider2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Ask(layers, triggers);
        found.Clear();
        foreach (var shape in area.ToShapes())
            AddOverlaps(shape, PlaceOf(area), found);
        found.Sort(byDepth);
    }

    internal static void FindOverlaps(Collider2D collider, List<Collider2D> found, LayerSet? layers)
    {
        Ask(layers, triggers: true);
        found.Clear();
        foreach (var fixture in collider.Fixtures)
            AddOverlaps(fixture.Shape, fixture.Body.GetTransform(), found);
        found.Remove(collider);
        found.Sort(byDepth);
    }

    internal static bool Contains(Collider2D collider, Vector2 point)
    {
        foreach (var fixture in collider.Fixtures)
            if (Contains(fixture, point))
                return true;
        return false;
    }

    internal static Vector2 ClosestPoint(Collider2D collider, Vector2 point)
    {
        var closest = point;
        var shortest = float.PositiveInfinity;
        foreach (var fixture in collider.Fixtures)
        {
            if (Contains(fixture, point))
                return point;

            var (distance, _, found) = Measure(dot, new Native.Transform(point.ToNative(), 0), fixture);
            if (distance < shortest)
                (shortest, closest) = (distance, found.ToEngine());
        }

        return closest;
    }

    internal static AABB BoxOf(Fixture fixture)
    {
        var place = fixture.Body.GetTransform();
        fixture.Shape.ComputeAABB(out var box, ref place, 0);
        return box;
    }

    private static void Ask(LayerSet? layers, bool triggers, bool first = false)
    {
        Sync();
        (askedLayers, asksForTriggers, asksForFirst) = (layers ?? LayerSet.All, triggers, first);
    }

    private static bool IsAsked(Collider2D collider) =>
        (asksForTriggers || !collider.IsTrigger) && askedLayers.Contains(collider.Object.Layer);

    /// <summary>The library's rays pass through what they begin in, so that is looked up apart.</summary>
    private static void GatherOnLine(Vector2 from, Vector2 to)
    {
        hits.Clear();
        foreach (var fixture in FindNear(from))
            if (Contains(fixture, from) && IsAsked((Collider2D)fixture.Tag))
                hits.AddNearest(new Hit2D((Collider2D)fixture.Tag, from, Normalize(from - to), 0));
        if (from != to && !(asksForFirst && hits.Count > 0))
            World.RayCast(noteHit, from.ToNative(), to.ToNative());
        FinishHits(Vector2.Distance(from, to));
    }

    private static void GatherOnWay(Area2D area, Vector2 way)
    {
        hits.Clear();
        foreach (var shape in area.ToShapes())
        {
            var start = PlaceOf(area);
            shape.ComputeAABB(out var box, ref start, 0);
            var end = new AABB(box.LowerBound + way.ToNative(), box.UpperBound + way.ToNative());
            box.Combine(ref end);
            foreach (var fixture in FindNear(box))
                if (IsAsked((Collider2D)fixture.Tag))
                    Sweep(shape, start, way.ToNative(), fixture);
        }

        FinishHits(way.Length());
    }

    private static void Sweep(NativeShape shape, Native.Transform start, Native.Vector2 way, Fixture fixture)
    {
        var (place, angle) = (fixture.Body.GetTransform(), fixture.Body.Rotation);
        var input = new TOIInput
        {
            ProxyA = new DistanceProxy(fixture.Shape, 0),
            ProxyB = new DistanceProxy(shape, 0),
            SweepA = new Native.Sweep { C0 = place.p, C = place.p, A0 = angle, A = angle },
            SweepB = new Native.Sweep { C0 = start.p, C = start.p + way, A0 = start.q.Phase, A = start.q.Phase },
            TMax = 1,
        };
        TimeOfImpact.CalculateTimeOfImpact(out var impact, ref input);
        if (impact.State is not (TOIOutputState.Touching or TOIOutputState.Overlapped))
            return;

        var time = impact.State == TOIOutputState.Touching ? impact.T : 0;
        var there = start;
        there.p += way * time;
        var (distance, from, to) = Measure(shape, there, fixture);
        var normal = distance > 0 ? from - to : -way;
        hits.AddNearest(new Hit2D((Collider2D)fixture.Tag, to.ToEngine(), Normalize(normal.ToEngine()), time));
    }

    /// <summary>The distance of two shapes, and their nearest points.</summary>
    private static (float Distance, Native.Vector2 From, Native.Vector2 To) Measure(NativeShape shape, Native.Transform place, Fixture fixture)
    {
        var input = new DistanceInput
        {
            ProxyA = new DistanceProxy(shape, 0),
            ProxyB = new DistanceProxy(fixture.Shape, 0),
            TransformA = place,
            TransformB = fixture.Body.GetTransform(),
            UseRadii = true,
        };
        Distance.ComputeDistance(out var output, out _, input);
        return (output.Distance, output.PointA, output.PointB);
    }

    private static void FinishHits(float length)
    {
        for (var i = 0; i < hits.Count; i++)
            hits[i] = hits[i] with { Distance = hits[i].Distance * length };
        hits.Sort(byDistance);
    }

    private static void AddOverlaps(NativeShape shape, Native.Transform place, List<Collider2D> found)
    {
        shape.ComputeAABB(out var box, ref place, 0);
        foreach (var fixture in FindNear(box))
        {
            var (collider, other) = ((Collider2D)fixture.Tag, fixture.Body.GetTransform());
            if (IsAsked(collider) && !found.Contains(collider) && Overlap(shape, ref place, fixture.Shape, ref other))
                found.Add(collider);
        }
    }

    private static List<Fixture> FindNear(Vector2 point) => FindNear(new AABB(point.ToNative(), point.ToNative()));

    /// <summary>The shapes that may touch a box; good until the next call.</summary>
    private static List<Fixture> FindNear(AABB box)
    {
        near.Clear();
        World.QueryAABB(noteNear, ref box);
        return near;
    }

    private static bool Contains(Fixture fixture, Vector2 point)
    {
        var native = point.ToNative();
        return fixture.TestPoint(ref native);
    }

    private static Vector2 EndOf(Vector2 from, Vector2 direction, float distance) =>
        from + (Normalize(direction) * MathF.Min(distance, Farthest));

    private static Native.Transform PlaceOf(Area2D area) => new(area.Center.ToNative(), area.Angle);

    private static Vector2 Normalize(Vector2 vector) => vector == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(vector);
}
