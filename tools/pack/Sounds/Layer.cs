namespace Pack.Sounds;

/// <summary>A note to be played. Held tells how long, if it doesn't die away by itself.</summary>
internal readonly record struct Note(float Start, float Hertz, float Held, float Volume, int Seed);

/// <summary>Notes of a sound, one after another.</summary>
internal sealed class Layer : Tone
{
    public string Notes = "A4";
    public float At;
    public Curve? Step;
    public int Count;
    public Curve Fade = 1;
    public float Scatter;
    public float Spread;

    /// <param name="usual">The step where the recipe gives none.</param>
    public IEnumerable<Note> Sequence(float usual, int seed)
    {
        var names = Notes.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var count = Count > 0 ? Count : names.Length;
        float[] steps = (Step ?? usual).Draw(count), fades = Fade.Draw(count);
        var time = At;
        for (var n = 0; n < count; time += steps[n++])
        {
            var name = names[n % names.Length];
            if (name != ".")
                yield return Stray(new Note(time, Pitch.Hertz(name), steps[n], fades[n], seed + n));
        }
    }

    /// <summary>Moves a note a little from its time, pitch and volume, if the recipe says so.</summary>
    private Note Stray(Note note)
    {
        float Any(int of) => Chance.Between(0, 1, note.Seed, of);
        return note with
        {
            Start = note.Start + (Scatter * note.Held * Any(1)),
            Hertz = Pitch.Up(note.Hertz, Spread * ((2 * Any(2)) - 1)),
            Volume = note.Volume * (1 - (0.5f * MathF.Min(Scatter, 1) * Any(3))),
        };
    }
}
