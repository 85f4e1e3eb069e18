using System.Security.Cryptography;
using System.Text;
using Engine;
using Scripting;
using War.Common;
using Aes = War.Common.Aes;

namespace War.Script;

// Sums, secrets and texts. A "character" is one of UTF-16.
public partial class Utility
{
    private const uint HashLimit = 32749;

    private static readonly string textKey = AlgorithmUtils.HashUtf8MD5(BuildSettings.Get("TextPassPhrase"));

    public static void Swap<T>(ref T t1, ref T t2) => (t1, t2) = (t2, t1);

    /// <summary>A small number for a text, always the same.</summary>
    public static uint BKDRHash(string strToHash)
    {
        var hash = 0u;
        foreach (var character in strToHash)
            hash = (character + (hash * 131)) % HashLimit;
        return hash;
    }

    public static string Md5(string val) => AlgorithmUtils.HashUtf8MD5(val);

    /// <summary>In capital letters, unlike <see cref="Md5"/>.</summary>
    public static string SHA1(string content) => SHA1(content, Encoding.UTF8);

    public static string SHA1(string content, Encoding encode)
    {
        try
        {
            return Convert.ToHexString(System.Security.Cryptography.SHA1.HashData(encode.GetBytes(content)));
        }
        catch (Exception error)
        {
            throw new CryptographicException("SHA1加密出错：" + error.Message, error);
        }
    }

    /// <summary>Encrypts a text with the key of this build, into Base64.</summary>
    /// <param name="iv">16 bytes in UTF-8.</param>
    public static string Encryptor(string plain, string iv) => Convert.ToBase64String(Aes.Encryptor(Encoding.UTF8.GetBytes(plain), textKey, iv));

    public static string Decryptor(string encrypted, string iv) => Encoding.UTF8.GetString(Aes.Decryptor(Convert.FromBase64String(encrypted), textKey, iv));

    /// <summary>The beginning of a text that fits into so many bytes.</summary>
    public static string LimitString(int maxLength, string str)
    {
        var (bytes, kept) = (0, 0);
        foreach (var letter in str.EnumerateRunes())
        {
            bytes += letter.Utf8SequenceLength;
            if (bytes > maxLength)
                return str[..kept];
            kept += letter.Utf16SequenceLength;
        }

        return str;
    }

    public static int GetStringByteLen(string str) => Encoding.UTF8.GetByteCount(str);

    /// <summary>Scrambles a text by swapping characters from both ends; done twice, it gives the text back.</summary>
    /// <param name="skip">How many characters there are from one swap to the next.</param>
    public static string? ChangeString(string? str, int skip)
    {
        if (string.IsNullOrEmpty(str))
            return str;

        ArgumentOutOfRangeException.ThrowIfLessThan(skip, 1);
        var characters = str.ToCharArray();
        for (var i = 0L; i < str.Length / 2; i += skip)
            (characters[i], characters[^((int)i + 1)]) = (characters[^((int)i + 1)], characters[i]);
        return new string(characters);
    }

    /// <param name="index">From 1 on.</param>
    public static string? GetCharInString(string str, int index) => GetSubString(str, index, 1);

    /// <inheritdoc cref="GetCharInString"/>
    public static string? GetSubString(string str, int index, int count) =>
        (long)index + count - 1 > str.Length ? null : str.Substring(index - 1, count);

    public static string[] GetCharArray(string str) => Array.ConvertAll(str.ToCharArray(), static character => character.ToString());

    public static Component? GetArrayIndex(IReadOnlyList<Component>? array, int index) => FindAt(array, index, "GetArrayIndex array can not be empty!");

    public static T? GetArrayIndex<T>(IReadOnlyList<T>? array, int index) => FindAt(array, index, "GetArrayIndex generic array can not be empty!");

    /// <summary>Whether "1.10" is newer than "1.9". Of two that begin alike, the longer one is.</summary>
    public static bool VersionIsHigher(string left, string right) => Base.AssetBundleManager.VersionIsHigher(left, right);

    /// <param name="hex">Two digits each for red, green, blue and alpha.</param>
    public static Color HexToColor(string hex)
    {
        var parts = Convert.FromHexString(hex.AsSpan(0, 8));
        return new Color(parts[0] / 255f, parts[1] / 255f, parts[2] / 255f, parts[3] / 255f);
    }

    /// <summary>The lowest 32 bits of a number, as 0 or 1, at the places 0 to 31 of a table.</summary>
    public static ScriptTable IntToBiteArray(long num)
    {
        var bits = LuaEnvironment.LuaState!.NewTable();
        for (var place = 0; place < 32; place++)
            bits.Set(place, (num & (1 << place)) > 0 ? 1 : 0); // the last one, for which the mask is negative, stands for all higher bits too
        return bits;
    }

    public static string NewGUID() => Guid.NewGuid().ToString();

    private static T? FindAt<T>(IReadOnlyList<T>? array, int index, string complaint)
    {
        if (array == null)
            Log.Error(complaint);
        return array != null && index >= 0 && index < array.Count ? array[index] : default;
    }
}
