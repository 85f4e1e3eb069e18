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

    // By which share of the radius a step may miss the curve.
    private static int Steps(float share, float angle, float widest)
    {
        var step = 2 * MathF.Acos(1 - MathF.Min(share, widest));
        return Math.Max(1, (int)MathF.Ceiling((angle / step) - 0.01f));
    }
}
