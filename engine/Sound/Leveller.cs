namespace Engine;

/// <summary>
/// Keeps the sounds of a group from becoming too loud together. It follows them no faster than an ear does, so each blow keeps
/// its edge; what goes on after it is softer.
/// </summary>
internal sealed class Leveller(float decibels)
{
    private const float Memory = 0.4f; // seconds
    private const float Inaudible = 1e-9f;
    private const float BlockSeconds = (float)Mixer.BlockFrames / SoundClip.UsualRate;

    private readonly float most = MathF.Pow(10, decibels / 10);
    private readonly float[] sum = new float[Mixer.BlockFrames * 2];
    private float power;
    private float gain = 1;

    /// <summary>To which the group's sounds are added.</summary>
    public Span<float> Sum => sum;

    /// <summary>Whether it has nothing more to follow, until there are new sounds.</summary>
    public bool IsCalm => power < Inaudible;

    /// <summary>Adds them to the mix, and forgets them.</summary>
    public void AddTo(Span<float> block)
    {
        var heard = 0f;
        foreach (var sample in sum)
            heard += sample * sample / Mixer.BlockFrames;
        power += (heard - power) * BlockSeconds / Memory;

        var step = (MathF.Min(1, MathF.Sqrt(most / power)) - gain) / Mixer.BlockFrames;
        for (var i = 0; i < sum.Length; i += 2)
        {
            gain += step;
            block[i] += gain * sum[i];
            block[i + 1] += gain * sum[i + 1];
        }

        sum.AsSpan().Clear();
    }
}
