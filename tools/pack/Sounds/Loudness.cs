namespace Pack.Sounds;

/// <summary>Loudness and peaks as broadcasters measure them (ITU-R BS.1770).</summary>
internal static class Loudness
{
    private const int Tenth = Audio.Rate / 10;
    private const int Reach = 6; // samples on each side that shape the curve

    private static readonly float[][] weights = Enumerable.Range(0, 4).Select(quarter =>
        Enumerable.Range(1 - Reach, 2 * Reach).Select(i => Weight((quarter / 4.0) - i)).ToArray()).ToArray();

    /// <summary>The whole sound's, in LUFS, without its silences.</summary>
    public static double Of(Audio sound)
    {
        var heard = Blocks(sound).Where(b => Level(b) > -70).ToList();
        if (heard.Count == 0)
            return -70;
        var gate = Level(heard.Average()) - 10;
        return Level(heard.Where(b => Level(b) > gate).Average());
    }

    /// <summary>That of its loudest 0.4 seconds, which tells better how a blow or a bell strikes us.</summary>
    public static double Loudest(Audio sound) => Level(Blocks(sound).Max());

    /// <summary>The highest point of the curve through the samples, in decibels.</summary>
    public static double TruePeak(Audio sound) => Decibel.Of(sound.Channels.Max(Peak));

    private static double Level(double power) => -0.691 + (10 * Math.Log10(power + 1e-12));

    /// <summary>The power of each 0.4 seconds, every 0.1.</summary>
    private static double[] Blocks(Audio sound)
    {
        var tenths = new double[Math.Max(4, sound.Length / Tenth)];
        foreach (var channel in sound.Channels)
            AddPower(channel, tenths);
        var weight = 2.0 / sound.Channels.Length; // both speakers play a single channel
        return Enumerable.Range(0, tenths.Length - 3)
            .Select(t => weight * (tenths[t] + tenths[t + 1] + tenths[t + 2] + tenths[t + 3]) / (4 * Tenth)).ToArray();
    }

    /// <summary>Adds up the squares of the samples, weighted as a head hears them.</summary>
    private static void AddPower(float[] channel, double[] tenths)
    {
        var head = new Biquad(1681.97, 0.7072, shelf: 3.99984);
        var ear = new Biquad(38.1355, 0.5003);
        for (var i = 0; i < Math.Min(channel.Length, tenths.Length * Tenth); i++)
        {
            var heard = ear.Next(head.Next(channel[i]));
            tenths[i / Tenth] += heard * heard;
        }
    }

    private static float Peak(float[] channel)
    {
        float peak = channel.Max(MathF.Abs), half = peak / 2;
        for (var i = 1; i < channel.Length; i++)
        {
            // Between two low samples the curve doesn't rise to a new peak.
            if (MathF.Abs(channel[i - 1]) < half && MathF.Abs(channel[i]) < half)
                continue;
            for (var quarter = 1; quarter < 4; quarter++)
                peak = Math.Max(peak, MathF.Abs(Between(channel, i - 1, quarter)));
        }

        return peak;
    }

    private static float Between(float[] channel, int i, int quarter)
    {
        float sum = 0;
        for (var w = 0; w < 2 * Reach; w++)
        {
            var at = i + w + 1 - Reach;
            if (at >= 0 && at < channel.Length)
                sum += channel[at] * weights[quarter][w];
        }

        return sum;
    }

    private static float Weight(double x)
    {
        if (x == 0)
            return 1;
        var window = 0.5 + (0.5 * Math.Cos(Math.PI * x / (Reach + 1)));
        return (float)(window * Math.Sin(Math.PI * x) / (Math.PI * x));
    }
}

/// <summary>A high shelf, or without one a high pass, as the loudness standard defines them.</summary>
internal sealed class Biquad
{
    private readonly double b0, b1, b2, a1, a2;
    private double x1, x2, y1, y2;

    public Biquad(double hertz, double sharp, double shelf = 0)
    {
        double k = Math.Tan(Math.PI * hertz / Audio.Rate), norm = 1 + (k / sharp) + (k * k);
        a1 = 2 * ((k * k) - 1) / norm;
        a2 = (1 - (k / sharp) + (k * k)) / norm;
        (b0, b1, b2) = (1, -2, 1);
        if (shelf == 0)
            return;
        double high = Math.Pow(10, shelf / 20), middle = Math.Pow(high, 0.49967);
        b0 = (high + (middle * k / sharp) + (k * k)) / norm;
        b1 = 2 * ((k * k) - high) / norm;
        b2 = (high - (middle * k / sharp) + (k * k)) / norm;
    }

    public double Next(double x)
    {
        var y = (b0 * x) + (b1 * x1) + (b2 * x2) - (a1 * y1) - (a2 * y2);
        (x2, x1, y2, y1) = (x1, x, y1, y);
        return y;
    }
}
