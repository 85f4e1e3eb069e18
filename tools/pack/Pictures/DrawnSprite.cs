using System.Globalization;

namespace Pack.Pictures;

/// <summary>A drawing as the client will show it.</summary>
/// <param name="Path">Without an ending.</param>
internal sealed record DrawnSprite(string Path, SvgDrawing Drawing, Pixels Pixels)
{
    /// <summary>Writes it with a picture file of its own.</summary>
    public void WriteAlone(Job job)
    {
        job.Write(Path + ".png", Pixels.ToPng());
        Write(job, Path + ".png", 0, 0);
    }

    /// <summary>Writes the sprite's record, with its place in a picture, counted from the lower left.</summary>
    public void Write(Job job, string picture, int x, int y)
    {
        var (pivot, border) = (Drawing.Pivot, Drawing.Border);
        var members = new List<string>
        {
            $"\"Texture\": \"{picture}\"",
            $"\"Area\": [{x}, {y}, {Pixels.Width}, {Pixels.Height}]",
            Text($"\"Pivot\": [{pivot.X}, {pivot.Y}]"),
            Text($"\"PixelsPerUnit\": {Drawing.PixelsPerUnit}"),
        };
        if (border != default)
            members.Add(Text($"\"Border\": [{border.X}, {border.Y}, {border.Z}, {border.W}]"));
        job.Write(Path + ".sprite", $"{{ {string.Join(", ", members)} }}\n");
    }

    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
