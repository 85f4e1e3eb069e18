using System.Numerics;

namespace MiniGames.Tests.HeroWar;

public sealed class HeroWarTests
{
    [Fact]
    public void One_road_wins_the_first_level()
    {
        using var game = new PlayedLevel("herowar", 1).Load();
        game.Save("start");
        game.Draw(PlayedLevel.PointOf(new Vector3(0, 0.3f, -3)), PlayedLevel.PointOf(new Vector3(0, 0.3f, 2.2f)));
        game.Run(3);
        game.Save("middle");
        game.RunToEnd(60);
        game.Run(0.8f);
        game.Save("end");
        Assert.Empty(game.Errors);
        Assert.True(game.Won);
    }

    [Fact]
    public void Whoever_does_nothing_loses()
    {
        using var game = new PlayedLevel("herowar", 7).Load();
        game.Save("start");
        game.Run(20);
        game.Save("middle");
        game.RunToEnd(120);
        game.Run(0.8f);
        game.Save("lost");
        Assert.Empty(game.Errors);
        Assert.False(game.Won);
    }
}
