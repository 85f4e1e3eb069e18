/*
 * Turns characters into glyph numbers by searching a table in the font's bytes. The constructor
 * picks one subtable and keeps only its place and kind; FindGlyph then halves its way through that
 * subtable's groups or segments on each call. Both searches rely on entries sorted by character,
 * and give 0 where none covers it.
 */
namespace Engine;

/// <summary>Tells which glyph of a font shows a character.</summary>
internal sealed class CharacterMap
{
    private readonly FontBytes bytes;
    private readonly long map;
    private readonly bool isWide; // knows characters beyond the first 65,536

    public CharacterMap(FontBytes bytes, long table)
    {
        this.bytes = bytes;
        for (var i = 0; i < bytes.UShort(table + 2); i++)
        {
            var entry = table + 4 + (8L * i);
            var isUnicode = bytes.UShort(entry) == 0 || (bytes.UShort(entry) == 3 && bytes.UShort(entry + 2) is 1 or 10);
            var candidate = table + bytes.UInt(entry + 4);
            var format = bytes.UShort(candidate);
            // A format 12 subtable is final, since isWide shuts out all later entries. Among those
            // of format 4, the last one wins.
            if (!isUnicode || isWide || format is not (4 or 12))
                continue;

            map = candidate;
            isWide = format == 12;
        }

        if (map == 0)
            throw new InvalidDataException("The font doesn't tell which characters it has.");
    }

    public int FindGlyph(int character) => isWide ? FindInGroups(character) : FindInSegments(character);

    private int FindInGroups(int character)
    {
        var (low, high) = (0L, bytes.UInt(map + 12) - 1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            // First character, last character, glyph of the first: a group of 65, 90, 36 gives 37
            // for character 66.
            var group = map + 16 + (12 * middle);
            if (character < bytes.UInt(group))
                high = middle - 1;
            else if (character > bytes.UInt(group + 4))
                low = middle + 1;
            else
                return (int)(bytes.UInt(group + 8) + character - bytes.UInt(group));
        }

        return 0;
    }

    private int FindInSegments(int character)
    {
        if (character > char.MaxValue)
            return 0;

        var size = bytes.UShort(map + 6); // twice the number of segments: the bytes in each of four columns
        var (low, high) = (0, (size / 2) - 1);
        // Finds the first segment that doesn't end before the character. It may still begin after
        // it, so both bounds are checked below.
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (character > bytes.UShort(map + 14 + (2 * middle)))
                low = middle + 1;
            else
                high = middle;
        }

        var first = map + 16 + size + (2 * low);
        var start = bytes.UShort(first);
        if (character < start || character > bytes.UShort(map + 14 + (2 * low)))
            return 0;

        var shift = bytes.UShort(first + size);
        var offsetPlace = first + (2L * size);
        var offset = bytes.UShort(offsetPlace);
        // The sum wraps at 65,536, which lets a shift lead downwards: 65 with a shift of 65,507
        // gives 36.
        if (offset == 0)
            return (character + shift) & 0xFFFF;

        // The offset counts from its own place in the column, not from the start of the map.
        var glyph = bytes.UShort(offsetPlace + offset + (2 * (character - start)));
        return glyph == 0 ? 0 : (glyph + shift) & 0xFFFF;
    }
}
