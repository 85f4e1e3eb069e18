namespace Pack.Sounds;

/// <summary>Samples for one speaker or two.</summary>
internal sealed class Audio(float[][] channels, bool loops)
{
    public const int Rate = 44100;

    public readonly bool Loops = loops;

    public float[][] Channels { get; private set; } = channels;

    public int Length => Channels[0].Length;

    public static int Samples(double seconds) => (int)Math.Round(seconds * Rate);

    public void Scale(float by)
    {
        foreach (var channel in Channels)
            for (var i = 0; i < channel.Length; i++)
                channel[i] *= by;
    }

    /// <summary>Runs an effect over each channel.</summary>
    public void Apply(Func<Effect> make)
    {
        foreach (var channel in Channels)
            make().Run(channel, Loops);
    }

    /// <summary>Cuts off what nobody hears any more, and fades the end out.</summary>
    public void Trim()
    {
        const float silence = 0.001f;
        var loudest = Channels.Max(c => c.Max(MathF.Abs));
        var last = Channels.Max(c => Array.FindLastIndex(c, s => MathF.Abs(s) > silence * loudest));
        var length = Math.Min(Length, last + Samples(0.02));
        Channels = Channels.Select(c => c[..length]).ToArray();
        foreach (var channel in Channels)
            Edge.FadeOut(channel, 0.02f);
    }
}
