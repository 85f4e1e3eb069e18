using System.Numerics;

namespace Pack.Solids;

/// <summary>Into how many straight steps curves are cut.</summary>
/// <param name="Tolerance">By how much a step may miss its curve, in world units.</param>
internal sealed record Fineness(float Tolerance)
{
    /// <summary>Steps along a rounded edge. A small one is a single step, which its normals make look round.</summary>
    public int Steps(float radius, float angle) => Steps(Tolerance / radius, angle, widest: 0.3f);

    /// <summary>Sides of a full circle: a multiple of four, so that it reaches its full width and depth.</summary>
    /// <remarks>They are finer than edges: their corners show against what lies behind, and in the light on a ball.</remarks>
    public int Sides(float radius) => (Steps(Tolerance * 0.75f / radius, MathF.Tau, widest: 0.2f) + 3) / 4 * 4;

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
