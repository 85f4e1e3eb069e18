using System.Numerics;
using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class HelperTests : EngineTest
{
    [Theory]
    [InlineData(1500, "1,5K", "1,5K", "1K", "1,5 K")]
    [InlineData(1000, "1000", "1000", "1000", "1000")]
    [InlineData(999.5f, "999,5", "999,5", "999,5", "999,5")]
    [InlineData(2_345_678, "2,34M", "2,3M", "2M", "2,34 M")]
    [InlineData(-5000, "-5000", "-5000", "-5000", "-5000")]
    public void Numbers_are_shortened(float value, string two, string one, string none, string apart) =>
        Assert.Equal((two, one, none, apart), (MathfHelper.KMFormart2(value), MathfHelper.KMFormart1(value), MathfHelper.KMFormart0(value), MathfHelper.KMFormart2Vriant(value)));

    [Fact]
    public void Numbers_are_rounded_down_and_rooted()
    {
        Assert.Equal((75, -5), (MathfHelper.NumFormat(7.9f, 10, 5), MathfHelper.NumFormat(-1, 1, 5)));
        Assert.Equal(-2, MathfHelper.Root(-8, 3), 0.0001f);
    }

    [Fact]
    public void A_length_is_found_on_a_line()
    {
        Assert.Equal(0.25f, SplineHelper.SplineLengthToPercent(place => place * 8, 2, 0.001f), 0.001f);
        Assert.Equal(0.75f, SplineHelper.SplineLengthToPercentReverse(place => place * 8, 2, 0.001f), 0.001f);
        Assert.Equal(-1, SplineHelper.SplineLengthToPercent(place => place * 8, 9, 0.001f));
        Assert.Equal(-1, SplineHelper.SplineLengthToPercentReverse(place => place * 8, 9, 0.001f));
    }

    [Fact]
    public void Heavy_items_come_up_more_often()
    {
        List<int> weights = [0, 1, 9];
        var chosen = Enumerable.Range(0, 1000).Select(_ => RandomHelper.WeightRandom(weights, weight => weight)).ToList();
        Assert.InRange(chosen.Count(weight => weight == 9), 850, 950);
        Assert.DoesNotContain(0, chosen);
        Assert.Equal(0, RandomHelper.WeightRandom([-1, -2], weight => weight));

        Assert.Equal(2, RandomHelper.GetRandomList(weights, 2, weight => weight)!.Distinct().Count());
        Assert.Same(weights, RandomHelper.GetRandomList(weights, 3, weight => weight));
        Assert.Null(RandomHelper.GetRandomList(weights, 0, weight => weight));
    }

    [Fact]
    public void Texts_are_hidden_and_found_again()
    {
        const string key = "0123456789abcdef";
        Assert.Equal("你好", EncryptHelper.AESDecrypt(EncryptHelper.AESEncrypt("你好", key), key));
        Assert.Equal("你好", EncryptHelper.DESDecrypt(EncryptHelper.DESEncrypt("你好", "8 bytes!"), "8 bytes!"));
        Assert.Equal((24, 12), (EncryptHelper.AESEncrypt("", key).Length, EncryptHelper.DESEncrypt("", "8 bytes!").Length));
        Assert.Equal("", EncryptHelper.AESDecrypt("not Base64", key));
        Assert.Equal("", EncryptHelper.AESDecrypt(EncryptHelper.AESEncrypt("text", key), "a key of 20 letters."));
        Assert.Equal("900150983CD24FB0D6963F7D28E17F72", EncryptHelper.MD5("abc"));
        Assert.Equal("DE7C9B85B8B78AA6BC8A7A36F70A90701C9DB4D9", EncryptHelper.HMACMD5("The quick brown fox jumps over the lazy dog", "key"));
    }

    [Fact]
    public void Records_are_read_one_by_one()
    {
        var text = JsonHelper.ToJson(new PlayerData { isCompletedTutorialOne = true });
        Assert.Equal([true, false], JsonHelper.FromJsonArr<PlayerData>($"{text}|{{}}||", ['|']).Select(data => data.isCompletedTutorialOne));
        Assert.Equal([new Vector2(1, 2), new Vector2(3, 4)], JsonHelper.FromJsonArr<Vector2>("[1, 2]|[3, 4]", ['|']));
    }

    [Fact]
    public void A_dictionary_is_written_as_two_lists()
    {
        var read = Json.Read<StoredDictionary<string, int>>("""{ "keyData": ["a", "b", "a", "c"], "valueData": [1, 2, 3] }""")!;
        Assert.Equal([("a", 3), ("b", 2)], read.Select(pair => (pair.Key, pair.Value)));
        Assert.Equal("""{"keyData":["a","b"],"valueData":[3,2]}""", Json.Write(read));
    }
}
