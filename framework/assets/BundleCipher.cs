using War.Common;

namespace War.Base;

/// <summary>The form in which the bundle of scripts is stored. Key and start value follow from the build's pass phrase and the bundle's name.</summary>
internal static class BundleCipher
{
    /// <summary>The text whose bytes are the key.</summary>
    public static string Key { get; } = AlgorithmUtils.HashUtf8MD5(BuildSettings.Get("BundlePassPhrase"));

    public static byte[] Encrypt(byte[] plain, string name) => Aes.Encryptor(plain, Key, StartOf(name));

    public static byte[] Decrypt(byte[] stored, string name) => Aes.Decryptor(stored, Key, StartOf(name));

    private static string StartOf(string name) => AlgorithmUtils.HashUtf8MD5(name).Substring(8, 16);
}
