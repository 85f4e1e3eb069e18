using System.Globalization;

namespace BraskG;

public static class MathfHelper
{
    // Numbers in thousands or millions, with so many decimals after a comma: 1,5K.
    public static string KMFormart2(float value) => Shorten(value, 100);

    public static string KMFormart1(float value) => Shorten(value, 10);

    public static string KMFormart0(float value) => Shorten(value, 1);

    public static string KMFormart2Vriant(float value) => Shorten(value, 100, " ");

    /// <summary>The product, rounded down to a multiple of the section.</summary>
    public static int NumFormat(float value, float mult, int Section) => Section * (int)MathF.Floor(value * mult / Section);

    /// <summary>Keeps the sign.</summary>
    public static float Root(float d, float intensity) => MathF.CopySign(MathF.Pow(MathF.Abs(d), 1 / intensity), d);

    private static string Shorten(float value, int parts, string gap = "") => value switch
    {
        > 1_000_000 => Write(MathF.Floor(value / (1_000_000 / parts)) / parts) + gap + "M",
        > 1_000 => Write(MathF.Floor(value / (1_000f / parts)) / parts) + gap + "K",
        _ => Write(value),
    };

    private static string Write(float value) => value.ToString("G7", CultureInfo.InvariantCulture).Replace('.', ',');
}

public static class SplineHelper
{
    /// <summary>Where on a line a length from its start ends, from 0 to 1; -1 if the line isn't so long.</summary>
    /// <param name="lengthTo">Measures the line from its start to such a place.</param>
    /// <param name="acc">How far off the answer may be.</param>
    public static float SplineLengthToPercent(Func<float, float> lengthTo, float length, float acc)
    {
        if (length < 0 || lengthTo(1) < length)
            return -1;

        var (left, right) = (0f, 1f);
        while (right - left > acc)
        {
            var middle = (left + right) / 2;
            if (lengthTo(middle) < length)
                left = middle;
            else
                right = middle;
        }

        return (left + right) / 2;
    }

    /// <summary>As above, measured from the end.</summary>
    public static float SplineLengthToPercentReverse(Func<float, float> lengthTo, float length, float acc) =>
        length < 0 ? -1 : SplineLengthToPercent(lengthTo, lengthTo(1) - length, acc);
}
