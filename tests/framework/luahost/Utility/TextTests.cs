using System.Text;
using War.Common;

namespace Framework.Tests;

using Utility = War.Script.Utility;

/// <summary>Sums and secrets are checked with a program that others use for them.</summary>
public class TextTests
{
    private const string Text = "schön 你好 🎲";
    private const string Start = "0123456789abcdef";

    static TextTests() => Peer.Install("openssl");

    [Fact]
    public void Others_come_to_the_same_sums()
    {
        Assert.Equal(Sum("-md5"), Utility.Md5(Text));
        Assert.Equal(Sum("-sha1").ToUpperInvariant(), Utility.SHA1(Text));
        Assert.Equal("SHA1加密出错：", Assert.ThrowsAny<Exception>(static () => Utility.SHA1(null!)).Message[..9]);
    }

    [Fact]
    public void Others_read_our_secrets_and_we_theirs()
    {
        var key = Convert.ToHexString(Encoding.UTF8.GetBytes(AlgorithmUtils.HashUtf8MD5(BuildSettings.Get("TextPassPhrase"))));
        var cipher = $"openssl enc -aes-256-cbc -a -A -K {key} -iv {Convert.ToHexString(Encoding.UTF8.GetBytes(Start))}";

        Assert.Equal(Text, Shell($"printf %s '{Utility.Encryptor(Text, Start)}' | {cipher} -d"));
        Assert.Equal(Text, Utility.Decryptor(Shell($"printf %s '{Text}' | {cipher}"), Start));
        Assert.Throws<FormatException>(static () => Utility.Decryptor("no secret!", Start));
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("a", 97)]
    [InlineData("ab", 12805)]
    public void Texts_have_small_numbers(string text, uint number) => Assert.Equal(number, Utility.BKDRHash(text));

    [Theory]
    [InlineData(0, "")]
    [InlineData(3, "sch")]
    [InlineData(4, "sch")]
    [InlineData(5, "schö")]
    [InlineData(16, "schön 你好 ")] // half a die is none
    [InlineData(18, Text)]
    public void A_text_is_cut_between_letters(int bytes, string kept)
    {
        Assert.Equal(18, Utility.GetStringByteLen(Text));
        Assert.Equal(kept, Utility.LimitString(bytes, Text));
    }

    [Fact]
    public void Letters_are_swapped_and_picked()
    {
        Assert.Equal("edcba", Utility.ChangeString("abcde", 1));
        Assert.Equal("hbfdecga", Utility.ChangeString("abcdefgh", 2));
        Assert.Equal("abcdefgh", Utility.ChangeString(Utility.ChangeString("abcdefgh", 2), 2));
        Assert.Throws<ArgumentOutOfRangeException>(static () => Utility.ChangeString("abc", 0));

        Assert.Equal(["cd", null], [Utility.GetSubString("abcd", 3, 2), Utility.GetSubString("abcd", 4, 2)]);
        Assert.Equal(["d", null], [Utility.GetCharInString("abcd", 4), Utility.GetCharInString("abcd", 5)]);
        Assert.Equal([2, 0, 0], [Utility.GetArrayIndex([1, 2], 1), Utility.GetArrayIndex([1, 2], 2), Utility.GetArrayIndex<int>(null, 0)]);
        Assert.Equal(new Engine.Color(1, 0, 0.2f, 0.4f), Utility.HexToColor("FF003366"));
    }

    [Theory]
    [InlineData("1.10", "1.9", true)]
    [InlineData("1.9", "1.10", false)]
    [InlineData("1.2", "1.2.0", false)]
    [InlineData("1.2.0", "1.2", true)]
    [InlineData("1.2", "1.2", false)]
    public void The_higher_version_is_newer(string left, string right, bool isHigher) => Assert.Equal(isHigher, Utility.VersionIsHigher(left, right));

    private static string Sum(string kind) => Shell($"printf %s '{Text}' | openssl dgst {kind} -r").Split(' ')[0];

    private static string Shell(string command) => Peer.Run("/bin/sh", "-c", command);
}
