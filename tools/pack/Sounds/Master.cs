namespace Pack.Sounds;

/// <summary>What every sound goes through last, so that all are of one loudness.</summary>
internal static class Master
{
    public const float SoundLevel = -18;
    public const float MusicLevel = -24;

    private const float HighestPeak = -1.5f;

    /// <summary>Rounds off the peaks, which makes a blow fuller.</summary>
    public static void Thicken(Audio sound, float drive)
    {
        foreach (var channel in sound.Channels)
        {
            var loudest = channel.Max(MathF.Abs);
            for (var i = 0; i < channel.Length; i++)
                channel[i] = MathF.Tanh(drive * channel[i] / loudest);
        }
    }

    public static void Finish(Audio sound, Func<Audio, double> measure, float level)
    {
        const float lowestTone = 35;
        sound.Apply(() => new Filter(Pass.High, [lowestTone]));
        if (!sound.Loops)
            sound.Trim();
        sound.Scale(Decibel.ToFactor(level - measure(sound)));
        sound.Scale(Decibel.ToFactor(Math.Min(0, HighestPeak - Loudness.TruePeak(sound))));
    }
}

internal static class Decibel
{
    public static float ToFactor(double decibel) => (float)Math.Pow(10, decibel / 20);

    public static double Of(double factor) => 20 * Math.Log10(Math.Max(factor, 1e-9));
}
