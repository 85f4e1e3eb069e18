using System.Numerics;

namespace Pack.Solids;

/// <summary>Flat outlines made thick along z, with rounded edges. Outlines within others are holes.</summary>
internal static class Extrusion
{
    public static Surface Of(IEnumerable<Contour> outlines, float depth, float bevel, Fineness fineness)
    {
        var surface = new Surface();
        var all = outlines.ToList();
        var bends = Bends(depth / 2, bevel, bevel > 0 ? fineness.Steps(bevel, MathF.PI / 2) : 0);
        foreach (var outline in all.Where(outline => Depth(outline, all) % 2 == 0))
        {
            var holes = all.Where(other => Depth(other, all) == Depth(outline, all) + 1 && Holds(outline, other.Points[0]));
            AddBody(surface, outline.Counterclockwise(), holes.Select(hole => hole.Counterclockwise().Reversed()).ToList(), bends, bevel);
        }

        return surface;
    }

    private static void AddBody(Surface surface, Contour outline, List<Contour> holes, List<(float Angle, float Z)> bends, float bevel)
    {
        foreach (var contour in holes.Prepend(outline))
            AddSides(surface, contour.Knots(), bends, bevel);

        var face = Triangulation.Of(Inset(outline, bevel), holes.Select(hole => Inset(hole, bevel)));
        AddFace(surface, face, bends[^1].Z + bevel);
        AddFace(surface, face, bends[0].Z - bevel);
    }

    private static void AddSides(Surface surface, List<Knot> knots, List<(float Angle, float Z)> bends, float bevel)
    {
        var first = surface.Positions.Count;
        foreach (var (angle, z) in bends)
        {
            var (sine, cosine) = MathF.SinCos(angle);
            foreach (var knot in knots)
                surface.Add(new(knot.Point - (knot.Miter * (bevel * (1 - cosine))), z + (bevel * sine)), new(knot.Normal * cosine, sine));
        }

        surface.Weave(first, bends.Count, knots.Count);
    }

    // From the back to the front: how far the normals lean, and round which depth.
    private static List<(float Angle, float Z)> Bends(float half, float bevel, int steps)
    {
        var front = Enumerable.Range(0, steps + 1).Select(i => (Angle: MathF.PI / 2 * i / Math.Max(1, steps), Z: half - bevel)).ToList();
        return front.AsEnumerable().Reverse().Select(bend => (-bend.Angle, -bend.Z)).Concat(front).ToList();
    }

    private static void AddFace(Surface surface, List<Vector2> triangles, float z)
    {
        var normal = new Vector3(0, 0, MathF.Sign(z));
        foreach (var corners in triangles.Chunk(3))
        {
            var added = corners.Select(corner => surface.Add(new(corner, z), normal)).ToArray();
            surface.AddTriangle(added[0], added[1], added[2]);
        }
    }

    private static List<Vector2> Inset(Contour contour, float distance) =>
        contour.Knots().Select(knot => knot.Point - (knot.Miter * distance)).Distinct().ToList();

    // How many other outlines stand around this one.
    private static int Depth(Contour outline, List<Contour> all) =>
        all.Count(other => other != outline && Holds(other, outline.Points[0]));

    private static bool Holds(Contour outline, Vector2 point)
    {
        var inside = false;
        var points = outline.Points;
        for (int i = 0, before = points.Count - 1; i < points.Count; before = i++)
            if (points[i].Y > point.Y != points[before].Y > point.Y &&
                point.X < ((points[before].X - points[i].X) * (point.Y - points[i].Y) / (points[before].Y - points[i].Y)) + points[i].X)
                inside = !inside;
        return inside;
    }
}
