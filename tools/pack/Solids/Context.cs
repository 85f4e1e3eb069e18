using System.Numerics;

namespace Pack.Solids;

/// <summary>What a piece takes over from what holds it: its colour, the meaning of colour names, and the pose.</summary>
internal sealed record Context(Palette Palette)
{
    private string ColorName { get; init; } = "stone";
    private float Alpha { get; init; } = 1;
    private bool Line { get; init; } = true;
    private Dictionary<string, Meaning> Meanings { get; init; } = [];
    private Dictionary<string, Vector3> Pose { get; init; } = [];
    private string[] Files { get; init; } = [];

    /// <summary>Whether right and left have changed places.</summary>
    public bool Mirrored { get; init; }

    public Rgba Color => Rgba.Parse(Palette.Get(ColorName)) with { A = (byte)(Alpha * 255) };

    /// <summary>Set if the colour goes by a name of the solid's own.</summary>
    public Dye? Dye { get; private init; }

    /// <summary>The colour of its outline. Ink, grounds and glass have none.</summary>
    public Rgba? Edge => Line && Alpha == 1 && Palette.Find(ColorName.Split('.')[0] + ".edge") is { } edge ? Rgba.Parse(edge) : null;

    public Context For(Piece piece) => this with
    {
        ColorName = piece.Color == null ? ColorName : Resolved(piece.Color).Color,
        Dye = piece.Color == null ? Dye : DyeOf(piece.Color),
        Alpha = Alpha * piece.Alpha,
        Line = Line && piece.Line,
        Meanings = Joined(Meanings, piece.Colors.ToDictionary(color => color.Key, color => Resolved(color.Value))),
        Pose = Joined(Pose, piece.Pose),
    };

    /// <summary>What the user of a file says about its colours goes before the file's own word.</summary>
    public Context Within(string name, SolidFile file) => Files.Contains(name)
        ? throw new InvalidDataException("The file uses itself.")
        : this with { Files = [.. Files, name], Meanings = Joined(file.Colors.ToDictionary(color => color.Key, color => new Meaning(color.Value, color.Key)), Meanings) };

    public Vector3 TurnOf(string part) => Pose.GetValueOrDefault(part);

    // "paint.shade" is the shade of whatever "paint" means.
    private Meaning Resolved(string name)
    {
        var steps = name.Split('.', 2);
        return Meanings.TryGetValue(steps[0], out var meaning) ? meaning with { Color = string.Join('.', [meaning.Color, .. steps[1..]]) } : new Meaning(name, null);
    }

    private Dye? DyeOf(string name) =>
        Meanings.TryGetValue(name.Split('.')[0], out var meaning) && meaning.Dye != null ? new Dye(meaning.Dye, Rgba.Parse(Palette.Get(meaning.Color))) : null;

    private static Dictionary<string, T> Joined<T>(Dictionary<string, T> first, Dictionary<string, T> stronger)
    {
        var all = new Dictionary<string, T>(first);
        foreach (var (name, value) in stronger)
            all[name] = value;
        return all;
    }

    /// <param name="Dye">The name by which figures can change it, if no file that uses the solid has settled it.</param>
    private sealed record Meaning(string Color, string? Dye);
}

/// <summary>A colour that goes by a name, in all its steps. Each figure made of the solid can have another.</summary>
internal sealed record Dye(string Name, Rgba Usual);
