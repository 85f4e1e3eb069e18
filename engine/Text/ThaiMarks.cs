using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Thai marks stand in up to two rows above their consonant, lower if a row is free, and further left beside a tall one.
/// Fonts have a glyph for each case, under numbers of their own that most have in common.
/// </summary>
internal static class ThaiMarks
{
    private const int FirstTone = 0x0E48;
    private const int LastTone = 0x0E4C;
    private const int Am = 0x0E33; // a vowel whose left part stands above the consonant before it

    public static void Place(List<Letter> letters)
    {
        var placed = CollectionsMarshal.AsSpan(letters);
        for (var i = 0; i < placed.Length; i++)
        {
            var form = FormOf(placed, i);
            if (form != 0 && placed[i].Glyph.Face is { } face && face.Find(form) is { Glyph: > 0 } glyph)
                placed[i] = placed[i] with { Glyph = glyph };
        }
    }

    /// <returns>The number of the glyph for that place; 0 for the usual one.</returns>
    private static int FormOf(ReadOnlySpan<Letter> letters, int index)
    {
        var mark = letters[index].Character;
        if (mark is 0x0E0D or 0x0E10 && index + 1 < letters.Length && IsLowerVowel(letters[index + 1].Character))
            return mark == 0x0E0D ? 0xF70F : 0xF700; // these lose their foot to a vowel below
        if (index == 0 || mark is < 0x0E31 or > 0x0E4D)
            return 0;

        var consonant = index - 1;
        while (consonant > 0 && IsMark(letters[consonant].Character))
            consonant--;
        var isBesideTall = letters[consonant].Character is 0x0E1B or 0x0E1D or 0x0E1F or 0x0E2C;

        if (mark is >= FirstTone and <= LastTone)
        {
            var isAbove = IsUpperVowel(letters[index - 1].Character) || (index + 1 < letters.Length && letters[index + 1].Character == Am);
            var row = isAbove ? (isBesideTall ? 0xF713 : 0) : isBesideTall ? 0xF705 : 0xF70A;
            return row == 0 ? 0 : row + mark - FirstTone;
        }

        if (IsLowerVowel(mark) && letters[consonant].Character is 0x0E0E or 0x0E0F)
            return 0xF718 + mark - 0x0E38;
        if (!isBesideTall)
            return 0;

        return mark switch
        {
            0x0E31 => 0xF710,
            >= 0x0E34 and <= 0x0E37 => 0xF701 + mark - 0x0E34,
            0x0E47 => 0xF712,
            0x0E4D => 0xF711,
            _ => 0,
        };
    }

    private static bool IsMark(int character) => character is 0x0E31 or (>= 0x0E34 and <= 0x0E3A) or (>= 0x0E47 and <= 0x0E4E);

    private static bool IsLowerVowel(int character) => character is >= 0x0E38 and <= 0x0E3A;

    private static bool IsUpperVowel(int character) => character is 0x0E31 or (>= 0x0E34 and <= 0x0E37) or 0x0E47 or 0x0E4D;
}
