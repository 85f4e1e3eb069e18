using System.Text.RegularExpressions;

namespace Pack.Sounds;

internal readonly record struct PatternNote(float Beat, float Beats, int Degree, float Volume);

/// <summary>
/// Reads "1 . 5 3' | ac - b! .": bars, whose signs share the bar evenly. Digits are degrees of the scale, a b c d the
/// tones of the bar's chord, x is a drum's one note; ' is an octave up, a comma one down; - holds on, a dot is silence;
/// ! is loud, ? soft.
/// </summary>
internal static partial class Pattern
{
    public const int BeatsInBar = 4;

    [GeneratedRegex("([1-7a-dx])([',]*)")]
    private static partial Regex Tones { get; }

    [GeneratedRegex("^([.-]|([1-7a-dx][',]*)+[!?]?)$")]
    private static partial Regex Sign { get; }

    public static IEnumerable<PatternNote> Read(string? pattern, Bar bar)
    {
        if (pattern == null)
            yield break;

        var bars = pattern.Split('|');
        var signs = bars[bar.Number % bars.Length].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var length = (float)BeatsInBar / signs.Length;
        if (signs.FirstOrDefault(s => !Sign.IsMatch(s)) is { } unknown)
            throw new InvalidDataException($"'{unknown}' in the pattern '{pattern}' is no sign. See README.md.");

        for (var s = 0; s < signs.Length; s++)
        {
            var held = 1 + signs.Skip(s + 1).TakeWhile(sign => sign == "-").Count();
            foreach (Match tone in Tones.Matches(signs[s]))
                yield return new PatternNote(s * length, held * length, Degree(tone, bar.Chord), Volume(signs[s]));
        }
    }

    private static int Degree(Match tone, int chord)
    {
        var sign = tone.Groups[1].Value[0];
        var octaves = tone.Groups[2].Value.Sum(mark => mark == '\'' ? 1 : -1);
        var root = chord > 4 ? chord - 7 : chord; // the basses of all chords lie close together
        return (7 * octaves) + sign switch
        {
            'x' => 1,
            >= 'a' => root + (2 * (sign - 'a')),
            _ => sign - '0',
        };
    }

    private static float Volume(string sign) => sign[^1] switch { '!' => 1, '?' => 0.7f, _ => 0.85f };
}
