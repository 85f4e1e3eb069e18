using System.Security.Cryptography;
using System.Text;

namespace War.Common;

/// <summary>AES in CBC mode, with keys and start values given as texts. May be used on any thread.</summary>
public static class Aes
{
    private const int BlockLength = 16;
    private const int PieceLength = 1 << 18;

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
        var start = Encoding.UTF8.GetBytes(iv);
        using var cipher = Make(key);
        if (bs.Length < 2 * PieceLength || bs.Length % BlockLength != 0)
            return cipher.DecryptCbc(bs, start);

        // To decrypt a block, only the stored one before it is needed, so pieces can be decrypted side by side.
        var end = cipher.DecryptCbc(bs.AsSpan(^BlockLength..), bs.AsSpan(^(2 * BlockLength)..^BlockLength));
        var plain = GC.AllocateUninitializedArray<byte>(bs.Length - BlockLength + end.Length);
        end.CopyTo(plain, bs.Length - BlockLength);
        Parallel.For(0, (bs.Length - BlockLength + PieceLength - 1) / PieceLength, piece =>
        {
            using var own = Make(key);
            var from = piece * PieceLength;
            var length = Math.Min(PieceLength, bs.Length - BlockLength - from);
            own.DecryptCbc(bs.AsSpan(from, length), piece == 0 ? start : bs.AsSpan(from - BlockLength, BlockLength), plain.AsSpan(from, length), PaddingMode.None);
        });
        return plain;
    }

    private static SymmetricAlgorithm Make(string key)
    {
        var cipher = System.Security.Cryptography.Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key);
        return cipher;
    }
}
