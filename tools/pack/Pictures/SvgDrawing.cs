using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Svg.Skia;

namespace Pack.Pictures;

/// <summary>A drawing, with what the <c>data-</c> attributes of its root say about the sprite.</summary>
internal sealed record SvgDrawing(string Text, int Width, int Height)
{
    // They need fonts, further files or a browser.
    private static readonly HashSet<string> unknown = ["text", "image", "style", "script", "foreignObject", "animate"];

    /// <summary>In fractions of the size, from the lower left.</summary>
    public Vector2 Pivot { get; private init; } = new(0.5f);

    /// <summary>What isn't stretched with the middle: left, bottom, right, top.</summary>
    public Vector4 Border { get; private init; }

    public float PixelsPerUnit { get; private init; } = 100;

    /// <summary>Whether it is meant to be laid in rows.</summary>
    public bool Repeats { get; private init; }

    /// <summary>The further hues in which it is wanted.</summary>
    public string[] Hues { get; private init; } = [];

    public static SvgDrawing Read(Job job, string path)
    {
        var text = job.ReadText(path);
        var root = Parse(path, text);
        if (root.DescendantsAndSelf().FirstOrDefault(element => unknown.Contains(element.Name.LocalName)) is { } stranger)
            throw Wrong(path, stranger, $"<{stranger.Name.LocalName}> can't be drawn");
        if (Numbers(path, root, "viewBox", 4) is not [0, 0, var width, var height])
            throw Wrong(path, root, "the viewBox is missing, or doesn't begin with 0 0");

        var drawing = new SvgDrawing(text, (int)MathF.Ceiling(width), (int)MathF.Ceiling(height))
        {
            Repeats = root.Attribute("data-tile") != null,
            Hues = root.Attribute("data-hues")?.Value.Split(' ') ?? [],
            Pivot = Numbers(path, root, "data-pivot", 2) is [var x, var y] ? new(x, y) : new(0.5f),
            PixelsPerUnit = Numbers(path, root, "data-pixels-per-unit", 1) is [var pixels] ? pixels : 100,
            Border = Numbers(path, root, "data-border", 4) is [var left, var bottom, var right, var top] ? new(left, bottom, right, top) : default,
        };
        if (drawing.Border.X + drawing.Border.Z > width || drawing.Border.Y + drawing.Border.W > height)
            throw Wrong(path, root, "data-border is larger than the picture");
        return drawing;
    }

    /// <summary>The same with hues exchanged, each step of one for that of the other.</summary>
    public SvgDrawing In(Palette palette, IReadOnlyDictionary<string, string> hues) => this with { Text = palette.Exchange(Text, hues) };

    public Pixels Draw()
    {
        using var svg = new SKSvg();
        var picture = svg.FromSvg(Text) ?? throw new InvalidDataException("this can't be drawn");
        return Pixels.Draw(Width, Height, canvas => canvas.DrawPicture(picture));
    }

    private static XElement Parse(string path, string text)
    {
        try
        {
            return XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException error)
        {
            throw new SourceException(path, error.LineNumber, error.Message);
        }
    }

    private static float[]? Numbers(string path, XElement root, string attribute, int count)
    {
        var text = root.Attribute(attribute)?.Value;
        if (text == null)
            return null;

        var numbers = new List<float>();
        foreach (var word in text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries))
            if (float.TryParse(word, CultureInfo.InvariantCulture, out var number))
                numbers.Add(number);
        return numbers.Count == count ? [.. numbers] : throw Wrong(path, root, $"{attribute} needs {count} numbers, not \"{text}\"");
    }

    private static SourceException Wrong(string path, XElement element, string problem) =>
        new(path, ((IXmlLineInfo)element).LineNumber, problem);
}
