using BraskG;
using Engine;

namespace Diva;

/// <summary>The colours of a level.</summary>
public sealed class DivaColorPair
{
    public Color groundColor = Color.White;
}

public sealed class DivaColorMgr : BraskSceneSingleton<BraskGame, DivaColorMgr>
{
    public List<DivaColorPair> colorPairs = [];

    /// <summary>The same colours for the same level, however many there are; any below 1.</summary>
    public DivaColorPair GetColorPair(int index)
    {
        if (index >= 1 && index < colorPairs.Count)
            return colorPairs[index];

        var before = Chance.State;
        if (index >= 1)
            Chance.State = (ulong)index;
        var pair = colorPairs[Chance.Range(0, colorPairs.Count)];
        if (index >= 1)
            Chance.State = before;
        return pair;
    }

    /// <summary>The faint light that goes with a colour.</summary>
    /// <param name="hueOffset">In parts of the colour circle.</param>
    public static Color ColorToEmission(Color color, float hueOffset)
    {
        var most = MathF.Max(color.R, MathF.Max(color.G, color.B));
        var range = most - MathF.Min(color.R, MathF.Min(color.G, color.B));
        var hue = range == 0 ? 0
            : most == color.R ? (color.G - color.B) / range
            : most == color.G ? 2 + ((color.B - color.R) / range)
            : 4 + ((color.R - color.G) / range);
        hue = (hue / 6) + hueOffset;
        hue -= MathF.Floor(hue);

        var (saturation, value) = (most == 0 ? 0 : range / most / 3, most / 3);
        return new Color(Part(5), Part(3), Part(1));

        float Part(float offset)
        {
            var k = (offset + (hue * 6)) % 6;
            return value - (value * saturation * Math.Clamp(MathF.Min(k, 4 - k), 0, 1));
        }
    }
}
