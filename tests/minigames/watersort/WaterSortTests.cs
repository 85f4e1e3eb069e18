using Engine;

namespace MiniGames.Tests.WaterSort;

public sealed class WaterSortTests
{
    /// <summary>Each level's shortest way, from glass to glass.</summary>
    public static TheoryData<int, string> Solutions => new()
    {
        { 1, "2>1" },
        { 2, "2>3 1>3 2>1 2>3" },
        { 3, "3>4 1>3 1>4 2>1 2>4 3>2 3>4 1>3" },
        { 4, "3>6 2>3 4>2 4>6 1>7 3>1 3>4 5>3 5>4 2>3 2>7 2>3 1>5" },
        { 5, "4>5 3>5 2>4 2>5 3>2 3>5 2>3 1>2 4>1 4>3 1>4" },
        { 6, "6>7 2>6 2>7 5>2 5>8 4>5 4>2 3>4 3>5 3>7 1>4 1>3 1>2 8>1 6>1 6>3 5>6 3>5" },
        { 7, "5>7 4>7 3>7 2>7 6>2 1>6 4>1 6>4 5>8 3>5 1>5 1>8 3>1 4>3 4>6 2>1 2>6" },
        { 8, "3>7 6>8 4>8 2>8 6>2 1>6 1>7 3>1 5>3 5>7 2>5 2>6 3>2 3>8 9>3 9>2 9>4 1>3 4>1 4>5 1>4" },
        { 9, "5>8 4>9 3>9 5>3 1>4 1>5 6>1 6>8 6>1 7>6 3>6 2>3 2>5 2>8 11>6 11>9 11>7 11>9 7>2 7>11 5>11 4>5 4>2 4>3 1>7 3>1 3>5" },
        { 10, "6>9 5>6 5>10 7>5 7>10 6>5 6>9 3>9 3>10 2>7 6>2 7>6 4>6 4>3 8>4 2>7 2>4 3>2 3>7 8>3 8>2 3>8 1>8 1>9 1>4" },
    };

    [Theory]
    [MemberData(nameof(Solutions))]
    public void Every_level_can_be_won(int level, string pours)
    {
        using var game = Play(level, pours);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(4, "4>7 5>7 2>6 2>7")]
    [InlineData(5, "2>5 3>2")]
    [InlineData(6, "6>7 5>8 6>5")]
    [InlineData(7, "1>7")]
    [InlineData(8, "5>7 5>8 3>8")]
    [InlineData(9, "6>8 2>9 5>6 7>5 1>10 2>1")]
    [InlineData(10, "2>9 8>10 4>9")]
    public void A_careless_player_gets_stuck_and_is_told(int level, string pours)
    {
        using var game = Play(level, pours);
        Assert.False(game.Won);
        Assert.Equal("No pour helps any more", Scene.Find("Bar(Clone)/Screen/Stuck/Label")!.Get<Text>().Content);
        Assert.Empty(game.Errors);
    }

    /// <summary>A chosen glass goes down again, and a full one takes nothing.</summary>
    [Theory]
    [InlineData(1, "2>2 2>1")]
    [InlineData(2, "1>2 2>3 1>3 2>1 2>3")]
    public void Wrong_taps_change_nothing(int level, string pours)
    {
        using var game = Play(level, pours);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    private static PlayedLevel Play(int level, string pours)
    {
        var game = new PlayedLevel("watersort", level).Load();
        game.Save("start");
        Pour(game, pours);
        game.Save("last-pour");
        game.RunToEnd(30);
        game.Run(0.7f);
        game.Save(game.Won == true ? "won" : "lost");
        return game;
    }

    private static void Pour(PlayedLevel game, string pours)
    {
        foreach (var pour in pours.Split(' '))
            foreach (var glass in pour.Split('>'))
            {
                game.Tap($"Bar(Clone)/Screen/Glasses/Glass{glass}");
                game.Run(0.1f);
            }
    }
}
