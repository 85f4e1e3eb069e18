using System.Globalization;
using System.Text;

namespace War.Common;

/// <summary>
/// Joins letters with the marks that follow them, as "é" out of two. Some systems copy texts that way, above all the names of
/// files. .NET itself can't do it here, since it runs without the tables of the world's languages.
/// </summary>
internal static class ComposedText
{
    private const int FirstSyllable = 0xAC00;
    private const int FirstInitial = 0x1100;
    private const int FirstVowel = 0x1161;
    private const int BeforeFinals = 0x11A7;
    private const int Vowels = 21;
    private const int Finals = 28;

    private static readonly Lazy<IReadOnlyDictionary<(char Letter, char Mark), char>> pairs = new(Load);

    public static string Of(string text)
    {
        var composed = new StringBuilder(text.Length);
        foreach (var next in text)
        {
            if (composed.Length > 0 && Join(composed[^1], next) is { } joined)
                composed[^1] = joined;
            else
                composed.Append(next);
        }

        return composed.ToString();
    }

    private static char? Join(char letter, char mark) =>
        mark < '\u0300' ? null : pairs.Value.TryGetValue((letter, mark), out var joined) ? joined : JoinHangul(letter, mark);

    /// <summary>Korean syllables are numbered by their parts.</summary>
    private static char? JoinHangul(char letter, char part)
    {
        if (letter - FirstInitial is >= 0 and < 19 and var initial && part - FirstVowel is >= 0 and < Vowels and var vowel)
            return (char)(FirstSyllable + (((initial * Vowels) + vowel) * Finals));
        if (letter is >= '\uAC00' and <= '\uD7A3' && (letter - FirstSyllable) % Finals == 0 && part - BeforeFinals is > 0 and < Finals and var final)
            return (char)(letter + final);
        return null;
    }

    /// <summary>Each line has a mark's number, and pairs of a letter without and with it.</summary>
    private static Dictionary<(char Letter, char Mark), char> Load()
    {
        using var file = new StreamReader(typeof(ComposedText).Assembly.GetManifestResourceStream("Compositions.txt")!);
        var known = new Dictionary<(char Letter, char Mark), char>();
        while (file.ReadLine() is { } line)
        {
            var mark = (char)int.Parse(line.AsSpan(0, 4), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
            for (var i = 5; i < line.Length; i += 2)
                known.Add((line[i], mark), line[i + 1]);
        }

        return known;
    }
}
