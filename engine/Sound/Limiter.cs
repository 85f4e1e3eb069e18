namespace Engine;

/// <summary>
/// Makes the whole mix softer where it would be too loud for the device, which crackles otherwise. It hands out each block
/// when it knows the next one, so that it is down in time.
/// </summary>
internal sealed class Limiter
{
    /// <summary>The loudest that comes out.</summary>
    public const float Ceiling = 0.98f;

    private const float RisePerBlock = 0.02f; // back to the full volume within a third of a second

    private readonly float[] held = new float[Mixer.BlockFrames * 2];
    private float heldLimit = 1;
    private float gain = 1;

    /// <summary>Replaces a block with the one before it.</summary>
    public void Hold(Span<float> block)
    {
        var peak = 0f;
        foreach (var sample in block)
            peak = Math.Max(peak, Math.Abs(sample));

        var limit = peak > Ceiling ? Ceiling / peak : 1;
        var end = Math.Min(Math.Min(heldLimit, limit), gain + RisePerBlock);
        var step = (end - gain) / Mixer.BlockFrames;
        for (var i = 0; i < block.Length; i++)
        {
            (block[i], held[i]) = (held[i] * gain, block[i]);
            if (i % 2 == 1)
                gain += step;
        }

        (gain, heldLimit) = (end, limit);
    }
}
