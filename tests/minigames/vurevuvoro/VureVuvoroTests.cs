using Bridges;
using Engine;
using MiniGames.Tests.Bridges;
using Vesk.MiniGameBase;
using VureVuvoro;

namespace MiniGames.Tests.VureVuvoro;

public sealed class VureVuvoroTests : BridgeTest
{
    public static IEnumerable<TheoryDataRow<int, string>> Designs => DesignsOf("vurevuvoro");

    /// <summary>Nobody is told of a loss: the player builds on.</summary>
    [Theory]
    [MemberData(nameof(Designs))]
    public void Sound_bridges_carry_the_cars_and_bad_ones_can_be_mended(int level, string name)
    {
        using var game = Build<VureVuvoroEnter>("vurevuvoro", level, name);
        var built = BraskGame.GetMgr<SupportsMgr>()!.connections.Count;
        game.Save($"{name}-built");
        Start(game);
        game.Run(seconds: 3);
        game.Save($"{name}-runs");
        game.RunToEnd(seconds: 15);
        game.Save($"{name}-ended");
        Assert.Equal(name.StartsWith("bad") ? null : true, game.Won);
        if (name.StartsWith("bad"))
            Assert.Equal(("drawing", built), (BraskGame.GetMgr<ProgressMgr>()!.curState, BraskGame.GetMgr<SupportsMgr>()!.connections.Count));
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(4, false)]
    [InlineData(5, false)]
    [InlineData(6, false)]
    [InlineData(7, false)]
    [InlineData(8, false)]
    [InlineData(9, false)]
    [InlineData(10, false)]
    [InlineData(11, false)]
    public void No_habit_wins_later_levels(int level, bool wins) => Assert.Equal(wins, DoesHabitWin<VureVuvoroEnter>(level));

    [Fact]
    public void The_hand_builds_the_first_bridge_and_makes_the_second_one_cheaper()
    {
        using (var first = Play<VureVuvoroEnter>(level: 1))
        {
            FollowHand(first, isQuick: true);
            first.RunToEnd(seconds: 12);
            Assert.True(first.Won);
        }

        using var second = Play<VureVuvoroEnter>(level: 2);
        var controls = Scene.Get<SpanUIMgr>();
        Assert.Same(controls.toggleImg2, controls.autoConnectToggle!.bg1!.Sprite); // the hand is going to switch it on
        var cost = BraskGame.GetMgr<SupportsMgr>()!.curMoney;
        FollowHand(second);
        Assert.InRange(BraskGame.GetMgr<SupportsMgr>()!.curMoney, 1, 1300);
        Assert.True(cost > 1300);
        Start(second);
        second.RunToEnd(seconds: 12);
        Assert.True(second.Won);
    }

    [Fact]
    public void A_lesson_about_a_point_that_is_not_there_ends_all_the_same()
    {
        using var game = Play<VureVuvoroEnter>(level: 2);
        game.Run(seconds: 0.5f);
        var lesson = BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.Get<Tutorial_Level2>();
        lesson.pointToMovePos = new(1, 5);
        BraskGame.GetMgr<ProgressMgr>()!.tutorialMgr!.Begin(lesson);
        FollowHand(game);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_skipped_tutorial_leaves_a_bridge_that_holds()
    {
        using var game = Play<VureVuvoroEnter>(level: 1);
        game.Run(seconds: 0.8f);
        game.Tap(Seen(new(0, -4)));
        game.Tap(BraskGame.GetMgr<ProgressMgr>()!.tutorialMgr!.skipBtn!.Object.Path);
        game.Run(seconds: 0.5f);
        Start(game);
        game.RunToEnd(seconds: 12);
        Assert.True(game.Won);
    }

    [Fact]
    public void What_breaks_falls_in_halves_until_the_player_builds_again()
    {
        using var game = Build<VureVuvoroEnter>("vurevuvoro", 7, "bad");
        Start(game);
        game.Run(seconds: 1.5f);
        Assert.All(Bridge.connections.Values, static left => Assert.IsType<Rope>(left));
        Bridge.connections.Values.First().SetAsBreak();
        game.RunFrames();
        var halves = FindHalves();
        Assert.Equal(2 * (4 + 1), halves.Count); // four pieces of road, and the rope
        Assert.All(halves, static half => Assert.NotNull(half.Find<Renderer>(In.Children)));
        Assert.All(halves, static half => Assert.DoesNotContain(half.FindAll<Collider2D>(In.AllChildren), static part => !part.IsTrigger)); // cars don't feel them

        var places = halves.ConvertAll(static half => half.Transform.Position.Y);
        game.Run(seconds: 0.3f);
        Assert.All(halves.Zip(places), static pair => Assert.True(pair.First.Transform.Position.Y < pair.Second - 0.3f));
        game.Run(seconds: 1.5f);
        Assert.Equal(2, halves.Count(static half => half.Active)); // the water has the others
        game.Tap(Scene.Get<SpanUIMgr>().inGameQuitBtn.Object.Path);
        game.Run(seconds: 2);
        Assert.Equal("drawing", BraskGame.GetMgr<ProgressMgr>()!.curState);
        Assert.Empty(FindHalves());

        static List<SceneObject> FindHalves() => [.. Scene.Get<SpanLevel>().Object.Children.Where(static part => part.Name == "Half")];
    }

    [Fact]
    public void Again_ends_a_run_also_while_the_view_flies_there()
    {
        using var game = Build<VureVuvoroEnter>("vurevuvoro", 4, "cheap");
        var (built, flow) = (Bridge.connections.Count, BraskGame.GetMgr<ProgressMgr>()!);
        Start(game);
        Assert.Equal("transition", flow.curState);
        GameHeader.PressAgain();
        game.Run(seconds: 3);
        Assert.Equal(("drawing", built), (flow.curState, Bridge.connections.Count));
    }

    [Theory]
    [InlineData("drawing")]
    [InlineData("transition")]
    public void A_bridge_is_there_again_when_the_player_comes_back_until_he_begins_again(string state)
    {
        int built;
        using (var game = Build<VureVuvoroEnter>("vurevuvoro", 4, "cheap"))
        {
            built = BraskGame.GetMgr<SupportsMgr>()!.connections.Count;
            game.Game.Close();
            game.Open();
            game.Load();
            game.Run(seconds: 0.5f);
            Assert.Equal(built, BraskGame.GetMgr<SupportsMgr>()!.connections.Count);

            if (state == "transition")
                Start(game);
            Assert.Equal(state, BraskGame.GetMgr<ProgressMgr>()!.curState);
            game.Game.Reset();
            game.Load();
            game.Run(seconds: 0.5f);
            Assert.True(BraskGame.GetMgr<SupportsMgr>()!.isDefault);
        }
    }
}
