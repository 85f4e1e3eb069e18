using System.Numerics;
using Engine;
using Vesk.HeroDuel;

namespace MiniGames.Tests.HeroWar;

public sealed class HeroWarTests
{
    [Theory]
    [Levels(1, 10)]
    public void Whoever_has_a_plan_wins(int level)
    {
        using var game = new PlayedLevel("herowar", level).Load();
        game.Save("start");
        var player = new Player(game);
        player.Play(pause: 1.2f, patience: 9);
        game.Save("middle");
        player.Play(pause: 1.2f, patience: 60); // no war is longer
        game.Run(0.8f);
        game.Save("end");
        Assert.Empty(game.Errors);
        Assert.True(game.Won);
    }

    [Fact]
    public void A_road_too_many_is_refused_until_one_is_cut()
    {
        using var game = new PlayedLevel("herowar", 2).Load();
        var (own, near, far) = (new Vector3(-1.5f, 0.3f, -3.5f), new Vector3(1.6f, 0.3f, -0.5f), new Vector3(-1, 0.3f, 3));
        Draw(own, near);
        game.RunToEnd(6); // the near one is blue then, and has few soldiers
        Draw(near, own);
        Draw(near, far);
        Assert.Single(RoadsFrom(near));
        game.Run(1.2f);
        game.Save("refused");
        Draw(near + new Vector3(-2, 0, 0), near + new Vector3(-1, 0, -3));
        Assert.Empty(RoadsFrom(near));
        Draw(near, far);
        Assert.Single(RoadsFrom(near));
        Assert.Empty(game.Errors);

        void Draw(Vector3 from, Vector3 to)
        {
            game.Draw(PlayedLevel.PointOf(from), PlayedLevel.PointOf(to));
            game.Run(0.4f);
        }

        static List<Route> RoadsFrom(Vector3 camp) => Scene.FindAll<Route>().FindAll(road => road.Object.Name != "Pen" && Vector3.Distance(road.Transform.Position, camp) < 0.5f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    [InlineData(7)]
    public void Whoever_does_nothing_loses(int level)
    {
        using var game = new PlayedLevel("herowar", level).Load();
        game.RunToEnd(90);
        game.Run(0.8f);
        game.Save("lost");
        Assert.Empty(game.Errors);
        Assert.False(game.Won);
    }
}
