namespace Pack.Sounds;

internal static class Pitch
{
    private const string Names = "C D EF G A B";

    public static float Hertz(string note)
    {
        var semitone = Names.IndexOf(note[0]);
        if (semitone < 0 || note[0] == ' ' || !char.IsAsciiDigit(note[^1]))
            throw new InvalidDataException($"'{note}' is no note. Write C4, F#5, or a dot for a rest.");
        if (note.Contains('#'))
            semitone++;
        return Up(440, semitone - 9 + (12 * (note[^1] - '4')));
    }

    public static float Up(float hertz, float semitones) => hertz * MathF.Pow(2, semitones / 12);
}
