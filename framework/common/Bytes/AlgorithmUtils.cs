using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;
using System.Text;

namespace War.Common;

/// <summary>MD5 sums as 32 small hexadecimal digits. CRC-32 is <see cref="Engine.Crc32"/>.</summary>
public static class AlgorithmUtils
{
    public static string HashUtf8MD5(string text) => HashTextMD5(text, Encoding.UTF8);

    public static string HashTextMD5(string text, Encoding encoding) => HashMD5(encoding.GetBytes(text));

    public static string HashMD5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    /// <summary>A copy in which each byte is combined with the same one; doing it twice gives the bytes back.</summary>
    [return: NotNullIfNotNull(nameof(bytes))]
    public static byte[]? XorEncrypt(byte[]? bytes, byte value) => bytes == null ? null : Array.ConvertAll(bytes, old => (byte)(old ^ value));
}
