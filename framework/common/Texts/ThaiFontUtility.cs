using System.Diagnostics.CodeAnalysis;
using System.Text;

namespace War.Common;

/// <summary>
/// Writes Thai with the forms of its marks that fit their neighbours: lower where a row is free, further left beside a tall
/// consonant. Fonts have them under numbers of their own.
/// </summary>
public static class ThaiFontUtility
{
    private const char SaraAa = '\u0E32';
    private const char SaraAm = '\u0E33'; // a ring above the consonant, and SaraAa
    private const char Nikhahit = '\u0E4D'; // that ring alone
    private const char RingBesideTall = '\uF711';

    // From a tone mark to its forms, from a vowel below to its lower one.
    private const int LeftLow = 0xF705 - 0x0E48;
    private const int Low = 0xF70A - 0x0E48;
    private const int Left = 0xF713 - 0x0E48;
    private const int UnderFoot = 0xF718 - 0x0E38;

    public static bool IsThaiString([NotNullWhen(true)] string? s) => s != null && s.AsSpan().ContainsAnyInRange('\u0E00', '\u0E7F');

    /// <summary>A tone mark, which stands on top of all others.</summary>
    public static bool IsTop(char c) => c is >= '\u0E48' and <= '\u0E4C';

    /// <summary>A vowel below its consonant.</summary>
    public static bool IsLower(char c) => c is >= '\u0E38' and <= '\u0E3A';

    public static bool IsBase(char c) => c is (>= '\u0E01' and <= '\u0E30') or '\u0E40' or '\u0E41';

    /// <summary>A tall consonant.</summary>
    public static bool IsBaseAsc(char c) => c is '\u0E1B' or '\u0E1D' or '\u0E1F' or '\u0E2C';

    /// <summary>A consonant with a foot.</summary>
    public static bool IsBaseDesc(char c) => c is '\u0E0E' or '\u0E0F';

    /// <summary>A vowel above its consonant.</summary>
    public static bool IsUpper(char c) => c is '\u0E31' or (>= '\u0E34' and <= '\u0E37') or '\u0E47' or Nikhahit;

    [return: NotNullIfNotNull(nameof(s))]
    public static string? Adjust(string? s)
    {
        if (!IsThaiString(s))
            return s;

        var result = new StringBuilder(s.Length);
        for (var i = 0; i < s.Length; i++)
        {
            var next = i + 1 < s.Length ? s[i + 1] : '\0';
            if (IsTop(s[i]) && i > 0 && next is SaraAm or Nikhahit && IsBaseAsc(Carrier(s, i)))
            {
                result.Append(RingBesideTall).Append((char)(s[i] + Left));
                if (next == SaraAm)
                    result.Append(SaraAa);
                i++;
                continue;
            }

            result.Append(FormOf(s, i, next));
        }

        return result.ToString();
    }

    /// <summary>What a mark stands on, past a vowel below.</summary>
    private static char Carrier(string s, int mark) => IsLower(s[mark - 1]) && mark > 1 ? s[mark - 2] : s[mark - 1];

    private static char FormOf(string s, int i, char next)
    {
        var (c, before) = (s[i], i > 0 ? s[i - 1] : '\0');
        if (IsTop(c) && i > 0)
            return (char)(c + FormOfTop(s, i, next));
        if (IsUpper(c) && IsBaseAsc(before))
            return BesideTall(c);
        if (IsLower(c) && IsBaseDesc(before))
            return (char)(c + UnderFoot);
        if (!IsLower(next))
            return c;

        return c switch // these lose their foot
        {
            '\u0E10' => '\uF700',
            '\u0E0D' => '\uF70F',
            _ => c,
        };
    }

    private static int FormOfTop(string s, int i, char next)
    {
        var carrier = Carrier(s, i);
        if (IsBase(carrier))
            return next is SaraAm or Nikhahit ? 0 : IsBaseAsc(carrier) ? LeftLow : Low;
        return i > 1 && IsUpper(s[i - 1]) && IsBaseAsc(s[i - 2]) ? Left : 0;
    }

    private static char BesideTall(char vowel) => vowel switch
    {
        '\u0E31' => '\uF710',
        '\u0E47' => '\uF712',
        Nikhahit => RingBesideTall,
        _ => (char)(vowel + 0xF701 - 0x0E34),
    };
}
