namespace Pack.Solids;

/// <summary>Into how many straight steps curves are cut.</summary>
/// <param name="Tolerance">By how much a step may miss its curve, in world units.</param>
internal sealed record Fineness(float Tolerance)
{
    public int Steps(float radius, float angle)
    {
        var step = 2 * MathF.Acos(1 - MathF.Min(Tolerance / MathF.Max(radius, 1e-6f), 0.2f));
        return Math.Max(1, (int)MathF.Ceiling((angle / step) - 0.01f));
    }

    /// <summary>Sides of a full circle: a multiple of four, so that it reaches its full width and depth.</summary>
    public int Sides(float radius) => (Steps(radius, MathF.Tau) + 3) / 4 * 4;
}
