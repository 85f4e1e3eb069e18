using System.Globalization;

namespace RopeBoard;

/// <summary>Short forms of large numbers.</summary>
public static class NumbersFormat
{
    // As in Greece: a dot between thousands, a comma before fractions.
    private static readonly NumberFormatInfo dotted = new() { NumberGroupSeparator = ".", NumberDecimalSeparator = "," };

    /// <summary>As in "1.5K", "2.25M" or "3B".</summary>
    public static string ToKMB(this decimal number, IFormatProvider? culture = null) => number.ToString(FormatOf(Math.Abs(number)), culture ?? CultureInfo.InvariantCulture);

    /// <inheritdoc cref="ToKMB(decimal, IFormatProvider?)"/>
    public static string ToKMB(this double number, IFormatProvider? culture = null) => number.ToString(FormatOf((decimal)Math.Min(Math.Abs(number), 1e12)), culture ?? CultureInfo.InvariantCulture);

    /// <summary>As in "12.500".</summary>
    public static string NumberFormatVN(this double number) => number < 10 ? number.ToString(CultureInfo.InvariantCulture) : number.ToString("0,0", dotted);

    /// <summary>The whole number, or a short form if that is longer than so many characters.</summary>
    public static string NumberAutoKMBFormatVN(this double number, int length) =>
        number.ToString(CultureInfo.InvariantCulture).Length > length ? number.ToKMB(dotted) : number.NumberFormatVN();

    private static string FormatOf(decimal size) => size switch
    {
        > 999_999_999 => "0,,,.###B",
        > 999_999 => "0,,.##M",
        > 999 => "0,.#K",
        _ => "",
    };
}
