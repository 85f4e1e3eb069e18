namespace Pack.Sounds;

/// <summary>Changes samples in place, and remembers what went through.</summary>
internal abstract class Effect
{
    public abstract void Run(float[] sound);

    /// <summary>A loop goes through twice, so that its start hears its end.</summary>
    public void Run(float[] sound, bool loops)
    {
        if (loops)
            Run((float[])sound.Clone());
        Run(sound);
    }
}

internal enum Pass { Low, High, Band }

/// <summary>Lets low, high or middle frequencies through.</summary>
/// <param name="hertz">For each sample, or one for all.</param>
internal sealed class Filter(Pass pass, float[] hertz, float sharp = 0.7f) : Effect
{
    private const int Stride = 16; // samples between two looks at the frequency

    private float first, second;

    public override void Run(float[] sound)
    {
        for (var start = 0; start < sound.Length; start += Stride)
        {
            var swings = hertz[Math.Min(start, hertz.Length - 1)] / Audio.Rate;
            var turn = MathF.Tan(MathF.PI * Math.Clamp(swings, 0.0001f, 0.45f));
            Run(sound.AsSpan(start, Math.Min(Stride, sound.Length - start)), turn);
        }
    }

    // A state-variable filter in its trapezoidal form, which stays calm while its frequency moves.
    private void Run(Span<float> sound, float turn)
    {
        float loss = 1 / sharp, gain = 1 / (1 + (turn * (turn + loss)));
        foreach (ref var s in sound)
        {
            var rest = s - second;
            var band = gain * (first + (turn * rest));
            var low = second + (turn * band);
            first = (2 * band) - first;
            second = (2 * low) - second;
            s = pass switch { Pass.Low => low, Pass.High => s - (loss * band) - low, _ => loss * band };
        }
    }
}

/// <summary>Repeats what it hears, each time softer and duller.</summary>
internal sealed class Echo(float seconds, float again) : Effect
{
    private readonly float[] line = new float[Audio.Samples(seconds)];
    private int place;
    private float dull;

    public override void Run(float[] sound)
    {
        for (var i = 0; i < sound.Length; i++)
        {
            dull += 0.4f * (line[place] - dull);
            sound[i] += again * dull;
            line[place] = sound[i];
            place = (place + 1) % line.Length;
        }
    }
}
