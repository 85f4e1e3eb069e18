using System.Globalization;
using System.Numerics;
using Races;

namespace CartScribble;

/// <summary>Wheels that stand in levels by name and size: "ring 0.9", "triangle 0.9", "square 0.8", "spiral 0.9".</summary>
public static class KnownWheels
{
    public static List<Bar> Make(string wheel)
    {
        var words = wheel.Split(' ');
        var radius = float.Parse(words[1], CultureInfo.InvariantCulture);
        var (corners, start) = words[0] switch
        {
            "ring" => (16, 0f),
            "square" => (4, 0.125f),
            "triangle" => (3, 0.25f),
            "spiral" => (18, 0f),
            _ => throw new InvalidDataException($"There is no wheel called \"{words[0]}\"."),
        };

        var turns = words[0] == "spiral" ? 2 : 1;
        List<Vector2> line = [Vector2.Zero];
        for (var i = 0; i <= corners * turns; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * (start + ((float)i / corners)));
            var reach = turns == 1 ? 1 : Math.Min(1, (float)i / corners);
            line.Add(new Vector2(cosine, sine) * radius * reach);
        }

        return Cut(line);
    }

    /// <summary>The straight pieces of a line.</summary>
    public static List<Bar> Cut(IReadOnlyList<Vector2> line)
    {
        var bars = new List<Bar>();
        for (var i = 1; i < line.Count; i++)
        {
            if (Vector2.Distance(line[i - 1], line[i]) > 0.02f)
                bars.Add(new Bar(line[i - 1], line[i]));
        }

        return bars;
    }
}
