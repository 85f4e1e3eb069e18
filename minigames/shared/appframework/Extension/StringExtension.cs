using System.Globalization;
using System.Text.RegularExpressions;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Extension;

public static partial class StringExtension
{
    /// <summary>Only its letters from A to Z.</summary>
    public static string GetEnglishName(this string text) => string.Concat(text.Where(char.IsAsciiLetter));

    /// <summary>Without what stands in brackets.</summary>
    public static string GetNameNoBrackets(this string text) => Brackets().Replace(text, "").Trim();

    public static string GetLastPartNameOfPath(this string path) => path.TrimEnd('/', '\\').Split('/', '\\')[^1];

    /// <summary>0 if it is no number.</summary>
    public static int ToInt32(this string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static long ToInt64(this string? text) => long.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    public static float ToFloat(this string? text) => float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    [GeneratedRegex(@"\([^(]*?\)")]
    private static partial Regex Brackets();
}
