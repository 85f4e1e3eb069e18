using System.Numerics;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;
using Native = nkast.Aether.Physics2D.Common;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;

namespace Engine;

/// <summary>Where something met a collider. The normal points away from it.</summary>
public readonly record struct Hit2D(Collider2D Collider, Vector2 Point, Vector2 Normal, float Distance);

// What lies where. All find what has just been moved, steps or no steps. Those that give one answer give the first: the
// nearest hit or, of those that overlap, the one in front.
public static partial class Physics2D
{
    private const float Farthest = 100_000;

    private static readonly List<Fixture> near = [];
    private static readonly List<Hit2D> hits = [];
    private static readonly List<Collider2D> overlaps = [];
    private static readonly CircleShape dot = new(0.0001f, 0);
    private static readonly QueryReportFixtureDelegate noteNear = static fixture =>
    {
        near.Add(fixture);
        return true;
    };

    private static readonly RayCastReportFixtureDelegate noteHit = static (fixture, point, normal, fraction) =>
    {
        AddHit(new Hit2D((Collider2D)fixture.Tag, point.ToEngine(), normal.ToEngine(), fraction));
        return 1;
    };

    /// <summary>The first collider on a ray.</summary>
    /// <param name="layers">All, unless given.</param>
    public static Hit2D? CastRay(Vector2 from, Vector2 direction, float distance = Farthest, LayerSet? layers = null, bool triggers = true)
    {
        CastRay(from, direction, hits, distance, layers, triggers);
        return First(hits);
    }

    /// <summary>Lists all colliders on a ray, the nearest first.</summary>
    public static void CastRay(Vector2 from, Vector2 direction, List<Hit2D> found, float distance = Farthest, LayerSet? layers = null, bool triggers = true) =>
        CastLine(from, from + (Normalize(direction) * MathF.Min(distance, Farthest)), found, layers, triggers);

    /// <summary>The first collider between two points.</summary>
    public static Hit2D? CastLine(Vector2 from, Vector2 to, LayerSet? layers = null, bool triggers = true)
    {
        CastLine(from, to, hits, layers, triggers);
        return First(hits);
    }

    public static void CastLine(Vector2 from, Vector2 to, List<Hit2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Sync();
        hits.Clear();
        var length = Vector2.Distance(from, to);
        foreach (var fixture in FindNear(new AABB(from.ToNative(), from.ToNative())))
            if (Contains(fixture, from))
                AddHit(new Hit2D((Collider2D)fixture.Tag, from, Normalize(from - to), 0));
        if (length > 0)
            World.RayCast(noteHit, from.ToNative(), to.ToNative());
        TakeHits(found, length, layers, triggers);
    }

    /// <summary>The first collider that an area would meet on its way.</summary>
    public static Hit2D? Sweep(Area2D area, Vector2 direction, float distance, LayerSet? layers = null, bool triggers = true)
    {
        Sweep(area, direction, distance, hits, layers, triggers);
        return First(hits);
    }

    public static void Sweep(Area2D area, Vector2 direction, float distance, List<Hit2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Sync();
        hits.Clear();
        var way = (Normalize(direction) * MathF.Min(distance, Farthest)).ToNative();
        foreach (var shape in area.ToShapes())
        {
            var start = PlaceOf(area);
            shape.ComputeAABB(out var box, ref start, 0);
            var end = new AABB(box.LowerBound + way, box.UpperBound + way);
            box.Combine(ref end);
            foreach (var fixture in FindNear(box))
                Sweep(shape, start, way, fixture);
        }

        TakeHits(found, way.Length(), layers, triggers);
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
        Sync();
        found.Clear();
        foreach (var fixture in FindNear(new AABB(point.ToNative(), point.ToNative())))
            if (IsAsked(fixture, found, layers, triggers) && Contains(fixture, point))
                found.Add((Collider2D)fixture.Tag);
        found.Sort(inFront);
    }

    /// <summary>The collider in front of those that overlap an area.</summary>
    public static Collider2D? FindIn(Area2D area, LayerSet? layers = null, bool triggers = true)
    {
        FindIn(area, overlaps, layers, triggers);
        return overlaps.Count > 0 ? overlaps[0] : null;
    }

    public static void FindIn(Area2D area, List<Collider2D> found, LayerSet? layers = null, bool triggers = true)
    {
        Sync();
        found.Clear();
        var place = PlaceOf(area);
        foreach (var shape in area.ToShapes())
            FindOverlaps(shape, place, found, layers, triggers);
        found.Sort(inFront);
    }

