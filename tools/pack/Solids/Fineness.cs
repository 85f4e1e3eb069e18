using System.Numerics;

namespace Pack.Solids;

/// <summary>Into how many straight steps curves are cut.</summary>
/// <param name="Tolerance">By how much a step may miss its curve, in the shape's own units.</param>
internal sealed record Fineness(float Tolerance)
{
    public static readonly Fineness Usual = new(0.011f);

    /// <summary>For solids that are seen small. Their tolerances are in world units, so shapes that are scaled up stay finer.</summary>
    public static readonly Fineness[] Coarser =
    [
        new(0.028f) { IsForFar = true },
        new(0.055f) { IsForFar = true },
        new(0.09f) { IsForFar = true },
        new(0.16f) { IsForFar = true, HasOutlines = false },
    ];

    /// <summary>The fewest steps of a ball from pole to pole.</summary>
    public int FewestRings => IsForFar ? 3 : 4;

    /// <summary>Very small, they would be thinner than half a pixel.</summary>
    public bool HasOutlines { get; private init; } = true;

    private bool IsForFar { get; init; }

    /// <summary>For a shape that is put there.</summary>
    public Fineness In(in Matrix4x4 place) =>
        IsForFar ? this with { Tolerance = MathF.Max(Usual.Tolerance, Tolerance / MathF.Cbrt(MathF.Abs(place.GetDeterminant()))) } : this;

    /// <summary>Steps along a rounded edge. A small one is a single step, which its normals make look round.</summary>
    public int Steps(float radius, float angle) => Steps(Tolerance / radius, angle, widest: 0.3f);

    /// <summary>Sides of a full circle: a multiple of four, so that it reaches its full width and depth.</summary>
    /// <remarks>They are finer than edges: their corners show against what lies behind, and in the light on a ball.</remarks>
    public int Sides(float radius) => (Steps(Tolerance * 0.75f / radius, MathF.Tau, widest: IsForFar ? 0.3f : 0.2f) + 3) / 4 * 4;

    /// <param name="wanted">What the solid asks for, or 0. Seen small, many are a circle, few a shape of their own.</param>
    public int Sides(float radius, int wanted)
    {
        if (wanted == 0)
            return Sides(radius);
        return IsForFar && wanted > 8 ? Math.Min(wanted, Sides(radius)) : wanted;
    }

    /// <summary>Leaves out the points that a finely drawn curve doesn't need.</summary>
    public List<Vector3> Thinned(IReadOnlyList<Vector3> line)
    {
        var result = new List<Vector3> { line[0] };
        for (int last = 0, i = 1; i < line.Count; i++)
            if (i == line.Count - 1 || !IsStep(line, last, i + 1))
                result.Add(line[last = i]);
        return result;
    }

    // A longer step would miss the points between, or turn so far that the curve looks like a corner.
    private bool IsStep(IReadOnlyList<Vector3> line, int from, int to)
    {
        const float widestTurn = 0.87f; // the cosine of 30 degrees
        var along = Vector3.Normalize(line[to] - line[from]);
        if (Vector3.Dot(Vector3.Normalize(line[from + 1] - line[from]), Vector3.Normalize(line[to] - line[to - 1])) < widestTurn)
            return false;

        for (var i = from + 1; i < to; i++)
            if (Vector3.Cross(line[i] - line[from], along).Length() > Tolerance / 2)
                return false;
        return true;
    }

    // By which share of the radius a step may miss the curve.
    private static int Steps(float share, float angle, float widest)
    {
        var step = 2 * MathF.Acos(1 - MathF.Min(share, widest));
        return Math.Max(1, (int)MathF.Ceiling((angle / step) - 0.01f));
    }
}
