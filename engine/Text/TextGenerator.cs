using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The place of a character, seen from the pivot of the rectangle. Those of the markup have no width.</summary>
public readonly record struct TextCharacter(float Left, float Width, int Line);

/// <summary>
/// Lays out texts. It keeps the result until it gets another text or other settings. Positions are in units of the canvas.
/// </summary>
public sealed class TextGenerator
{
    private const float LargestPixelSize = 256; // letters beyond that are drawn enlarged

    // Narrow letters are drawn for quarters of a pixel, else the gaps between them look uneven. Chinese ones and the like
    // are many, and wide enough without.
    private const int FirstWideCharacter = 0x2E80;

    private static readonly TextLayout measured = new();

    private readonly TextLayout layout = new();
    private readonly List<TextLine> lines = [];
    private readonly List<TextCharacter> characters = [];
    private readonly List<Vertex> vertices = [];
    private string? text;
    private TextSettings settings;
    private int revision;

    /// <summary>
    /// Four for each visible character: upper left, upper right, lower right, lower left. None for markup, spaces, tabs and
    /// line ends. The last four are one empty quad more.
    /// </summary>
    public ListView<Vertex> Vertices => new(vertices);

    public ListView<TextLine> Lines => new(lines);

    /// <summary>One for each place in the text, and one for its end.</summary>
    public ListView<TextCharacter> Characters => new(characters);

    /// <summary>The size that the letters have got, if the markup doesn't say otherwise.</summary>
    public int FontSize => layout.FontSize;

    /// <summary>What the vertices' coordinates refer to.</summary>
    public static Texture Texture => GlyphPage.Texture;

    /// <summary>Whether glyphs have moved on the texture since the text was laid out.</summary>
    internal bool IsOutdated => revision != GlyphPage.Revision;

    /// <summary>The width of the text if no line is broken.</summary>
    public static float PreferredWidth(string text, in TextSettings settings) => Measure(text, settings with { Wraps = false }).X;

    /// <summary>The height of the text if its rectangle is as wide as the settings say.</summary>
    public static float PreferredHeight(string text, in TextSettings settings) => Measure(text, settings).Y;

    /// <summary>How many quads a text with markup gets, if no line is left out.</summary>
    public static int CountQuads(ReadOnlySpan<char> text) => Markup.CountVisible(text);

    /// <summary>The character at a place. Behind the end, there is only the end.</summary>
    internal TextCharacter CharacterAt(int place) => characters[Math.Min(place, characters.Count - 1)];

    /// <returns>Whether anything is new.</returns>
    public bool Populate(string text, in TextSettings settings)
    {
        if (text == this.text && settings == this.settings && !IsOutdated)
            return false;

        (this.text, this.settings) = (text, settings);
        layout.Arrange(text, settings);
        PlaceLines();
        PlaceCharacters(text.Length);

        // The first glyphs may have to move to make room for the last.
        for (var i = 0; i < 3 && (i == 0 || IsOutdated); i++)
        {
            revision = GlyphPage.Revision;
            AddQuads();
        }

        return true;
    }

    /// <summary>The next of a few scales, for what grows, shrinks or comes nearer: so that letters needn't be drawn in each frame.</summary>
    internal static float RoundUp(float pixelsPerUnit) => MathF.Pow(2, Math.Clamp(MathF.Ceiling(MathF.Log2(pixelsPerUnit) * 2), -8, 8) / 2);

    /// <summary>Adds all quads but the last, empty one.</summary>
    internal void AddTo(Shape shape)
    {
        for (var i = 0; i < vertices.Count - 4; i += 4)
        {
            var first = shape.Corners.Count;
            for (var corner = 0; corner < 4; corner++)
                shape.Corners.Add(vertices[i + corner]);
            shape.AddQuad(first);
        }
    }

    private static Vector2 Measure(string text, in TextSettings settings)
    {
        measured.Arrange(text, settings with { BestFit = false, Size = settings.BestFit ? settings.LargestSize : settings.Size });
        return measured.Size;
    }

