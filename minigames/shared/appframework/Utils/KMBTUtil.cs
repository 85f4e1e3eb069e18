using System.Globalization;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

public static class KMBTUtil
{
    private static readonly string[] suffixes = ["", "K", "M", "B", "T"];

    /// <summary>Writes large numbers short: 15.00K, 150K, 25.00M.</summary>
    public static string FloatToKMBT(float num)
    {
        var times = 0;
        for (; times < suffixes.Length - 1 && num / 10_000 > 1; times++)
            num /= 1000;
        var words = num.ToString(CultureInfo.InvariantCulture);
        if (times == 0)
            return words;

        var digits = words.Split('.')[0].Length;
        var format = digits switch
        {
            2 => "0.00",
            3 => words.Contains('.') ? "0.0" : "0",
            4 => "0",
            _ => "",
        };
        return (digits == 4 ? MathF.Truncate(num) : num).ToString(format, CultureInfo.InvariantCulture) + suffixes[times];
    }
}
