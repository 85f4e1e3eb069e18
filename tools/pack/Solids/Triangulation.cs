using System.Numerics;

namespace Pack.Solids;

/// <summary>Cuts a flat outline with holes into triangles, ear by ear.</summary>
internal static class Triangulation
{
    /// <summary>Three points a triangle. The outline runs counterclockwise, the holes clockwise.</summary>
    public static List<Vector2> Of(IReadOnlyList<Vector2> outline, IEnumerable<IReadOnlyList<Vector2>> holes)
    {
        var ring = outline.ToList();
        foreach (var hole in holes.OrderByDescending(hole => hole.Max(point => point.X)))
            Join(ring, hole);

        var triangles = new List<Vector2>();
        while (ring.Count > 2)
        {
            var ear = FindEar(ring);
            triangles.AddRange([At(ring, ear - 1), ring[ear], At(ring, ear + 1)]);
            ring.RemoveAt(ear);
        }

        return triangles;
    }

    // A cut from the ring to the hole and back makes one ring of both.
    private static void Join(List<Vector2> ring, IReadOnlyList<Vector2> hole)
    {
        var start = Enumerable.Range(0, hole.Count).MaxBy(i => hole[i].X);
        var bridge = Enumerable.Range(0, ring.Count)
            .Where(i => ring[i].X > hole[start].X && IsBeside(ring, i, hole[start]) && IsClear(ring, hole[start], ring[i]))
            .MinBy(i => Vector2.DistanceSquared(ring[i], hole[start]));
        var way = Enumerable.Range(0, hole.Count + 1).Select(i => hole[(start + i) % hole.Count]);
        ring.InsertRange(bridge + 1, way.Append(ring[bridge]).ToList());
    }

    // Where several cuts meet, the ring comes by several times: only once on the side of the point.
    private static bool IsBeside(List<Vector2> ring, int i, Vector2 point)
    {
        Vector2 before = At(ring, i - 1), here = ring[i], after = At(ring, i + 1);
        var (isLeftBefore, isLeftAfter) = (Side(before, here, point) > 0, Side(here, after, point) > 0);
        return Side(before, here, after) > 0 ? isLeftBefore && isLeftAfter : isLeftBefore || isLeftAfter;
    }

    private static bool IsClear(List<Vector2> ring, Vector2 from, Vector2 to) =>
        !Enumerable.Range(0, ring.Count).Any(i => Crosses(from, to, ring[i], At(ring, i + 1)));

    private static bool Crosses(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
        Side(a, b, c) * Side(a, b, d) < 0 && Side(c, d, a) * Side(c, d, b) < 0;

    private static int FindEar(List<Vector2> ring)
    {
        for (var i = 0; i < ring.Count; i++)
            if (IsEar(ring, i))
                return i;

        // Only points on one line are left, or the outline crosses itself.
        return Enumerable.Range(0, ring.Count).MaxBy(i => Side(At(ring, i - 1), ring[i], At(ring, i + 1)));
    }

    private static bool IsEar(List<Vector2> ring, int i)
    {
        Vector2 a = At(ring, i - 1), b = ring[i], c = At(ring, i + 1);
        return Side(a, b, c) > 0 && !ring.Any(point => point != a && point != b && point != c && Holds(a, b, c, point));
    }

    private static bool Holds(Vector2 a, Vector2 b, Vector2 c, Vector2 point) =>
        Side(a, b, point) >= 0 && Side(b, c, point) >= 0 && Side(c, a, point) >= 0;

    // Positive when the point lies to the left of the way from a to b.
    private static float Side(Vector2 a, Vector2 b, Vector2 point) =>
        ((b.X - a.X) * (point.Y - a.Y)) - ((b.Y - a.Y) * (point.X - a.X));

    private static Vector2 At(List<Vector2> ring, int i) => ring[(i + ring.Count) % ring.Count];
}
