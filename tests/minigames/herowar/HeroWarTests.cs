namespace MiniGames.Tests.HeroWar;

public sealed class HeroWarTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    [InlineData(9)]
    [InlineData(10)]
    public void Whoever_has_a_plan_wins(int level)
    {
        using var game = new PlayedLevel("herowar", level).Load();
        game.Save("start");
        var player = new Player(game);
        player.Play(pause: 1.2f, patience: 9);
        game.Save("middle");
        player.Play(pause: 1.2f, patience: 180);
        game.Run(0.8f);
        game.Save("end");
        Assert.Empty(game.Errors);
        Assert.True(game.Won);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(7)]
    public void Whoever_does_nothing_loses(int level)
    {
        using var game = new PlayedLevel("herowar", level).Load();
        game.RunToEnd(180);
        game.Run(0.8f);
        game.Save("lost");
        Assert.Empty(game.Errors);
        Assert.False(game.Won);
    }
}