    internal static void FindOverlaps(Collider2D collider, List<Collider2D> found, LayerSet layers)
    {
        found.Clear();
        foreach (var fixture in collider.Fixtures)
            FindOverlaps(fixture.Shape, fixture.Body.GetTransform(), found, layers, triggers: true);
        found.Remove(collider);
        found.Sort(inFront);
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

    private static readonly Comparison<Collider2D> inFront = static (a, b) =>
        (a.Transform.Position.Z, a.InstanceId).CompareTo((b.Transform.Position.Z, b.InstanceId));

    private static readonly Comparison<Hit2D> byDistance = static (a, b) =>
        (a.Distance, a.Collider.InstanceId).CompareTo((b.Distance, b.Collider.InstanceId));

    /// <summary>The shapes whose surroundings touch a box; good until the next call.</summary>
    private static List<Fixture> FindNear(AABB box)
    {
        near.Clear();
        World.QueryAABB(noteNear, ref box);
        return near;
    }

    private static void FindOverlaps(NativeShape shape, Native.Transform place, List<Collider2D> found, LayerSet? layers, bool triggers)
    {
        shape.ComputeAABB(out var box, ref place, 0);
        foreach (var fixture in FindNear(box))
        {
            var other = fixture.Body.GetTransform();
            if (IsAsked(fixture, found, layers, triggers) && Overlap(shape, ref place, fixture.Shape, ref other))
                found.Add((Collider2D)fixture.Tag);
        }
    }

    private static bool IsAsked(Fixture fixture, List<Collider2D> found, LayerSet? layers, bool triggers)
    {
        var collider = (Collider2D)fixture.Tag;
        return IsAsked(collider, layers, triggers) && !found.Contains(collider);
    }

    private static bool IsAsked(Collider2D collider, LayerSet? layers, bool triggers) =>
        (triggers || !collider.IsTrigger) && (layers ?? LayerSet.All).Contains(collider.Object.Layer);

    private static bool Contains(Fixture fixture, Vector2 point)
    {
        var native = point.ToNative();
        return fixture.TestPoint(ref native);
    }

    private static void Sweep(NativeShape shape, Native.Transform start, Native.Vector2 way, Fixture fixture)
    {
        var place = fixture.Body.GetTransform();
        var input = new TOIInput
        {
            ProxyA = new DistanceProxy(fixture.Shape, 0),
            ProxyB = new DistanceProxy(shape, 0),
            SweepA = new Native.Sweep { C = place.p, C0 = place.p, A = fixture.Body.Rotation, A0 = fixture.Body.Rotation },
            SweepB = new Native.Sweep { C0 = start.p, C = start.p + way, A = start.q.Phase, A0 = start.q.Phase },
            TMax = 1,
        };
        TimeOfImpact.CalculateTimeOfImpact(out var impact, ref input);
        if (impact.State is not (TOIOutputState.Touching or TOIOutputState.Overlapped))
            return;

        var time = impact.State == TOIOutputState.Touching ? impact.T : 0;
        var there = start;
        there.p += way * time;
        var (distance, from, to) = Measure(shape, there, fixture);
        var normal = distance > 0 ? (from - to).ToEngine() : -way.ToEngine();
        AddHit(new Hit2D((Collider2D)fixture.Tag, to.ToEngine(), Normalize(normal), time));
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

    /// <summary>Of a collider's several shapes, the nearest counts. Distances are fractions of the way until they are handed out.</summary>
    private static void AddHit(Hit2D hit)
    {
        for (var i = 0; i < hits.Count; i++)
        {
            if (hits[i].Collider != hit.Collider)
                continue;

            if (hit.Distance < hits[i].Distance)
                hits[i] = hit;
            return;
        }

        hits.Add(hit);
    }

    private static void TakeHits(List<Hit2D> found, float length, LayerSet? layers, bool triggers)
    {
        if (found != hits)
            found.Clear();
        var count = hits.Count;
        for (var i = 0; i < count; i++)
            if (IsAsked(hits[i].Collider, layers, triggers))
                found.Add(hits[i] with { Distance = hits[i].Distance * length });
        if (found == hits)
            hits.RemoveRange(0, count);
        found.Sort(byDistance);
    }

    private static Hit2D? First(List<Hit2D> found) => found.Count > 0 ? found[0] : null;

    private static Native.Transform PlaceOf(Area2D area) => new(area.Center.ToNative(), area.Angle);

    private static Vector2 Normalize(Vector2 vector) => vector == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(vector);
}
