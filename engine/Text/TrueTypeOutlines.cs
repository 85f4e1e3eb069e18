using System.Numerics;

namespace Engine;

/// <summary>Outlines made of lines and quadratic curves. A glyph can be put together from others.</summary>
internal sealed class TrueTypeOutlines(FontBytes bytes, long glyphs, long offsets, bool hasLongOffsets) : IGlyphOutlines
{
    private const int MostParts = 64; // of one glyph: a damaged font may refer to itself

    private readonly List<byte> flags = [];
    private readonly List<(Vector2 Point, bool IsOn)> points = [];
    private int partsLeft;

    public void Trace(int glyph, in Matrix3x2 pose, GlyphPath path)
    {
        partsLeft = MostParts;
        TracePart(glyph, pose, path);
    }

    private void TracePart(int glyph, in Matrix3x2 pose, GlyphPath path)
    {
        if (partsLeft-- == 0)
            throw new InvalidDataException("A glyph of the font has too many parts.");

        var (start, end) = (Offset(glyph), Offset(glyph + 1));
        if (start >= end)
            return;

        var contours = bytes.Short(glyphs + start);
        var content = glyphs + start + 10;
        if (contours < 0)
            TraceParts(content, pose, path);
        else if (contours > 0)
            TraceContours(content, contours, pose, path);
    }

    private long Offset(int glyph) => hasLongOffsets ? bytes.UInt(offsets + (4L * glyph)) : 2L * bytes.UShort(offsets + (2L * glyph));

    private void TraceParts(long at, in Matrix3x2 pose, GlyphPath path)
    {
        int kind;
        do
        {
            kind = bytes.UShort(at);
            var glyph = bytes.UShort(at + 2);
            at += 4;

            var isWide = (kind & 1) != 0;
            var move = isWide ? new Vector2(bytes.Short(at), bytes.Short(at + 2)) : new Vector2((sbyte)bytes.Byte(at), (sbyte)bytes.Byte(at + 1));
            at += isWide ? 4 : 2;
            var part = Matrix3x2.Identity;
            if ((kind & 0x08) != 0)
            {
                part.M11 = part.M22 = Fraction(ref at);
            }
            else if ((kind & 0x40) != 0)
            {
                part.M11 = Fraction(ref at);
                part.M22 = Fraction(ref at);
            }
            else if ((kind & 0x80) != 0)
            {
                part.M11 = Fraction(ref at);
                part.M12 = Fraction(ref at);
                part.M21 = Fraction(ref at);
                part.M22 = Fraction(ref at);
            }

            if ((kind & 2) != 0) // otherwise these are numbers of points that should meet, which no font of today uses
                part.Translation = move;
            TracePart(glyph, part * pose, path);
        }
        while ((kind & 0x20) != 0);
    }

    private float Fraction(ref long at)
    {
        at += 2;
        return bytes.Short(at - 2) / 16384f;
    }

    private void TraceContours(long ends, int contours, in Matrix3x2 pose, GlyphPath path)
    {
        var at = ends + (2L * contours);
        var count = bytes.UShort(at - 2) + 1;
        at += 2 + bytes.UShort(at); // leaves out the instructions for coarse screens
        ReadPoints(at, count, pose);

        var first = 0;
        for (var i = 0; i < contours; i++)
        {
            var next = bytes.UShort(ends + (2L * i)) + 1;
            if (next < first || next > count)
                throw new InvalidDataException("A glyph of the font is damaged.");

            TraceContour(first, next, path);
            first = next;
        }
    }

    private void ReadPoints(long at, int count, in Matrix3x2 pose)
    {
        flags.Clear();
        while (flags.Count < count)
        {
            var flag = (byte)bytes.Byte(at++);
            var repeats = (flag & 8) != 0 ? bytes.Byte(at++) : 0;
            for (var i = 0; i <= repeats; i++)
                flags.Add(flag);
        }

        var yAt = at;
        for (var i = 0; i < count; i++)
            _ = ReadStep(ref yAt, flags[i], 2, 16);

        points.Clear();
        var point = Vector2.Zero;
        for (var i = 0; i < count; i++)
        {
            point += new Vector2(ReadStep(ref at, flags[i], 2, 16), ReadStep(ref yAt, flags[i], 4, 32));
            points.Add((Vector2.Transform(point, pose), (flags[i] & 1) != 0));
        }
    }

    /// <param name="isShort">The flag of a step in one byte; then the other one is its sign.</param>
    /// <param name="isSame">The flag of no step at all.</param>
    private int ReadStep(ref long at, byte flag, int isShort, int isSame)
    {
        if ((flag & isShort) != 0)
            return (flag & isSame) != 0 ? bytes.Byte(at++) : -bytes.Byte(at++);
        if ((flag & isSame) != 0)
            return 0;

        at += 2;
        return bytes.Short(at - 2);
    }

    /// <summary>Between two points that only bend the line, there is one on it, halfway.</summary>
    private void TraceContour(int first, int next, GlyphPath path)
    {
        if (next - first < 3)
            return;

        var (start, end) = (points[first], points[next - 1]);
        var begin = start.IsOn ? start.Point : end.IsOn ? end.Point : (start.Point + end.Point) / 2;
        path.Begin(begin);

        Vector2? bend = null;
        for (var i = first; i < next; i++)
        {
            var (point, isOn) = points[i];
            if (bend is { } control)
                path.CurveTo(control, isOn ? point : (control + point) / 2);
            else if (isOn)
                path.LineTo(point);
            bend = isOn ? null : point;
        }

        if (bend is { } last)
            path.CurveTo(last, begin);
        path.End();
    }
}
