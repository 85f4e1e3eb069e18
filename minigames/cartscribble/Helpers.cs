using System.Globalization;
using System.Numerics;
using Engine;

namespace CartScribble;

// What the game's scripts reckon with.

public static class TextUtils
{
    /// <summary>As in "999", "1.5K" or "2.3M".</summary>
    public static string Parse(long number) => number switch
    {
        < 1_000 or long.MaxValue => number.ToString(CultureInfo.InvariantCulture),
        < 1_000_000 => Shorten(number, 1e3, "K"),
        < 1_000_000_000 => Shorten(number, 1e6, "M"),
        < 1_000_000_000_000 => Shorten(number, 1e9, "B"),
        _ => Shorten(number, 1e12, "T"),
    };

    /// <summary>As in "12,500".</summary>
    public static string Comma(long n) => n.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>As in "2:05".</summary>
    public static string SecToTime(int s) => $"{s / 60}:{s % 60:D2}";

    /// <summary>The text with the mark that colours it.</summary>
    public static string Color(string text, Color color)
    {
        var bytes = color.ToBytes(); // red comes last
        return $"<color=#{bytes & 255:X2}{(bytes >> 8) & 255:X2}{(bytes >> 16) & 255:X2}>{text}</color>";
    }

    private static string Shorten(long number, double unit, string sign) => (number / unit).ToString("0.0", CultureInfo.InvariantCulture) + sign;
}

/// <summary>Angles count to the left, from the right.</summary>
public static class VectorUtils
{
    private const float Degrees = 180 / MathF.PI;

    public static float GetRad(this Vector2 v) => MathF.Atan2(v.Y, v.X);

    public static float GetDeg(this Vector2 v) => v.GetRad() * Degrees;

    public static Vector2 ClampMag(this Vector2 v, float mag) => v.SetMag(Math.Clamp(v.Length(), 0, mag));

    public static Vector2 SetMag(this Vector2 v, float mag) => v.SetRadMag(v.GetRad(), mag);

    public static Vector2 SetRad(this Vector2 v, float rad) => v.SetRadMag(rad, v.Length());

    public static Vector2 SetDeg(this Vector2 v, float deg) => v.SetRad(deg / Degrees);

    public static Vector2 SetRadMag(this Vector2 v, float rad, float mag) => new Vector2(MathF.Cos(rad), MathF.Sin(rad)) * mag;

    // A vector as a range, from x to y.
    public static float Random(this Vector2 v) => Chance.Range(v.X, v.Y);

    public static float PercentOf(this Vector2 v, float value) => (value - v.X) / (v.Y - v.X);

    public static float PercentBy(this Vector2 v, float p) => v.X + ((v.Y - v.X) * p);
}

public static class LayerSetUtils
{
    public static bool Includes(this LayerSet mask, int layer) => mask.Contains(layer);
}

public static class ColliderUtils
{
    /// <summary>Anywhere in the space that the box takes.</summary>
    public static Vector3 RandomPoint(this BoxCollider3D box)
    {
        var (min, max) = (box.Bounds.Min, box.Bounds.Max);
        return new Vector3(Chance.Range(min.X, max.X), Chance.Range(min.Y, max.Y), Chance.Range(min.Z, max.Z));
    }
}
