namespace Pack.Sounds;

/// <summary>What one instrument plays in a piece.</summary>
internal sealed class Track : Tone
{
    public int Octave = 4;
    public float Pan;
    public float Level;

    /// <summary>By the sections in which they are played: "AB" is played in A and in B.</summary>
    public Dictionary<string, string> Patterns = [];

    public float[] Render(Piece piece, float seconds, Voice voice)
    {
        var mix = new Mix(seconds);
        var played = new Dictionary<(float, float, int), float[]>();
        foreach (var note in Notes(piece))
        {
            var key = (note.Hertz, MathF.Round(note.Held, 3), note.Seed);
            if (!played.TryGetValue(key, out var sound))
                played[key] = sound = voice.Play(this, note, loops: false);
            mix.Add(note, sound);
        }

        return Balanced(mix.Samples);
    }

    /// <summary>Brings the track to its level, whatever its instrument's own loudness.</summary>
    private float[] Balanced(float[] samples)
    {
        var line = new Audio([samples], loops: true);
        line.Scale(Decibel.ToFactor(Master.MusicLevel + Level - Loudness.Of(line)));
        return samples;
    }

    private IEnumerable<Note> Notes(Piece piece)
    {
        var scale = new Scale(piece.Scale);
        var number = 0;
        var bars = piece.Bars;
        for (var b = 0; b < bars.Length; b++)
        {
            var pattern = Patterns.FirstOrDefault(p => p.Key.Contains(bars[b].Section)).Value;
            foreach (var beat in Pattern.Read(pattern, bars[b]))
                yield return Human(beat, b * Pattern.BeatsInBar, piece, scale, number++);
        }
    }

    /// <summary>Nobody plays exactly on the beat, or twice equally loud.</summary>
    private Note Human(PatternNote note, int beatsBefore, Piece piece, Scale scale, int number)
    {
        const int takes = 3; // different recordings of a note, so to say
        var time = (beatsBefore + Swung(note.Beat, piece.Swing)) * piece.Beat;
        return new Note(
            time + Chance.Between(0, 0.006f, number, 1),
            scale.Hertz(note.Degree, Octave),
            note.Beats * piece.Beat,
            note.Volume * Stress(note.Beat) * Chance.Between(0.94f, 1, number, 2),
            number % takes);
    }

    private static float Stress(float beat) => beat == 0 ? 1 : beat == MathF.Floor(beat) ? 0.97f : 0.93f;

    /// <summary>Moves what lies between two beats: 0.5 leaves it there, 0.67 makes it limp like a waltz in small.</summary>
    private static float Swung(float beat, float swing)
    {
        float whole = MathF.Floor(beat), part = beat - whole;
        return whole + (part < 0.5f ? part * 2 * swing : 1 - ((1 - part) * 2 * (1 - swing)));
    }
}