    private void PlaceLines()
    {
        var (column, row) = ((int)settings.Alignment % 3, (int)settings.Alignment / 3);
        var corner = -settings.Pivot * settings.Extents;
        var shown = settings.CutsOff ? CountFitting() : layout.Lines.Count;
        var height = layout.Lines[shown - 1].Height - layout.Lines[shown - 1].Top;
        var top = corner.Y + settings.Extents.Y - ((settings.Extents.Y - height) * row / 2);

        lines.Clear();
        for (var i = 0; i < shown; i++)
        {
            var line = layout.Lines[i];
            lines.Add(line with
            {
                Left = corner.X + ((settings.Extents.X - line.Width) * column / 2),
                Top = top + line.Top,
                Baseline = top + line.Baseline,
            });
        }
    }

    /// <summary>The first line is shown even if there is no room for it.</summary>
    private int CountFitting()
    {
        var count = 1;
        while (count < layout.Lines.Count && layout.Lines[count].Height - layout.Lines[count].Top <= settings.Extents.Y + 0.01f)
            count++;
        return count;
    }

    private void PlaceCharacters(int length)
    {
        characters.Clear();
        for (var number = 0; number < lines.Count; number++)
        {
            var line = lines[number];
            var left = line.Left;
            for (var i = line.FirstLetter; i < line.NextLetter; i++)
            {
                var letter = layout.Letters[i];
                while (characters.Count < letter.Index)
                    characters.Add(new TextCharacter(left, 0, number));
                characters.Add(new TextCharacter(left, letter.Width, number));
                left += letter.Width;
            }

            if (number == lines.Count - 1)
                while (characters.Count <= length)
                    characters.Add(new TextCharacter(left, 0, number));
        }
    }

    private void AddQuads()
    {
        vertices.Clear();
        foreach (var line in lines)
        {
            var left = line.Left;
            for (var i = line.FirstLetter; i < line.NextLetter; i++)
            {
                var letter = layout.Letters[i];
                if (letter.IsQuad)
                    AddQuad(new Rect(left, line.Baseline + CenterOf(letter.Size) - (letter.Size / 2), letter.Width, letter.Size), letter.Color);
                else if (!letter.IsSpace)
                    AddGlyph(letter, left, line.Baseline);
                left += letter.Width;
            }
        }

        AddQuad(default, 0);
    }

    /// <summary>How far the middle of letters is above their feet.</summary>
    private float CenterOf(float size)
    {
        var font = settings.Font != null ? settings.Font : Font.Default;
        return font.Ascent(size) - (font.LineHeight(size) / 2);
    }

    private void AddGlyph(in Letter letter, float left, float baseline)
    {
        var scale = Math.Min(settings.PixelsPerUnit, LargestPixelSize / letter.Size);
        var pen = new Vector2(left * scale, MathF.Round(baseline * scale)); // their feet on whole pixels, letters are sharp
        var shift = letter.Character < FirstWideCharacter ? MathF.Floor((pen.X - MathF.Floor(pen.X)) * 4) / 4 : 0;
        pen.X = shift > 0 ? MathF.Floor(pen.X) : MathF.Round(pen.X);
        var glyph = letter.Glyph.Face != null ? GlyphPage.Get(FormOf(letter, scale, shift)) : default;
        AddQuad(default, letter.Color);
        GlyphPage.SetQuad(CollectionsMarshal.AsSpan(vertices)[^4..], new Vector3(pen.X + glyph.Left, pen.Y + glyph.Top, 0) / scale, glyph, 1 / scale);
    }

    /// <summary>Most fonts here have one weight: for bold, letters grow on all sides, small ones a little more.</summary>
    private static GlyphForm FormOf(in Letter letter, float scale, float shift)
    {
        var growth = letter.Size / float.Lerp(48, 64, Math.Clamp((letter.Size - 9) / 27, 0, 1));
        return new GlyphForm(
            letter.Glyph.Face!,
            letter.Glyph.Glyph,
            letter.Size * scale,
            (letter.Style & FontStyle.Bold) != 0 ? growth * scale : 0,
            shift,
            (letter.Style & FontStyle.Italic) != 0);
    }

    private void AddQuad(Rect place, uint color)
    {
        vertices.Add(new Vertex(new Vector3(place.X, place.Max.Y, 0), default, color));
        vertices.Add(new Vertex(new Vector3(place.Max, 0), default, color));
        vertices.Add(new Vertex(new Vector3(place.Max.X, place.Y, 0), default, color));
        vertices.Add(new Vertex(new Vector3(place.Min, 0), default, color));
    }
}
