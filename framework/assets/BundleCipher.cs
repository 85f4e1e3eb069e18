using System.Reflection;
using System.Security.Cryptography;
using System.Text;

namespace War.Base;

/// <summary>The form in which the bundle of scripts is stored. Key and start follow from the build's pass phrase and the bundle's name.</summary>
internal static class BundleCipher
{
    /// <summary>The text whose bytes are the key.</summary>
    public static string Key { get; } = HashOf(FindPassPhrase());

    public static byte[] Encrypt(byte[] plain, string bundle)
    {
        using var aes = MakeAes();
        return aes.EncryptCbc(plain, StartOf(bundle));
    }

    public static byte[] Decrypt(byte[] stored, string bundle)
    {
        using var aes = MakeAes();
        return aes.DecryptCbc(stored, StartOf(bundle));
    }

    private static Aes MakeAes()
    {
        var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(Key);
        return aes;
    }

    private static byte[] StartOf(string bundle) => Encoding.UTF8.GetBytes(HashOf(bundle).Substring(8, 16));

    private static string HashOf(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    private static string FindPassPhrase() => typeof(BundleCipher).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(static setting => setting.Key == "BundlePassPhrase").Value!;
}
