using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>Texts as values, and what else the framework's messages need.</summary>
public static class ParseUtil
{
    public static Color StringToColor(string str, char sep) => Numbers(str, sep, 4) is var parts ? new Color(parts[0], parts[1], parts[2], parts[3]) : default;

    public static Vector3 StringToVector3(string str, char sep) => new(Numbers(str, sep, 3));

    public static Vector2 StringToVector2(string str, char sep) => new(Numbers(str, sep, 2));

    /// <summary>Rounds to some decimal places, halves to even.</summary>
    public static Vector3 FormatFloat(Vector3 val, int n) => new(MathF.Round(val.X, n), MathF.Round(val.Y, n), MathF.Round(val.Z, n));

    public static string AddSep(string source, string sep) => string.Join(sep, source.ToCharArray());

    /// <summary>The seconds since 1970.</summary>
    public static long GetTimestap() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <param name="formatStr">Gets hours, minutes and seconds.</param>
    public static string FormatHMSTime(string formatStr, int sec) => string.Format(CultureInfo.InvariantCulture, formatStr, sec / 3600, sec % 3600 / 60, sec % 60);

    public static string FormatHMTime(string formatStr, int sec) => string.Format(CultureInfo.InvariantCulture, formatStr, sec / 3600, sec % 3600 / 60);

    /// <param name="formatStr">Gets all minutes, and the seconds.</param>
    public static string FormatMSTime(string formatStr, int sec) => string.Format(CultureInfo.InvariantCulture, formatStr, sec / 60, sec % 60);

    /// <summary>A member of an object; the default of the kind asked for if it isn't there.</summary>
    public static T? GetJsonValue<T>(JsonNode? data, string key)
    {
        if (data is not JsonObject members || members[key] is not { } member)
            return default;
        if (member is T node)
            return node;

        var text = member.GetValueKind() == JsonValueKind.String ? member.GetValue<string>() : member.ToJsonString();
        return (T?)Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture);
    }

    /// <exception cref="ArgumentException">No value has exactly that name.</exception>
    public static T StringToEnum<T>(string val) where T : struct, Enum => Enum.Parse<T>(val);

    /// <summary>Whether a selection, made of bits, has the bit that a value counts to.</summary>
    public static bool IsSelectEnum<T>(T cur, T select) where T : struct, Enum =>
        ((Convert.ToInt64(select, CultureInfo.InvariantCulture) >> (int)(Convert.ToInt64(cur, CultureInfo.InvariantCulture) & 31)) & 1) != 0;

    public static Vector3 GetPosByMatrix(Matrix4x4 matrix) => matrix.Translation;

    public static Quaternion GetQuaByMatrix(Matrix4x4 matrix) => Matrix4x4.Decompose(matrix, out _, out var rotation, out _) ? rotation : Quaternion.Identity;

    public static Vector3 GetScaleByMatrix(Matrix4x4 matrix) =>
        new(Vector3.TransformNormal(Vector3.UnitX, matrix).Length(), Vector3.TransformNormal(Vector3.UnitY, matrix).Length(), Vector3.TransformNormal(Vector3.UnitZ, matrix).Length());

    /// <summary>Where a point of the world is seen on the screen.</summary>
    public static Vector2 World2ViewPoint(Camera camera, Vector3 worldPoint)
    {
        var point = camera.WorldToScreen(worldPoint);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Whether a point is that near to a line between its ends.</summary>
    public static bool CheckPointIsInLine(Vector2 pf, Vector2 p1, Vector2 p2, float range)
    {
        var line = p2 - p1;
        var part = Vector2.Dot(pf - p1, line) / line.LengthSquared();
        return part is > 0 and < 1 && Vector2.Distance(p1 + (line * part), pf) <= range;
    }

    /// <summary>Where the lines from a to b and from c to d cross. Ends that only touch don't count.</summary>
    public static bool IntersectionPoint(Vector2 a, Vector2 b, Vector2 c, Vector2 d, out Vector2 point)
    {
        point = default;
        var (sideOfC, sideOfD) = (Side(a, b, c), Side(a, b, d));
        if (sideOfC * sideOfD >= 0 || Side(c, d, a) * Side(c, d, b) >= 0)
            return false;

        point = Vector2.Lerp(c, d, sideOfC / (sideOfC - sideOfD));
        return true;

        static float Side(Vector2 from, Vector2 to, Vector2 point) => ((to.X - from.X) * (point.Y - from.Y)) - ((to.Y - from.Y) * (point.X - from.X));
    }

    /// <summary>Whether a point lies in a rectangle or on its border.</summary>
    public static bool IsInRect(Vector2 checkPoint, Rect rect) =>
        checkPoint.X >= rect.Min.X && checkPoint.X <= rect.Max.X && checkPoint.Y >= rect.Min.Y && checkPoint.Y <= rect.Max.Y;

    /// <summary>Whether a point lies in a closed outline.</summary>
    public static bool IsInPolygon(Vector2 point, IReadOnlyList<Vector2> corners)
    {
        var isInside = false;
        for (int i = 0, last = corners.Count - 1; i < corners.Count; last = i++)
        {
            var (a, b) = (corners[i], corners[last]);
            if (point.Y < a.Y != point.Y < b.Y && point.X < a.X + ((b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y)))
                isInside = !isInside;
        }

        return isInside;
    }

    /// <summary>Turns a grid of rows and columns by a quarter.</summary>
    public static int[,] RotateArray(int[,] array, bool isClockwise)
    {
        var (rows, columns) = (array.GetLength(0), array.GetLength(1));
        var turned = new int[columns, rows];
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
                turned[isClockwise ? column : columns - 1 - column, isClockwise ? rows - 1 - row : row] = array[row, column];
        return turned;
    }

    /// <summary>Mirrors a grid: left and right, or else top and bottom.</summary>
    public static int[,] FlipArray(int[,] array, bool isHorizontal)
    {
        var (rows, columns) = (array.GetLength(0), array.GetLength(1));
        var flipped = new int[rows, columns];
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
                flipped[isHorizontal ? row : rows - 1 - row, isHorizontal ? columns - 1 - column : column] = array[row, column];
        return flipped;
    }

    /// <summary>Enciphers what is posted, as the game's server expects it.</summary>
    public static byte[] AESEncrypt(byte[] contentBytes) => contentBytes.Length == 0 ? contentBytes : BodyCipher.Encrypt(contentBytes);

    public static byte[] AESDecipher(byte[] datas) => datas.Length == 0 ? datas : BodyCipher.Decipher(datas);

    private static float[] Numbers(string str, char sep, int count) => [.. str.Split(sep).Take(count).Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
}
