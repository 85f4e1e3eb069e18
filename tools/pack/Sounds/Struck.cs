namespace Pack.Sounds;

/// <summary>One of the tones in which a struck thing rings: a multiple of its pitch, how loud, for how long.</summary>
internal readonly record struct Partial(float Multiple, float Volume, float Seconds);

/// <summary>Bars, skins, bells and plucked strings: partials that die away, each in its time.</summary>
internal static class Struck
{
    /// <summary>A string plucked near its end: many partials, the high ones soon gone.</summary>
    public static readonly Partial[] String = Enumerable.Range(1, 28).Select(n => new Partial(
        n * MathF.Sqrt(1 + (0.0002f * n * n)),
        MathF.Sin(n * MathF.PI * 0.23f) / MathF.Pow(n, 1.3f),
        1.6f / (1 + (0.06f * n * n)))).ToArray();

    public static float Seconds(Partial[] partials, float hertz) =>
        partials.Max(p => p.Seconds) * Shortness(hertz);

    public static float[] Ring(Partial[] partials, float[] pitch)
    {
        var sound = new float[pitch.Length];
        var cycles = Source.Cycles(pitch, loops: false);
        foreach (var partial in partials)
            if (partial.Multiple * pitch.Max() < 16000)
                Add(partial, cycles, Shortness(pitch[0]), sound);
        return sound;
    }

    private static void Add(Partial partial, double[] cycles, float shortness, float[] sound)
    {
        var volume = partial.Volume;
        var keep = MathF.Pow(0.001f, 1 / (partial.Seconds * shortness * Audio.Rate));
        for (var i = 0; i < sound.Length && MathF.Abs(volume) > 0.00003f; i++, volume *= keep)
            sound[i] += volume * Source.Sine(partial.Multiple * cycles[i]);
    }

    // Small things ring shorter than large ones. The times are those at A4.
    private static float Shortness(float hertz) => MathF.Sqrt(440 / hertz);
}
