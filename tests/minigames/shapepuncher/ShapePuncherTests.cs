using Engine;
using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

public sealed class ShapePuncherTests : GameTest
{
    public static TheoryData<int> Levels => [.. Enumerable.Range(1, ShapePuncherEnter.maxLevel)];

    [Theory]
    [MemberData(nameof(Levels))]
    public void A_level_is_won_by_finger(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start(takesGift: level == 9);
        game.Save("begin");
        puncher.Play(60, whirls: level > 2);
        game.Save("won");
        Assert.Equal([[true, true, 0]], game.Results);
        Assert.Equal(1, Time.Scale);
        Assert.Empty(game.Errors);
    }

    /// <summary>Shields only yield to the great blows.</summary>
    [Theory]
    [InlineData(6)]
    [InlineData(24)]
    public void Dashes_alone_dont_win_later_levels(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start();
        puncher.Play(30, whirls: false);
        Assert.NotEqual(true, game.Won);
    }

    [Theory]
    [InlineData(4)] // driven off the raft
    [InlineData(5)] // shot
    [InlineData(7)]
    [InlineData(9)]
    [InlineData(10)] // the boss
    [InlineData(29)]
    public void Who_only_stands_there_loses(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start();
        puncher.StandStill(60);
        game.Save("lost");
        Assert.Equal([[false, false, 51]], game.Results);
        Assert.Empty(game.Errors);
    }
}
