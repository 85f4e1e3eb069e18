using Engine;

namespace BoxRunner;

/// <summary>
/// A section of the course as it is drawn in a text: a line with its name and its columns "in" and "out", then a sign for each
/// cell. The top line is the far end; a single line runs away from the player.
/// </summary>
/// <param name="Lines">The nearest first.</param>
/// <param name="In">The column by which the runner comes; it lies at the section's x = 0.</param>
/// <param name="Out">The column by which he leaves.</param>
public sealed record SectionPlan(string Name, string[] Lines, int In, int Out)
{
    public const char Wall = '#';
    public const char Tile = '.';
    public const char Floor = '_';
    public const char Gap = 'o';
    public const char Danger = 'D';
    public const char Stop = '*';
    public const char Teleporter = 'T';
    public const char Pad = 'R'; // throws the runner one cell back
    public const char Start = 'S';
    public const string Arrows = "<>^v"; // in the order of the runner's directions
    public const string Corners = "7FJL"; // each is open where the sign has its ends

    /// <summary>Other walls stop nobody; water lies there.</summary>
    public bool IsBesideWay(int x, int z)
    {
        for (var nextZ = Math.Max(z - 1, 0); nextZ <= Math.Min(z + 1, Lines.Length - 1); nextZ++)
            for (var nextX = Math.Max(x - 1, 0); nextX <= Math.Min(x + 1, Lines[nextZ].Length - 1); nextX++)
                if (Lines[nextZ][nextX] != Wall)
                    return true;
        return false;
    }

    public SectionPlan Mirror()
    {
        var last = Lines[0].Length - 1;
        var lines = Array.ConvertAll(Lines, static line => string.Concat(line.Reverse().Select(static sign => sign switch { '<' => '>', '>' => '<', '7' => 'F', 'F' => '7', 'J' => 'L', 'L' => 'J', _ => sign })));
        return this with { Lines = lines, In = last - In, Out = last - Out };
    }

    public static Dictionary<string, SectionPlan> Read(TextAsset text)
    {
        var plans = new Dictionary<string, SectionPlan>();
        foreach (var block in text.Text.ReplaceLineEndings("\n").Split("\n\n", StringSplitOptions.RemoveEmptyEntries))
        {
            var lines = block.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            if (lines.Length < 2 || lines[0].Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var name, "in", var entry, "out", var exit])
                continue; // a comment

            var rows = lines.Length == 2 ? [.. lines[1].Select(static sign => sign.ToString())] : lines[1..].Reverse().ToArray();
            plans[name] = new SectionPlan(name, rows, int.Parse(entry), int.Parse(exit));
        }

        return plans;
    }
}
