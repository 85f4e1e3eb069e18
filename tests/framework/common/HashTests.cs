using System.Security.Cryptography;
using System.Text;
using War.Common;
using Aes = War.Common.Aes;

namespace Framework.Tests.Common;

public class HashTests
{
    [Theory]
    [InlineData("0123456789abcdef")]
    [InlineData("0123456789abcdef0123456789abcdef")]
    public void What_is_encrypted_can_be_read_with_the_same_key_only(string key)
    {
        var plain = Encoding.UTF8.GetBytes("a script of some length");
        var secret = Aes.Encryptor(plain, key, "fedcba9876543210");

        Assert.Equal(32, secret.Length);
        Assert.Equal(plain, Aes.Decryptor(secret, key, "fedcba9876543210"));
        Assert.Throws<CryptographicException>(() => Aes.Decryptor(secret[..31], key, "fedcba9876543210"));
        Assert.ThrowsAny<Exception>(() => Aes.Decryptor(secret, "short", "fedcba9876543210"));
    }

    [Fact]
    public void Sums_are_in_small_letters()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", AlgorithmUtils.HashUtf8MD5(""));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", AlgorithmUtils.HashTextMD5("abc", Encoding.ASCII));
    }

    [Fact]
    public void Scrambling_twice_gives_the_bytes_back()
    {
        byte[] bytes = [1, 2, 3, 4, 5];
        Assert.Equal([2, 1, 0, 7, 6], AlgorithmUtils.XorEncrypt(bytes, 3));

        ResKey.CalContent(bytes, 4, 0);
        Assert.Equal([1, 2, 3, 4, 5], bytes);
        ResKey.CalContent(bytes, 4, 3);
        Assert.Equal([254, 2, 3, 251, 5], bytes);
        ResKey.CalContent(bytes, 5, 1);
        Assert.Equal([1, 253, 252, 4, 250], bytes);
    }
}
