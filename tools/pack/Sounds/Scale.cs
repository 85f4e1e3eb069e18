namespace Pack.Sounds;

/// <summary>Counts from 1, the keynote; 8 is the keynote above it, 0 the degree below.</summary>
internal sealed class Scale
{
    private static readonly Dictionary<string, int[]> kinds = new()
    {
        ["major"] = [0, 2, 4, 5, 7, 9, 11],
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
    };

    private readonly string keynote;
    private readonly int[] steps;

    public Scale(string name)
    {
        var words = name.Split(' ');
        (keynote, steps) = (words[0], kinds[words[1]]);
    }

    public float Hertz(int degree, int octave)
    {
        var octaves = (int)MathF.Floor((degree - 1) / 7f);
        return Pitch.Up(Pitch.Hertz(keynote + octave), steps[degree - 1 - (7 * octaves)] + (12 * octaves));
    }
}
