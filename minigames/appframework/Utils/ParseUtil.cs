using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>Texts as values, and what else the framework's messages need.</summary>
public static class ParseUtil
{
    private static readonly byte[] key = Encoding.UTF8.GetBytes(BuildSetting.Get("BodyKey"));
    private static readonly byte[] vector = Encoding.UTF8.GetBytes(BuildSetting.Get("BodyVector"));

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

    /// <summary>Whether a point is that near to a line between its ends.</summary>
    public static bool CheckPointIsInLine(Vector2 pf, Vector2 p1, Vector2 p2, float range)
    {
        var line = p2 - p1;
        var part = Vector2.Dot(pf - p1, line) / line.LengthSquared();
        return part is > 0 and < 1 && Vector2.Distance(p1 + (line * part), pf) <= range;
    }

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

    /// <summary>Enciphers what is posted, as the game's server expects it.</summary>
    public static byte[] AESEncrypt(byte[] contentBytes)
    {
        if (contentBytes.Length == 0)
            return contentBytes;

        using var cipher = Aes.Create();
        cipher.Key = key;
        return Encoding.UTF8.GetBytes(Convert.ToBase64String(cipher.EncryptCbc(contentBytes, vector)));
    }

    public static byte[] AESDecipher(byte[] datas)
    {
        if (datas.Length == 0)
            return datas;

        using var cipher = Aes.Create();
        cipher.Key = key;
        return cipher.DecryptCbc(Convert.FromBase64String(Encoding.UTF8.GetString(datas)), vector);
    }

    private static float[] Numbers(string str, char sep, int count) => [.. str.Split(sep).Take(count).Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
}
