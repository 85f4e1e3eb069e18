using System.Numerics;

namespace Pack.Solids;

/// <summary>The basic shapes, each around its own centre. Edges are rounded by a bevel.</summary>
internal static class Shapes
{
    public static Surface Cylinder(float bottom, float top, float height, float bevel, int sides, Fineness fineness)
    {
        var half = height / 2;
        Vector2[] corners = [new(0, -half), new(bottom, -half), new(top, half), new(0, half)];
        var profile = new Contour(corners.Distinct().ToList(), false);
        return Lathe(profile.Rounded(bevel, fineness), sides, fineness);
    }

    public static Surface Sphere(float radius, int sides, Fineness fineness)
    {
        var steps = Math.Max(fineness.FewestRings, fineness.Sides(radius) / 2);
        var profile = Enumerable.Range(0, steps + 1).Select(i => Around((MathF.PI * i / steps) - (MathF.PI / 2)) * radius);
        return Lathe(new Contour(profile.ToList(), false) { IsRound = true }, sides, fineness);
    }

    public static Surface Torus(float radius, float thickness, int sides, Fineness fineness)
    {
        var steps = fineness.Sides(thickness);
        var profile = Enumerable.Range(0, steps).Select(i => new Vector2(radius, 0) + (Around(MathF.Tau * i / steps) * thickness));
        return Lathe(new Contour(profile.ToList(), true) { IsRound = true }, sides, fineness);
    }

    /// <summary>Turns a profile (distance from the axis, height) round the upright axis. 0 sides: as many as it needs.</summary>
    /// <remarks>The distances reach the flat sides, so that four sides make a box.</remarks>
    public static Surface Lathe(Contour profile, int sides, Fineness fineness)
    {
        sides = fineness.Sides(profile.Points.Max(point => point.X), sides);

        var toCorner = 1 / MathF.Cos(MathF.PI / sides);
        var surface = new Surface();
        var knots = profile.Knots();
        foreach (var (point, normal) in knots.Select(AtPole))
            for (var i = 0; i <= sides; i++)
            {
                var around = Around(MathF.Tau * ((i % sides) + 0.5f) / sides); // ends in the very points where it began
                surface.Add(Turned(point with { X = point.X * toCorner }, around), Turned(normal, around));
            }

        surface.Weave(0, knots.Count, sides + 1);
        return surface;
    }

    /// <summary>A flat field of cells, facing up.</summary>
    public static Surface Grid(float width, float depth, int columns, int rows)
    {
        var surface = new Surface();
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
                surface.Add(new(((float)column / columns * width) - (width / 2), 0, ((float)row / rows * depth) - (depth / 2)), Vector3.UnitY);
        surface.Weave(0, rows + 1, columns + 1);
        return surface;
    }

    private static Vector3 Turned(Vector2 flat, Vector2 around) => new(flat.X * around.X, flat.Y, flat.X * around.Y);

    // Where a round top reaches the axis, it's level.
    private static (Vector2 Point, Vector2 Normal) AtPole(Knot knot) =>
        (knot.Point, knot.Point.X < 1e-5f && MathF.Abs(knot.Normal.Y) > 0.8f ? new(0, MathF.Sign(knot.Normal.Y)) : knot.Normal);

    private static Vector2 Around(float angle)
    {
        var (sine, cosine) = MathF.SinCos(angle);
        return new Vector2(cosine, sine);
    }
}
