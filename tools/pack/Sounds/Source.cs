namespace Pack.Sounds;

/// <summary>The raw tones and noises that instruments are made of.</summary>
internal static class Source
{
    private const int TableSize = 4096;

    private static readonly float[] sineTable =
        Enumerable.Range(0, TableSize + 1).Select(i => (float)Math.Sin(2 * Math.PI * i / TableSize)).ToArray();

    public static float Sine(double cycles)
    {
        var place = (cycles - Math.Floor(cycles)) * TableSize;
        var i = (int)place;
        return sineTable[i] + ((float)(place - i) * (sineTable[i + 1] - sineTable[i]));
    }

    public static float[] Sine(float[] pitch, bool loops) => Array.ConvertAll(Cycles(pitch, loops), Sine);

    public static float[] Triangle(float[] pitch, bool loops) =>
        Array.ConvertAll(Cycles(pitch, loops), c => 1 - (4 * MathF.Abs(Part(c + 0.25) - 0.5f)));

    public static float[] Saw(float[] pitch, bool loops) => Sharp(pitch, loops, (cycles, step) =>
        (2 * Part(cycles + 0.5)) - 1 - Corner(Part(cycles + 0.5), step));

    public static float[] Square(float[] pitch, bool loops) => Sharp(pitch, loops, (cycles, step) =>
        (Part(cycles) < 0.5f ? 1 : -1) + Corner(Part(cycles), step) - Corner(Part(cycles + 0.5), step));

    public static float[] Noise(int samples, int seed)
    {
        var sound = new float[samples];
        for (var i = 0; i < samples; i++)
            sound[i] = Chance.Between(-1, 1, seed, i);
        return sound;
    }

    /// <summary>Noise that sings at a pitch, like wind or a flute without its tone.</summary>
    public static float[] Breath(float[] pitch, int seed, bool loops)
    {
        const float sharp = 12;
        var sound = Noise(pitch.Length, seed);
        new Filter(Pass.Band, pitch, sharp).Run(sound, loops);
        for (var i = 0; i < sound.Length; i++)
            sound[i] *= MathF.Sqrt(sharp * Audio.Rate / 2 / pitch[i]); // a narrower band lets less through
        return sound;
    }

    /// <summary>How often the tone has swung at each sample; in a loop, a whole number of times.</summary>
    public static double[] Cycles(float[] pitch, bool loops)
    {
        var cycles = new double[pitch.Length];
        double sum = 0;
        for (var i = 0; i < pitch.Length; i++)
        {
            cycles[i] = sum;
            sum += pitch[i] / Audio.Rate;
        }

        if (loops)
            for (var i = 0; i < cycles.Length; i++)
                cycles[i] *= Math.Round(sum) / sum;
        return cycles;
    }

    private static float[] Sharp(float[] pitch, bool loops, Func<double, float, float> shape)
    {
        var cycles = Cycles(pitch, loops);
        var sound = new float[pitch.Length];
        for (var i = 0; i < sound.Length; i++)
            sound[i] = shape(cycles[i], pitch[i] / Audio.Rate);
        return sound;
    }

    /// <summary>Rounds the jump of a saw or square, which would whistle otherwise.</summary>
    private static float Corner(float part, float step)
    {
        if (part < step)
            return -Square(1 - (part / step));
        if (part > 1 - step)
            return Square(1 + ((part - 1) / step));
        return 0;
    }

    private static float Square(float x) => x * x;

    private static float Part(double cycles) => (float)(cycles - Math.Floor(cycles));
}

/// <summary>Random numbers that are the same in every run.</summary>
internal static class Chance
{
    public static float Between(float low, float high, int seed, int index)
    {
        var x = ((uint)index * 0x9E3779B1) ^ ((uint)seed * 0x85EBCA6B);
        x = (x ^ (x >> 16)) * 0x7FEB352D;
        x = (x ^ (x >> 15)) * 0x846CA68B;
        return low + ((high - low) * ((x ^ (x >> 16)) / 4294967296f));
    }
}
