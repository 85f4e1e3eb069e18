using System.Numerics;

namespace Engine;

/// <summary>One face of a font file: the glyphs of its characters, their widths and their outlines. Lengths are in ems.</summary>
internal sealed class FontFace
{
    private const uint Collection = 0x74746366; // "ttcf"

    private readonly FontBytes bytes;
    private readonly Dictionary<string, long> tables = [];
    private readonly CharacterMap characters;
    private readonly IGlyphOutlines outlines;
    private readonly float em;
    private readonly int widthCount;
    private readonly string path;
    private bool isReported;

    /// <exception cref="InvalidDataException">It is no font, or a damaged one.</exception>
    public FontFace(string path, byte[] file)
    {
        this.path = path;
        bytes = new FontBytes(file);
        FindTables(bytes.UInt(0) == Collection ? bytes.UInt(12) : 0);
        em = Math.Max(1, bytes.UShort(Table("head") + 18));
        Ascent = bytes.Short(Table("hhea") + 4) / em;
        Descent = -bytes.Short(Table("hhea") + 6) / em;
        LineGap = bytes.Short(Table("hhea") + 8) / em;
        widthCount = Math.Max(1, bytes.UShort(Table("hhea") + 34));
        characters = new CharacterMap(bytes, Table("cmap"));
        outlines = tables.TryGetValue("CFF ", out var compact)
            ? new CompactOutlines(bytes, compact)
            : new TrueTypeOutlines(bytes, Table("glyf"), Table("loca"), hasLongOffsets: bytes.UShort(Table("head") + 50) != 0);
        Unknown = new FontGlyph(this, 0, WidthOf(0));
    }

    /// <summary>How far its letters rise above the line on which they stand.</summary>
    public float Ascent { get; }

    /// <summary>How far they reach below it.</summary>
    public float Descent { get; }

    public float LineGap { get; }

    /// <summary>The box that stands for characters without a glyph.</summary>
    public FontGlyph Unknown { get; }

    /// <summary>The glyph of a character; its number is 0 if there is none.</summary>
    public FontGlyph Find(int character)
    {
        try
        {
            var glyph = characters.FindGlyph(character);
            return glyph == 0 ? default : new FontGlyph(this, glyph, WidthOf(glyph));
        }
        catch (InvalidDataException error)
        {
            Report(error);
            return default;
        }
    }

    /// <summary>Adds a glyph's outline to a path.</summary>
    /// <param name="pose">From ems to pixels.</param>
    /// <returns>False, and a report, if the glyph is damaged.</returns>
    public bool TryTrace(int glyph, in Matrix3x2 pose, GlyphPath path)
    {
        try
        {
            outlines.Trace(glyph, Matrix3x2.CreateScale(1 / em) * pose, path);
            return true;
        }
        catch (InvalidDataException error)
        {
            Report(error);
            return false;
        }
    }

    /// <summary>Only once, since a damaged font has many faults.</summary>
    private void Report(InvalidDataException error)
    {
        if (!isReported)
            Log.Error(error, path);
        isReported = true;
    }

    private float WidthOf(int glyph) => bytes.UShort(Table("hmtx") + (4L * Math.Min(glyph, widthCount - 1))) / em;

    private void FindTables(long start)
    {
        var count = bytes.UShort(start + 4);
        for (var i = 0; i < count; i++)
        {
            var entry = start + 12 + (16L * i);
            var name = string.Create(4, (bytes, entry), static (name, source) =>
            {
                for (var letter = 0; letter < name.Length; letter++)
                    name[letter] = (char)source.bytes.Byte(source.entry + letter);
            });
            tables[name] = bytes.UInt(entry + 8);
        }
    }

    private long Table(string name) =>
        tables.TryGetValue(name, out var start) ? start : throw new InvalidDataException($"The font lacks its table \"{name}\".");
}

/// <param name="Width">How far the next letter is from this one, in ems.</param>
internal readonly record struct FontGlyph(FontFace? Face, int Glyph, float Width);

/// <summary>One way in which font files store the shapes of glyphs.</summary>
internal interface IGlyphOutlines
{
    void Trace(int glyph, in Matrix3x2 pose, GlyphPath path);
}
