namespace Engine;

[Flags]
public enum FontStyle
{
    Normal = 0,
    Bold = 1,
    Italic = 2,
    BoldAndItalic = Bold | Italic,
}

/// <summary>The look of letters. What its own file lacks, the fonts of the computer add.</summary>
public sealed class Font : EngineObject
{
    private readonly FontFace? own;
    private readonly Dictionary<int, FontGlyph> glyphs = [];

    internal Font(FontFace? own) => this.own = own;

    /// <summary>The fonts of the computer: for all texts that name no other.</summary>
    public static Font Default { get; } = new(null);

    /// <summary>The face that sets the height of lines.</summary>
    internal FontFace? Main => own ?? SystemFonts.Get(0);

    /// <summary>How far the next letter is from this one.</summary>
    /// <param name="character">Its number in Unicode.</param>
    public float WidthOf(int character, float size) => Find(character).Width * size;

    /// <summary>The height of a line of text.</summary>
    public float LineHeight(float size) => Main is { } face ? (face.Ascent + face.Descent + face.LineGap) * size : size;

    /// <summary>How far the top of a line is above its letters' feet.</summary>
    internal float Ascent(float size) => Main is { } face ? (face.Ascent + (face.LineGap / 2)) * size : size;

    /// <summary>The glyph of a character from the first face that has one; otherwise the box that stands for unknown ones.</summary>
    internal FontGlyph Find(int character)
    {
        if (!glyphs.TryGetValue(character, out var found))
            glyphs[character] = found = Search(character);
        return found;
    }

    private FontGlyph Search(int character)
    {
        if (own != null && own.Find(character) is { Glyph: > 0 } ownGlyph)
            return ownGlyph;

        for (var i = 0; SystemFonts.Get(i) is { } face; i++)
            if (face.Find(character) is { Glyph: > 0 } glyph)
                return glyph;
        return Main is { } main ? main.Unknown : default;
    }
}
