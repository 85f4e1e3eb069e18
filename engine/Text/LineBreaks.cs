using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>Whether a line may end at some place.</summary>
internal enum LineBreak
{
    Never,

    /// <summary>Only if a single word is longer than the line.</summary>
    InNeed,
    Allowed,
}

/// <summary>Where lines end: at spaces; between Chinese, Japanese and Korean characters; and between syllables of Thai, which has no spaces.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = "，。、；：？！）》〉」』】〕”’…—～·％℃ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々,.;:?!)]}%";
    private const string NeverLast = "（《〈「『【〔“‘￥([{$";

    private const int ThaiSilencer = 0x0E4C;

    /// <summary>Whether a line may end before a letter that isn't its first.</summary>
    public static LineBreak Before(List<Letter> letters, int index)
    {
        var (last, next) = (letters[index - 1], letters[index]);
        if (next.IsSpace || next.Character == Letter.ZeroWidthSpace)
            return LineBreak.Never;
        if (last.IsSpace || last.Character == Letter.ZeroWidthSpace)
            return LineBreak.Allowed;
        if (IsMark(next.Character) || IsGlue(next.Character) || IsGlue(last.Character))
            return LineBreak.Never;
        if (Contains(NeverFirst, next.Character) || Contains(NeverLast, last.Character))
            return LineBreak.InNeed;
        if (IsThai(last.Character) && IsThai(next.Character))
            return BetweenThai(letters, index);
        if (last.IsQuad || next.IsQuad || IsWordOfItsOwn(last.Character) || IsWordOfItsOwn(next.Character) || IsThai(last.Character) || IsThai(next.Character))
            return LineBreak.Allowed;
        return last.Character == '-' && Rune.IsLetter(ToRune(next.Character)) ? LineBreak.Allowed : LineBreak.InNeed;
    }

    /// <summary>Marks above and below, which stay with their letter.</summary>
    private static bool IsMark(int character) =>
        (IsThaiForm(character) && character is not (0xF700 or 0xF70F)) || Rune.GetUnicodeCategory(ToRune(character)) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark;

    /// <summary>Joins what stands on both sides: spaces that never break, and invisible joiners.</summary>
    private static bool IsGlue(int character) => character is 0x00A0 or 0x202F or 0x200D or 0x2060 or 0xFEFF;

    private static bool Contains(string characters, int character) => character <= char.MaxValue && characters.Contains((char)character);

    private static bool IsWordOfItsOwn(int character) =>
        character is (>= 0x2E80 and <= 0x9FFF) or (>= 0xAC00 and <= 0xD7A3) or (>= 0xF900 and <= 0xFAFF) or (>= 0xFF00 and <= 0xFFEF) or >= 0x1F000;

    private static bool IsThai(int character) => character is >= 0x0E01 and <= 0x0E5B || IsThaiForm(character);

    /// <summary>Texts can already hold the numbers of <see cref="ThaiMarks"/>.</summary>
    private static bool IsThaiForm(int character) => character is >= 0xF700 and <= 0xF71A;

    /// <summary>Some vowels open a syllable and some close one, which tells most of the places; without a dictionary, not all.</summary>
    private static LineBreak BetweenThai(List<Letter> letters, int index)
    {
        var (last, next) = (letters[index - 1].Character, letters[index].Character);
        var isNextSilent = index + 1 < letters.Count && letters[index + 1].Character == ThaiSilencer;
        if (IsOpening(last) || isNextSilent || next is 0x0E2F or 0x0E30 or 0x0E32 or 0x0E33 or 0x0E45 or 0x0E46 || NeedsEnd(letters, index - 1))
            return LineBreak.Never;
        return IsOpening(next) || last is 0x0E2F or 0x0E30 or 0x0E33 or 0x0E46 or ThaiSilencer ? LineBreak.Allowed : LineBreak.InNeed;
    }

    private static bool IsOpening(int character) => character is >= 0x0E40 and <= 0x0E44;

    /// <summary>After two short vowels, with or without a tone, the syllable goes on.</summary>
    private static bool NeedsEnd(List<Letter> letters, int index)
    {
        while (index > 0 && letters[index].Character is >= 0x0E48 and <= 0x0E4B)
            index--;
        return letters[index].Character is 0x0E31 or 0x0E47;
    }

    private static Rune ToRune(int character) => Rune.IsValid(character) ? new Rune(character) : Rune.ReplacementChar;
}
