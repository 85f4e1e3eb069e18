using Engine;

namespace Pack.Sounds;

/// <summary>Turns single notes into samples.</summary>
internal sealed class Voice(IReadOnlyDictionary<string, Tone[]> instruments)
{
    /// <param name="loops">Whether a tone that is held flows back into its start.</param>
    public float[] Play(Tone tone, Note note, bool loops)
    {
        var seconds = Seconds(tone, note.Hertz, note.Held);
        var pitch = new float[Audio.Samples(seconds)];
        Array.Fill(pitch, note.Hertz);
        return Play(tone, pitch, note.Held, note.Seed, loops && seconds == note.Held);
    }

    private float[] Play(Tone tone, float[] pitch, float held, int seed, bool loops)
    {
        pitch = Bend(tone, pitch, loops);
        var sound = Raw(tone, pitch, held, seed, loops);
        Colour(tone, sound, loops);
        Fill(sound);
        Shape(tone, sound, loops);
        if (!loops)
            Edge.Soften(sound);
        return sound;
    }

    private float Seconds(Tone tone, float hertz, float held)
    {
        if (tone.Length > 0)
            return tone.Length;
        if (tone.Rings.Length > 0)
            return Struck.Seconds(tone.Rings, hertz);
        return instruments.TryGetValue(tone.Play, out var parts) ? parts.Max(p => Seconds(p, hertz, held)) : held;
    }

    private float[] Raw(Tone tone, float[] pitch, float held, int seed, bool loops) => tone.Play switch
    {
        _ when tone.Rings.Length > 0 => Struck.Ring(tone.Rings, pitch),
        "sine" => Source.Sine(pitch, loops),
        "triangle" => Source.Triangle(pitch, loops),
        "square" => Source.Square(pitch, loops),
        "saw" => Source.Saw(pitch, loops),
        "noise" => Source.Noise(pitch.Length, seed),
        "breath" => Source.Breath(pitch, seed, loops),
        _ => Together(tone.Play, pitch, held, seed, loops),
    };

    private float[] Together(string instrument, float[] pitch, float held, int seed, bool loops)
    {
        if (!instruments.TryGetValue(instrument, out var parts))
            throw new InvalidDataException($"there is no instrument \"{instrument}\" in instruments.json{Spelling.Guess(instrument, instruments.Keys)}");

        var sound = new float[pitch.Length];
        foreach (var part in parts)
        {
            var length = Math.Min(pitch.Length, Audio.Samples(Seconds(part, pitch[0], held)));
            var heard = Play(part, pitch[..length], held, ++seed, loops);
            for (var i = 0; i < length; i++)
                sound[i] += heard[i];
        }

        return sound;
    }

    private static float[] Bend(Tone tone, float[] pitch, bool loops)
    {
        var bend = tone.Bend.Draw(pitch.Length);
        var rate = Rate(tone.Vibrato, pitch.Length, loops);
        var bent = new float[pitch.Length];
        float semitones = 0, factor = 1;
        for (var i = 0; i < bent.Length; i++)
        {
            var next = bend[i] + (tone.Vibrato[1] * Source.Sine(rate * i));
            if (next != semitones) // most notes keep still, and powers take long
                (semitones, factor) = (next, Pitch.Up(1, next));
            bent[i] = pitch[i] * factor;
        }

        return bent;
    }

    /// <summary>Gives back what the filters took, so that a volume means the same for every tone.</summary>
    private static void Fill(float[] sound)
    {
        var loudest = sound.Max(MathF.Abs);
        for (var i = 0; i < sound.Length && loudest > 0; i++)
            sound[i] /= loudest;
    }

    private static void Shape(Tone tone, float[] sound, bool loops)
    {
        var volume = tone.Volume.Draw(sound.Length);
        var rate = Rate(tone.Tremolo, sound.Length, loops);
        for (var i = 0; i < sound.Length; i++)
            sound[i] *= volume[i] * volume[i] * (1 - (tone.Tremolo[1] * (0.5f + (0.5f * Source.Sine(rate * i)))));
    }

    /// <summary>Swings in a sample; in a loop, so that a whole number of them fits.</summary>
    private static float Rate(float[] swing, int samples, bool loops)
    {
        var rate = swing[0] / Audio.Rate;
        return loops ? MathF.Round(rate * samples) / samples : rate;
    }

    private static void Colour(Tone tone, float[] sound, bool loops)
    {
        void Run(Pass pass, Curve? hertz)
        {
            if (hertz != null)
                new Filter(pass, Hertz(hertz, sound.Length), tone.Sharp).Run(sound, loops);
        }

        if (tone.Vowels != "")
            Vowels.Speak(tone.Vowels, tone.Mouth, sound, loops);
        Run(Pass.Low, tone.Low);
        Run(Pass.High, tone.High);
        Run(Pass.Band, tone.Band);
    }

    // Ears hear frequencies in steps of equal ratio, so curves run that way too.
    private static float[] Hertz(Curve curve, int samples) =>
        Array.ConvertAll(curve.Select(MathF.Log2).Draw(samples), x => MathF.Pow(2, x));
}
