using Bridges;
using Engine;
using MiniGames.Tests.Bridges;
using YvexVureVuvoro;

namespace MiniGames.Tests.YvexVureVuvoro;

public sealed class YvexVureVuvoroTests : BridgeTest
{
    public static IEnumerable<TheoryDataRow<int, string>> Designs => DesignsOf("yvexvurevuvoro");

    [Theory]
    [MemberData(nameof(Designs))]
    public void Sound_bridges_carry_the_cars_and_bad_ones_fall(int level, string name)
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", level, name);
        game.Save($"{name}-built");
        Start(game);
        game.Run(seconds: 3);
        game.Save($"{name}-runs");
        game.RunToEnd(seconds: 40);
        Assert.Equal(!name.StartsWith("bad"), game.Won);
        game.Run(seconds: 1);
        game.Save($"{name}-ended");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_balloon_holds_no_point_but_its_own()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 7, "cheap");
        Start(game);
        var (balloon, points) = (Scene.Get<SpanLevel_Balloon>(), BraskGame.GetMgr<GridMgr>()!.allPoints);
        for (var frame = 0; frame < 60; frame++)
        {
            Assert.True(balloon.joint.ConnectedBody == null || balloon.joint.ConnectedBody == points[balloon.grid].rb);
            game.RunFrames();
        }

        Assert.NotNull(balloon.joint.ConnectedBody);
    }

    [Fact]
    public void Whoever_has_cheered_for_a_win_is_not_sad_about_it_later()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        Start(game);
        game.RunToEnd(seconds: 15);
        Assert.True(game.Won);
        game.Run(seconds: 8); // by then, the car has stood for long
        Assert.All(Scene.FindAll<Onlooker>(), static onlooker => Assert.Equal(onlooker.glad, onlooker.Get<Animation>().Clip!.Name));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    [InlineData(9)]
    [InlineData(10)]
    public void No_habit_wins_later_levels(int level) => Assert.False(DoesHabitWin<YvexVureVuvoroEnter>(level));
}
