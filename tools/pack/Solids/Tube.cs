using System.Numerics;

namespace Pack.Solids;

/// <summary>A round bar along a line in space, with round ends.</summary>
internal static class Tube
{
    /// <summary>The radius goes from one end's to the other's. A smooth line curves through its points.</summary>
    public static Surface Of(IReadOnlyList<Vector3> line, bool smooth, float start, float end, int sides, Fineness fineness)
    {
        var ring = Drawing.IsRing(line);
        var spine = smooth && line.Count > 2 ? fineness.Thinned(Curve(line, ring)) : line.ToList();
        var surface = new Surface();
        sides = fineness.Sides(MathF.Max(start, end), sides);

        var rows = 0;
        var side = Vector3.Zero;
        for (var i = 0; i < spine.Count; i++)
        {
            var along = Direction(spine, i, ring);
            side = Vector3.Normalize(Beside(along, side));
            var radius = float.Lerp(start, end, (float)i / (spine.Count - 1));
            foreach (var lean in Leans(i, spine.Count, ring, fineness.Steps(radius, MathF.PI / 2)))
            {
                AddRing(surface, spine[i], along, side, radius, lean, sides);
                rows++;
            }
        }

        surface.Weave(0, rows, sides + 1);
        return surface;
    }

    // The ends are half balls: rings whose normals lean out more and more.
    private static IEnumerable<float> Leans(int i, int count, bool ring, int steps)
    {
        if (ring || (i > 0 && i < count - 1))
            return [0];

        var leans = Enumerable.Range(0, steps + 1).Select(step => MathF.PI / 2 * step / steps);
        return i == 0 ? leans.Reverse().Select(lean => -lean) : leans;
    }

    private static void AddRing(Surface surface, Vector3 centre, Vector3 along, Vector3 side, float radius, float lean, int sides)
    {
        var other = Vector3.Cross(along, side);
        var (outwards, across) = MathF.SinCos(lean);
        for (var i = 0; i <= sides; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * i / sides);
            var normal = (((side * cosine) + (other * sine)) * across) + (along * outwards);
            surface.Add(centre + (normal * radius), normal);
        }
    }

    private static Vector3 Direction(List<Vector3> spine, int i, bool ring)
    {
        var last = spine.Count - 1;
        var before = i > 0 ? spine[i - 1] : ring ? spine[last - 1] : spine[0];
        var after = i < last ? spine[i + 1] : ring ? spine[1] : spine[last];
        return Vector3.Normalize(after - before);
    }

    // Carries the side over from ring to ring, so that the bar doesn't twist.
    private static Vector3 Beside(Vector3 along, Vector3 side)
    {
        if (side == Vector3.Zero)
            side = MathF.Abs(along.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX;
        return side - (along * Vector3.Dot(side, along));
    }

    private static List<Vector3> Curve(IReadOnlyList<Vector3> line, bool ring)
    {
        const int steps = 8;
        var last = line.Count - 1;
        var curve = new List<Vector3>();
        for (var i = 0; i < last; i++)
        {
            var before = i > 0 ? line[i - 1] : ring ? line[last - 1] : line[0];
            var after = i + 2 <= last ? line[i + 2] : ring ? line[1] : line[last];
            for (var step = 0; step < steps; step++)
                curve.Add(CatmullRom(before, line[i], line[i + 1], after, (float)step / steps));
        }

        curve.Add(line[last]);
        return curve;
    }

    private static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * ((2 * b) + ((c - a) * t) + (((2 * a) - (5 * b) + (4 * c) - d) * t * t) + (((3 * b) - a - (3 * c) + d) * t * t * t));
}
