using System.Globalization;
using System.Numerics;
using Engine;

namespace lib_Tarnvo;

/// <summary>The texts of values that need no JSON, as "(1.5, 2)" or "RGBA(1.000, 0.500, 0.000, 1.000)".</summary>
internal static class ValueText
{
    private const string ColorStart = "RGBA(";

    /// <returns>Null for a value of any other type.</returns>
    public static string? Write(object value) => value switch
    {
        string text => text,
        bool or int or long or float or double => Convert.ToString(value, CultureInfo.InvariantCulture),
        Vector2 v => Invariant($"({v.X}, {v.Y})"),
        Vector3 v => Invariant($"({v.X}, {v.Y}, {v.Z})"),
        Vector4 v => Invariant($"({v.X}, {v.Y}, {v.Z}, {v.W})"),
        Vector2Int v => Invariant($"({v.x}, {v.y})"),
        Vector3Int v => Invariant($"({v.x}, {v.y}, {v.z})"),
        Color c => Invariant($"RGBA({c.R:F3}, {c.G:F3}, {c.B:F3}, {c.A:F3})"),
        Color32 c => Invariant($"RGBA({c.r}, {c.g}, {c.b}, {c.a})"),
        _ => null,
    };

    /// <returns>Null if the text is none of that type.</returns>
    public static object? Read(string text, Type type)
    {
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return bool.TryParse(text, out var isTrue) ? isTrue : null;
        if (type == typeof(int))
            return Number<int>(text);
        if (type == typeof(long))
            return Number<long>(text);
        if (type == typeof(float))
            return Number<float>(text);
        if (type == typeof(double))
            return Number<double>(text);
        if (type == typeof(Vector2))
            return Parts<float>(text, 2) is [var x, var y] ? new Vector2(x, y) : null;
        if (type == typeof(Vector3))
            return Parts<float>(text, 3) is [var x, var y, var z] ? new Vector3(x, y, z) : null;
        if (type == typeof(Vector4))
            return Parts<float>(text, 4) is [var x, var y, var z, var w] ? new Vector4(x, y, z, w) : null;
        if (type == typeof(Vector2Int))
            return Parts<int>(text, 2) is [var x, var y] ? new Vector2Int(x, y) : null;
        if (type == typeof(Vector3Int))
            return Parts<int>(text, 3) is [var x, var y, var z] ? new Vector3Int(x, y, z) : null;
        if (type == typeof(Color))
            return Parts<float>(text, 4, ColorStart.Length) is [var r, var g, var b, var a] ? new Color(r, g, b, a) : null;
        if (type == typeof(Color32))
            return Parts<byte>(text, 4, ColorStart.Length) is [var r, var g, var b, var a] ? new Color32(r, g, b, a) : null;
        return null;
    }

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);

    private static T? Number<T>(string text) where T : struct, INumber<T> =>
        T.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <param name="start">How many letters stand before the first number.</param>
    private static List<T>? Parts<T>(string text, int count, int start = 1) where T : struct, INumber<T>
    {
        if (text.Length <= start)
            return null;

        var parts = text[start..^1].Split(',');
        var numbers = new List<T>();
        foreach (var part in parts)
            if (Number<T>(part.Trim()) is { } number)
                numbers.Add(number);
        return parts.Length == count && numbers.Count == count ? numbers : null;
    }
}
