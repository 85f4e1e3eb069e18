using System.Security.Cryptography;
using System.Text;

namespace War.Common;

/// <summary>AES in CBC mode, with keys and start values given as texts. May be used on any thread.</summary>
public static class Aes
{
    /// <param name="key">16, 24 or 32 bytes in UTF-8.</param>
    /// <param name="iv">16 bytes in UTF-8.</param>
    public static byte[] Encryptor(byte[] bs, string key, string iv)
    {
        using var cipher = Make(key);
        return cipher.EncryptCbc(bs, Encoding.UTF8.GetBytes(iv));
    }

    /// <inheritdoc cref="Encryptor"/>
    public static byte[] Decryptor(byte[] bs, string key, string iv)
    {
        using var cipher = Make(key);
        return cipher.DecryptCbc(bs, Encoding.UTF8.GetBytes(iv));
    }

    private static SymmetricAlgorithm Make(string key)
    {
        var cipher = System.Security.Cryptography.Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key);
        return cipher;
    }
}
