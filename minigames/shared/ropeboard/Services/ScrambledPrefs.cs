using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace RopeBoard;

/// <summary>Keeps numbers in the preferences so that nobody reads or changes them by a text editor.</summary>
public static class ScrambledPrefs
{
    private const string Salt = "quarn";

    public static void SetInt(string key, int value)
    {
        var text = Encoding.UTF8.GetBytes(value.ToString(CultureInfo.InvariantCulture));
        Preferences.SetText(NameOf(key), Convert.ToBase64String(Mix(key, text)));
    }

    /// <returns>What <see cref="SetInt"/> has kept, or else the plain number of that name.</returns>
    public static int GetInt(string key, int otherwise = 0)
    {
        var buffer = new byte[64];
        return Convert.TryFromBase64String(Preferences.GetText(NameOf(key)), buffer, out var length) && length > 0
            && int.TryParse(Encoding.UTF8.GetString(Mix(key, buffer[..length])), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value)
            ? value
            : Preferences.GetInt(key, otherwise);
    }

    private static string NameOf(string key) => Convert.ToHexString(HashOf(key + Salt));

    private static byte[] Mix(string key, byte[] text)
    {
        var mask = HashOf(Salt + key);
        for (var i = 0; i < text.Length; i++)
            text[i] ^= mask[i % mask.Length];
        return text;
    }

    private static byte[] HashOf(string text) => SHA256.HashData(Encoding.UTF8.GetBytes(text));
}
