/*
 * Finds the program that draws a glyph and the parts which that program may call, and has a
 * CompactPen run it. The constructor walks through four indexes in a row, each of which must be
 * measured to find the next, and then follows offsets from the first top record to the shapes and
 * parts. A font with several groups of glyphs has a list of parts for each, so Trace looks up the
 * group first. One pen with state of its own serves all glyphs, so only one Trace can run at a
 * time.
 */
using System.Numerics;

namespace Engine;

/// <summary>Outlines made of lines and cubic curves, each a little program that draws with a pen.</summary>
internal sealed class CompactOutlines : IGlyphOutlines
{
    private const int Escaped = 256; // added to the second of two bytes, if a key has two

    private readonly FontBytes bytes;
    private readonly Index shapes;
    private readonly Index sharedParts;
    private readonly List<Index> parts = []; // for each group of glyphs
    private readonly long groupOfGlyph; // 0 if there is only one group
    private readonly CompactPen pen;

    public CompactOutlines(FontBytes bytes, long table)
    {
        this.bytes = bytes;
        var names = new Index(bytes, table + bytes.Byte(table + 2));
        var tops = new Index(bytes, names.End);
        var texts = new Index(bytes, tops.End);
        sharedParts = new Index(bytes, texts.End);

        var top = ReadRecord(tops[0]);
        shapes = new Index(bytes, table + (long)Value(top, 17)[0]);
        // Only a font with several groups has this key. Its parts are then found through the
        // record of each group instead of the top one.
        if (top.ContainsKey(Escaped + 36))
        {
            groupOfGlyph = table + (long)Value(top, Escaped + 37)[0];
            var groups = new Index(bytes, table + (long)Value(top, Escaped + 36)[0]);
            for (var i = 0; i < groups.Count; i++)
                parts.Add(ReadParts(ReadRecord(groups[i]), table));
        }
        else
        {
            parts.Add(ReadParts(top, table));
        }

        pen = new CompactPen(bytes);
    }

    public void Trace(int glyph, in Matrix3x2 pose, GlyphPath path)
    {
        var group = groupOfGlyph == 0 ? 0 : FindGroup(glyph);
        // Index doesn't check its numbers: one too high would take other bytes for offsets.
        if (glyph >= shapes.Count || group >= parts.Count)
            throw new InvalidDataException("The font lacks a glyph that it promises.");

        pen.Draw(shapes[glyph], parts[group], sharedParts, pose, path);
    }

    private static List<double> Value(Dictionary<int, List<double>> record, int key) =>
        record.TryGetValue(key, out var value) && value.Count > 0 ? value : throw new InvalidDataException("The font doesn't tell where its glyphs are.");

    private Index ReadParts(Dictionary<int, List<double>> record, long table)
    {
        // Without parts of its own, a group gets an index with a Count of 0, and a program that
        // calls one of them fails in the pen.
        if (!record.TryGetValue(18, out var place) || place.Count < 2)
            return default;

        // The two numbers are the record's length and its offset from the table. The offset under
        // key 19 counts from this record instead.
        var start = table + (long)place[1];
        var own = ReadRecord((start, start + (long)place[0]));
        return own.TryGetValue(19, out var offset) && offset.Count > 0 ? new Index(bytes, start + (long)offset[0]) : default;
    }

    private int FindGroup(int glyph)
    {
        if (bytes.Byte(groupOfGlyph) == 0)
            return bytes.Byte(groupOfGlyph + 1 + glyph);

        var ranges = bytes.UShort(groupOfGlyph + 1);
        var range = groupOfGlyph + 3;
        // Goes on while the next range begins at or before the glyph. With ranges from 0, 100 and
        // 200, glyph 150 stops at the second. Counting from 1 keeps the last range from being
        // compared with what follows it.
        for (var i = 1; i < ranges && glyph >= bytes.UShort(range + 3); i++)
            range += 3;
        return bytes.Byte(range + 2);
    }

    /// <summary>Reads keys with numbers, which stand before their key.</summary>
    private Dictionary<int, List<double>> ReadRecord((long Start, long End) place)
    {
        var record = new Dictionary<int, List<double>>();
        var numbers = new List<double>();
        for (var at = place.Start; at < place.End;)
        {
            var first = bytes.Byte(at++);
            switch (first)
            {
                case < 22:
                    // The key 12, 36 becomes 256 + 36 = 292, apart from the keys of one byte. The
                    // record now owns the list, so a new one is begun; clearing it would empty the
                    // stored value.
                    record[first == 12 ? Escaped + bytes.Byte(at++) : first] = numbers;
                    numbers = [];
                    break;
                case 28:
                    numbers.Add(bytes.Short(at));
                    at += 2;
                    break;
                case 29:
                    numbers.Add((int)bytes.UInt(at));
                    at += 4;
                    break;
                case 30: // a decimal number, half a byte each digit; none that matters here is one
                    // A low half of 15 ends the number. The 0 added for it keeps the places of the
                    // numbers around it.
                    while ((bytes.Byte(at++) & 15) != 15)
                        continue;
                    numbers.Add(0);
                    break;
                default:
                    numbers.Add(ReadSmall(bytes, first, ref at));
                    break;
            }
        }

        return record;
    }

    /// <summary>A whole number of one or two bytes.</summary>
    internal static int ReadSmall(FontBytes bytes, int first, ref long at) => first switch
    {
        < 247 => first - 139,
        < 251 => ((first - 247) * 256) + bytes.Byte(at++) + 108,
        _ => -((first - 251) * 256) - bytes.Byte(at++) - 108,
    };

    /// <summary>A row of pieces of different lengths.</summary>
    internal readonly struct Index
    {
        private readonly FontBytes bytes;
        private readonly long offsets;
        private readonly int offsetSize;

        public Index(FontBytes bytes, long start)
        {
            this.bytes = bytes;
            Count = bytes.UShort(start);
            offsetSize = Count == 0 ? 0 : bytes.Byte(start + 2);
            offsets = start + 3;
            // An empty index is nothing but its count of two bytes. Otherwise it ends with its
            // last piece, which can be looked up only now that the other fields are set.
            End = Count == 0 ? start + 2 : this[Count - 1].End;
        }

        public int Count { get; }

        public long End { get; }

        public (long Start, long End) this[int number]
        {
            get
            {
                // Offsets count from 1, hence the byte taken off, and there is one more of them
                // than pieces, to end the last. With two pieces and the one-byte offsets 1, 5, 9,
                // the first piece lies from offsets + 3 to offsets + 7.
                var content = offsets + ((Count + 1L) * offsetSize) - 1;
                return (content + Offset(number), content + Offset(number + 1));
            }
        }

        private long Offset(int number)
        {
            var offset = 0L;
            for (var i = 0; i < offsetSize; i++)
                offset = (offset << 8) | (uint)bytes.Byte(offsets + ((long)number * offsetSize) + i);
            return offset;
        }
    }
}
