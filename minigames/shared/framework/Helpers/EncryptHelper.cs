using System.Security.Cryptography;
using System.Text;
using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>
/// Makes short texts unreadable, and takes their fingerprints. The forms are those of texts that exist already; they aren't
/// safe enough for secrets.
/// </summary>
public static class EncryptHelper
{
    /// <summary>The key for calls without one: 16, 24 or 32 bytes. The game sets it.</summary>
    public static string AESKey
    {
        get => Statics<Keys>.Now.Aes;
        set => Statics<Keys>.Now.Aes = value;
    }

    /// <summary>As above, with 8 bytes.</summary>
    public static string DESKey
    {
        get => Statics<Keys>.Now.Des;
        set => Statics<Keys>.Now.Des = value;
    }

    public static string AESEncrypt(string value, string? aeskey = null) => Encrypt(Aes.Create(), value, aeskey, AESKey);

    /// <summary>Empty if it can't be read with that key.</summary>
    public static string AESDecrypt(string value, string? aeskey = null) => Decrypt(Aes.Create(), value, aeskey, AESKey);

    public static string DESEncrypt(string value, string? deskey = null) => Encrypt(DES.Create(), value, deskey, DESKey);

    /// <inheritdoc cref="AESDecrypt"/>
    public static string DESDecrypt(string value, string? deskey = null) => Decrypt(DES.Create(), value, deskey, DESKey);

    public static string MD5(string value) => Convert.ToHexString(System.Security.Cryptography.MD5.HashData(Encoding.UTF8.GetBytes(value)));

    /// <summary>Uses SHA-1, whatever its name says.</summary>
    public static string HMACMD5(string value, string hmacKey) => Convert.ToHexString(HMACSHA1.HashData(Encoding.UTF8.GetBytes(hmacKey), Encoding.UTF8.GetBytes(value)));

    public static string Base64Encode(string value) => Convert.ToBase64String(Encoding.Default.GetBytes(value));

    public static string Base64Decode(string value) => Encoding.Default.GetString(Convert.FromBase64String(value));

    private static string Encrypt(SymmetricAlgorithm cipher, string value, string? key, string usualKey)
    {
        using (cipher)
        {
            cipher.Key = Encoding.UTF8.GetBytes(string.IsNullOrEmpty(key) ? usualKey : key);
            return Convert.ToBase64String(cipher.EncryptEcb(Encoding.UTF8.GetBytes(value), PaddingMode.PKCS7));
        }
    }

    private static string Decrypt(SymmetricAlgorithm cipher, string value, string? key, string usualKey)
    {
        using (cipher)
        {
            try
            {
                cipher.Key = Encoding.UTF8.GetBytes(string.IsNullOrEmpty(key) ? usualKey : key);
                return Encoding.UTF8.GetString(cipher.DecryptEcb(Convert.FromBase64String(value), PaddingMode.PKCS7));
            }
            catch (Exception error) when (error is CryptographicException or FormatException or ArgumentException)
            {
                return "";
            }
        }
    }

    [OutlivesGame]
    private sealed class Keys
    {
        public string Aes = "";
        public string Des = "";
    }
}
