using System.Numerics;

namespace Pack.Solids;

/// <summary>A box whose edges and corners are rounded: a ball cut into eight, and the pieces drawn apart.</summary>
internal static class Box
{
    public static Surface Of(Vector3 size, float bevel, Fineness fineness)
    {
        var surface = new Surface();
        var core = (size / 2) - new Vector3(bevel);
        var steps = bevel > 0 ? fineness.Steps(bevel, MathF.PI / 2) : 1;
        var around = Enumerable.Range(0, 4).SelectMany(corner => Quarter(corner, steps)).Append((0f, MathF.PI / 4)).ToList();
        var upwards = Quarter(-1, steps).Concat(Quarter(0, steps)).ToList();
        foreach (var (rise, middle) in upwards)
            foreach (var (turn, corner) in around)
            {
                var normal = Direction(turn, rise);
                var side = new Vector3(MathF.Sign(MathF.Cos(corner)), MathF.Sign(middle), MathF.Sign(MathF.Sin(corner)));
                surface.Add((core * side) + (normal * bevel), normal);
            }

        surface.Weave(0, upwards.Count, around.Count);
        AddEnd(surface, 0, steps + 1);
        AddEnd(surface, surface.Positions.Count - around.Count, steps + 1);
        return surface;
    }

    private static void AddEnd(Surface surface, int first, int step)
    {
        surface.AddTriangle(first, first + step, first + (2 * step));
        surface.AddTriangle(first, first + (2 * step), first + (3 * step));
    }

    // The angles of a quarter turn, each with the one in its middle.
    private static IEnumerable<(float Angle, float Middle)> Quarter(int quarter, int steps) =>
        Enumerable.Range(0, steps + 1).Select(i => (MathF.PI / 2 * (quarter + ((float)i / steps)), MathF.PI / 2 * (quarter + 0.5f)));

    private static Vector3 Direction(float turn, float rise)
    {
        var (sine, cosine) = MathF.SinCos(turn);
        var (up, level) = MathF.SinCos(rise);
        return new Vector3(cosine * level, up, sine * level);
    }
}
