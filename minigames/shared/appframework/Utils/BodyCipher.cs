using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>Enciphers what the game and its server post to each other, with the key that both were built with: see Body.props.</summary>
internal static class BodyCipher
{
    private static readonly byte[] key = Setting("BodyKey");
    private static readonly byte[] vector = Setting("BodyVector");

    public static byte[] Encrypt(byte[] plain)
    {
        using var cipher = Aes.Create();
        cipher.Key = key;
        return Encoding.UTF8.GetBytes(Convert.ToBase64String(cipher.EncryptCbc(plain, vector)));
    }

    public static byte[] Decipher(byte[] body)
    {
        using var cipher = Aes.Create();
        cipher.Key = key;
        return cipher.DecryptCbc(Convert.FromBase64String(Encoding.UTF8.GetString(body)), vector);
    }

    private static byte[] Setting(string name) =>
        Encoding.UTF8.GetBytes(typeof(BodyCipher).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(setting => setting.Key == name).Value!);
}
