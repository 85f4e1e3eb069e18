using System.Numerics;

namespace Pack.Solids;

/// <summary>A closed surface that nobody looks through. What lies inside it needs no triangles.</summary>
internal sealed class Cover
{
    // Points are looked at a little before their triangle, on the side from which it's seen.
    private const float Before = 0.001f;

    private readonly Vector3 low, high;
    private readonly Vector3[] corners;

    public Cover(Surface surface)
    {
        low = surface.Positions.Aggregate(Vector3.Min);
        high = surface.Positions.Aggregate(Vector3.Max);
        corners = surface.Triangles.Select(corner => Leant(surface.Positions[corner])).ToArray();
    }

    /// <summary>The surface without the triangles that lie wholly inside one of the covers.</summary>
    public static Surface Uncovered(Surface surface, IReadOnlyList<Cover> covers)
    {
        var result = new Surface();
        result.Positions.AddRange(surface.Positions);
        result.Normals.AddRange(surface.Normals);
        foreach (var triangle in surface.Triangles.Chunk(3))
        {
            Vector3 a = surface.Positions[triangle[0]], b = surface.Positions[triangle[1]], c = surface.Positions[triangle[2]];
            if (!covers.Any(cover => cover.Hides(a, b, c)))
                result.Triangles.AddRange(triangle);
        }

        return result;
    }

    private bool Hides(Vector3 a, Vector3 b, Vector3 c)
    {
        var before = Vector3.Normalize(Vector3.Cross(b - a, c - a)) * Before;
        return Holds(a + before) && Holds(b + before) && Holds(c + before) && Holds(((a + b + c) / 3) + before)
            && Holds(((a + b) / 2) + before) && Holds(((b + c) / 2) + before) && Holds(((c + a) / 2) + before);
    }

    // Inside, the way straight up leaves the surface once more than it enters it.
    private bool Holds(Vector3 point)
    {
        if (Vector3.Clamp(point, low, high) != point)
            return false;

        point = Leant(point);
        var leaves = 0;
        for (var i = 0; i < corners.Length; i += 3)
            leaves += Crossing(point, corners[i], corners[i + 1], corners[i + 2]);
        return leaves != 0;
    }

    private static int Crossing(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        float first = Side(a, b, point), second = Side(b, c, point), third = Side(c, a, point);
        if (first > 0 != second > 0 || second > 0 != third > 0)
            return 0;

        var height = ((first * c.Y) + (second * a.Y) + (third * b.Y)) / (first + second + third);
        return height < point.Y ? 0 : first > 0 ? 1 : -1;
    }

    private static float Side(Vector3 a, Vector3 b, Vector3 point) =>
        ((b.X - a.X) * (point.Z - a.Z)) - ((b.Z - a.Z) * (point.X - a.X));

    // Slightly askew, ways up don't run along the edges of upright things.
    private static Vector3 Leant(Vector3 point) => point + (new Vector3(0.0137f, 0, 0.0291f) * point.Y);
}
