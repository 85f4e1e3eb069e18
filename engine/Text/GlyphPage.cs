using System.Numerics;

namespace Engine;

/// <summary>A glyph in the form in which it is drawn; lengths are in pixels.</summary>
/// <param name="Growth">How much fatter it is than the font has it, on each side.</param>
/// <param name="Shift">How far it stands to the right of a whole pixel.</param>
internal readonly record struct GlyphForm(FontFace Face, int Glyph, float Size, float Growth, float Shift, bool IsSlanted);

/// <summary>A drawn glyph: the place of its pixels on the page, from the upper left, and that place seen from its pen.</summary>
internal readonly record struct DrawnGlyph(int X, int Y, int Width, int Height, int Left, int Top);

/// <summary>A white texture of which only the opacity is kept, in a byte for each pixel.</summary>
internal sealed class GlyphTexture(int width, int height) : Texture(width, height)
{
    public byte[] Coverage { get; } = new byte[width * height];

    internal override byte[] Look()
    {
        var pixels = new byte[Coverage.Length * 4];
        pixels.AsSpan().Fill(255);
        for (var i = 0; i < Coverage.Length; i++)
            pixels[(i * 4) + 3] = Coverage[i];
        return pixels;
    }
}

/// <summary>The texture from which all texts are drawn. It takes in a glyph when it is first needed, and grows with them.</summary>
internal static class GlyphPage
{
    private const int Width = 2048;
    private const int FirstHeight = 256;
    private const int LargestHeight = 4096;
    private const float Slant = 0.2f;

    private static readonly Dictionary<GlyphForm, DrawnGlyph> glyphs = [];
    private static readonly Dictionary<(int X, int Y), GlyphForm> forms = []; // by their place
    private static readonly List<Shelf> shelves = [];
    private static GlyphPath path = new();
    private static byte[] coverage = [];
    private static int usedHeight;

    static GlyphPage() => StartOver();

    public static GlyphTexture Texture { get; private set; } = null!;

    public static Vector2 Size => new(Texture.Width, Texture.Height);

    /// <summary>Another one whenever glyphs have got other places: then texts have to be filled anew.</summary>
    public static int Revision { get; private set; }

    public static DrawnGlyph Get(in GlyphForm form)
    {
        if (!glyphs.TryGetValue(form, out var drawn))
            glyphs[form] = drawn = Draw(form);
        return drawn;
    }

    /// <summary>Makes letters fatter that are drawn from here.</summary>
    /// <param name="corners">Four for each, as <see cref="TextGenerator.Vertices"/> has them.</param>
    /// <param name="width">By how much on each side, in the corners' units.</param>
    public static void Grow(Span<Vertex> corners, float width)
    {
        for (; corners.Length >= 4; corners = corners[4..])
        {
            var place = corners[0].Uv * Size;
            if (!forms.TryGetValue(((int)MathF.Round(place.X), (int)MathF.Round(place.Y)), out var form))
                continue;

            var glyph = glyphs[form];
            var unit = (corners[1].Position.X - corners[0].Position.X) / glyph.Width; // that of a pixel
            if (unit <= 0)
                continue;

            var grown = Get(form with { Growth = form.Growth + (width / unit) });
            var corner = corners[0].Position + (new Vector3(grown.Left - glyph.Left, grown.Top - glyph.Top, 0) * unit);
            SetQuad(corners, corner, grown, unit);
        }
    }

    /// <param name="corner">The upper left one.</param>
    /// <param name="unit">The size of a pixel.</param>
    public static void SetQuad(Span<Vertex> corners, Vector3 corner, in DrawnGlyph glyph, float unit)
    {
        var (start, end) = (new Vector2(glyph.X, glyph.Y) / Size, new Vector2(glyph.X + glyph.Width, glyph.Y + glyph.Height) / Size);
        var (across, down) = (new Vector3(glyph.Width * unit, 0, 0), new Vector3(0, glyph.Height * -unit, 0));
        corners[0] = corners[0] with { Position = corner, Uv = start };
        corners[1] = corners[1] with { Position = corner + across, Uv = start with { X = end.X } };
        corners[2] = corners[2] with { Position = corner + across + down, Uv = end };
        corners[3] = corners[3] with { Position = corner + down, Uv = start with { Y = end.Y } };
    }

    /// <summary>Empties the page if it has grown.</summary>
    public static void GiveMemoryBack()
    {
        path = new GlyphPath();
        coverage = [];
        if (Texture.Height <= FirstHeight)
            return;

        StartOver();
        glyphs.TrimExcess();
        forms.TrimExcess();
    }

    private static DrawnGlyph Draw(in GlyphForm form)
    {
        if (!TryTrace(form))
            return default;

        var (left, bottom, right, top) = path.Measure();
        var (width, height) = ((long)right - left, (long)top - bottom);
        if (width is <= 0 or > Width / 2 || height is <= 0 or > Width / 2)
            return default;

        var glyph = Place((int)width, (int)height) with { Left = left, Top = top };
        forms[(glyph.X, glyph.Y)] = form;
        if (coverage.Length < width * height)
            coverage = new byte[width * height];
        path.Fill(left, top, glyph.Width, glyph.Height, coverage);
        for (var y = 0; y < glyph.Height; y++)
            coverage.AsSpan(y * glyph.Width, glyph.Width).CopyTo(Texture.Coverage.AsSpan(((glyph.Y + y) * Width) + glyph.X));
        Texture.MarkChanged(glyph.Y, glyph.Height);
        return glyph;
    }

    private static bool TryTrace(in GlyphForm form)
    {
        path.Clear();
        var pose = new Matrix3x2(form.Size, 0, form.IsSlanted ? form.Size * Slant : 0, form.Size, form.Shift, 0);
        if (!form.Face.TryTrace(form.Glyph, pose, path))
            return false;

        if (form.Growth > 0)
            path.Grow(form.Growth);
        return true;
    }

    /// <summary>Finds room on a shelf for glyphs of about that height, with a free pixel on all sides.</summary>
    private static DrawnGlyph Place(int width, int height)
    {
        var shelfHeight = (height + 4) / 4 * 4;
        var index = shelves.FindIndex(shelf => shelf.Height == shelfHeight && shelf.UsedWidth + width < Width);
        if (index < 0)
        {
            MakeRoom(shelfHeight);
            index = shelves.Count;
            shelves.Add(new Shelf(usedHeight, shelfHeight, 1));
            usedHeight += shelfHeight;
        }

        var shelf = shelves[index];
        shelves[index] = shelf with { UsedWidth = shelf.UsedWidth + width + 1 };
        return new DrawnGlyph(shelf.UsedWidth, shelf.Top, width, height, 0, 0);
    }

    private static void MakeRoom(int height)
    {
        if (usedHeight + height <= Texture.Height)
            return;

        if (Texture.Height == LargestHeight)
            StartOver();
        else
            Replace(Texture.Height * 2, Texture.Coverage);
        MakeRoom(height);
    }

    private static void StartOver()
    {
        glyphs.Clear();
        forms.Clear();
        shelves.Clear();
        usedHeight = 1; // the first pixels stay empty: whatever has no glyph is drawn from there
        Replace(FirstHeight, []);
    }

    /// <summary>A new texture, since others may still be drawn from the old one in this frame.</summary>
    private static void Replace(int height, byte[] oldCoverage)
    {
        if (Texture != null)
            Texture.Destroy();
        Texture = new GlyphTexture(Width, height);
        oldCoverage.CopyTo(Texture.Coverage, 0);
        Revision++;
    }

    private readonly record struct Shelf(int Top, int Height, int UsedWidth);
}
