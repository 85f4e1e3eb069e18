using System.Numerics;
using BraskG;
using Bridges;
using Engine;
using MiniGames.Tests.Bridges;
using Vesk.MiniGameBase;
using YvexVureVuvoro;
using BraskGame = Bridges.BraskGame;

namespace MiniGames.Tests.YvexVureVuvoro;

/// <summary>What holds for building in all bridge games.</summary>
public sealed class BuildingTests : BridgeTest
{
    private static SpanUIMgr Controls => BraskGame.GetMgr<SpanUIMgr>()!;

    private static SnapshotMgr Snapshots => BraskGame.GetMgr<SnapshotMgr>()!;

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(4, false)]
    [InlineData(6, false)]
    [InlineData(9, false)]
    [InlineData(11, false)]
    public void Whoever_follows_the_hand_learns_to_build(int level, bool starts)
    {
        using var game = Play<YvexVureVuvoroEnter>(level);
        var bars = Bridge.connections.Count;
        FollowHand(game);
        Assert.True(starts || Bridge.connections.Count != bars);
        game.RunToEnd(seconds: starts ? 12 : 1);
        Assert.Equal(starts ? true : null, game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_a_level_has_switched_off_stays_off_after_a_run()
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 3);
        FollowHand(game);
        TapTwice(game, new Vector2(0.5f, 1));
        Start(game);
        game.Run(seconds: 2);
        Assert.Equal("running", BraskGame.GetMgr<ProgressMgr>()!.curState);
        game.Tap(Controls.inGameQuitBtn.Object.Path);
        game.Run(seconds: 1);
        Assert.False(Controls.autoConnectToggle!.Object.Active || BraskGame.GetMgr<BarCreatorUIMgr>()!.isAutoConnect);
    }

    [Fact]
    public void Who_begins_again_as_soon_as_the_run_has_begun_sees_the_level_as_before()
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 2);
        SkipTutorial(game);
        var view = BraskGame.GetMgr<CameraMgr>()!.camMain.Transform;
        var place = view.Position;
        Start(game);
        game.RunFrames(6);
        Assert.Equal("running", BraskGame.GetMgr<ProgressMgr>()!.curState);
        game.Game.Reset();
        game.Run(seconds: 1);
        Assert.Equal(place, view.Position);
    }

    [Fact]
    public void Where_there_is_no_wood_the_other_kinds_stand_side_by_side()
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 11);
        var places = new[] { Controls.roadBtn!, Controls.ropeBtn!, Controls.steelBtn! }.Select(static button => ((UiRect)button.Transform).AnchorOffset.X).ToArray();
        Assert.Equal(places[1] - places[0], places[2] - places[1]);
    }

    [Fact]
    public void A_bar_that_cannot_stand_costs_nothing_and_changes_can_be_taken_back()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        var (cost, built) = (Bridge.curMoney, Bridge.connections.Count);
        Pull(game, new Vector2(-5, 0), new Vector2(-7, -1)); // into the rock
        Assert.Equal((cost, built), (Bridge.curMoney, Bridge.connections.Count));

        game.Tap(Controls.roadBtn!.Object.Path);
        Pull(game, new Vector2(-2, 0), new Vector2(0, -2));
        Assert.Equal(built + 1, Bridge.connections.Count);
        game.Tap(Controls.prestepBtn!.Object.Path);
        Assert.Equal((cost, built), (Bridge.curMoney, Bridge.connections.Count));

        game.Tap(Controls.clearAllBtn!.Object.Path);
        game.Run(seconds: 1);
        game.Tap(Controls.deletePop!.trueBtn!.Object.Path);
        game.Run(seconds: 1);
        Assert.True(Bridge.isDefault);
        game.Tap(Controls.prestepBtn.Object.Path);
        Assert.Equal(built, Bridge.connections.Count);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Scripts_can_hand_over_a_bridge()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        var (bridge, built) = (Snapshots.curMap, Bridge.connections.Count);
        Snapshots.ClearCurMap();
        Snapshots.curMap = bridge;
        Snapshots.SyncCurrentMap();
        Assert.Equal(built, Bridge.connections.Count);
    }

    [Fact]
    public void A_bar_that_ends_on_another_one_parts_it_and_a_held_point_moves()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        var built = Bridge.connections.Count;
        Pull(game, new Vector2(-5, -2), new Vector2(-4, 0));
        Assert.Equal(built + 2, Bridge.connections.Count);
        Assert.All(Bridge.connections.Values, static bar => Assert.Equal(bar.curLength, Vector2.Distance(bar.startPoint!.posInGrid, bar.endPoint!.posInGrid), 0.001f));

        var from = Seen(new Vector2(-4, 0));
        game.Press(from);
        game.Run(seconds: 1.05f);
        game.MoveTo(Seen(new Vector2(-4, -1)));
        game.Run(seconds: 0.2f);
        game.Release();
        var points = BraskGame.GetMgr<GridMgr>()!.allPoints;
        Assert.Equal((true, false), (points.ContainsKey(new Vector2(-4, -1)), points.ContainsKey(new Vector2(-4, 0))));
        Assert.Empty(game.Errors);
    }

    /// <summary>By chance: what is seen and what is saved agree with the bridge after each step.</summary>
    [Fact]
    public void Whatever_is_pulled_moved_and_taken_back_the_bridge_stays_whole()
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 5);
        SkipTutorial(game);
        var (chance, grid) = (new Random(3), BraskGame.GetMgr<GridMgr>()!);
        for (var step = 0; step < 30; step++)
        {
            var point = grid.allPoints.Values.ElementAt(chance.Next(grid.allPoints.Count));
            if (chance.Next(4) == 0)
            {
                game.Tap(Controls.prestepBtn!.Object.Path);
            }
            else
            {
                game.Press(Seen(point.posInGrid));
                game.Run(chance.Next(2) * 1.3f); // then it moves the point, if that is the player's
                game.MoveTo(Seen(point.posInGrid + new Vector2(chance.Next(-4, 5), chance.Next(-4, 5))));
                game.Release();
            }

            Assert.Equal((grid.allPoints.Count, Bridge.connections.Count), (Scene.FindAll<GridPoint>().Count, Scene.FindAll<Supports>().Count));
            Assert.All(grid.allPoints.Values, static point => Assert.Equal(!point.notStatic && point.connectedSupports.Count == 0, point.gridPointView!.rotateImg.Enabled));
            Assert.Equal(Json.Write(SnapshotMap.Take(Bridge, grid).saveConnections), Json.Write(Snapshots.curMap!.saveConnections));
        }

        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0.3f, true)]
    [InlineData(0.4f, false)]
    public void The_lesson_takes_no_slower_taps_than_the_game(float pause, bool deletes)
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 3);
        game.Run(seconds: 0.8f);
        var (lesson, built) = (BraskGame.GetMgr<ProgressMgr>()!.tutorialMgr!, Bridge.connections.Count);
        game.Tap("Tutorial(Clone)"); // the money has been seen
        game.Run(seconds: 0.6f);
        var bar = lesson.targetUvPos * new Vector2(Screen.Width, Screen.Height);
        game.Tap(bar);
        game.Run(pause - 0.05f);
        game.Tap(bar);
        game.Run(seconds: 0.1f);
        Assert.Equal(deletes, Bridge.connections.Count < built);
    }

    [Fact]
    public void Scripts_can_have_a_step_of_a_lesson_wait_for_something_else()
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 2);
        game.Run(seconds: 0.8f);
        var (lesson, place, held) = (BraskGame.GetMgr<ProgressMgr>()!.tutorialMgr!, new Vector3(2, 3, 0), 0f);
        var (first, second) = (lesson.curStep!, lesson.curTutorial![1]!);
        (first.actionType, first.target, first.worldPos, first.onActionPressing) = (TutorialActonTpe.PressBegin, null, place, time => held = time);
        (second.actionType, second.worldPos, second.useCursorPoint, second.onActionDone) = (TutorialActonTpe.Click, place, true, null);
        lesson.Loaded();
        game.Press(PlayedLevel.PointOf(place));
        game.Run(seconds: 1.3f);
        game.Release();
        Assert.InRange(held, 1, 1.2f);
        Assert.Equal(second, lesson.curStep);

        BraskGame.GetMgr<BarCreatorUIMgr>()!.cursorPos = PlayedLevel.PointOf(place);
        game.Tap(PlayedLevel.PointOf(new Vector3(-2, -3, 0)));
        Assert.NotEqual(second, lesson.curStep);
    }

    [Fact]
    public void After_a_tap_beside_a_bar_two_more_have_to_follow_later()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        var (built, pair) = (Bridge.connections.Count, Bridge.connections.Keys.First());
        var bar = (pair.a.posInGrid + pair.b.posInGrid) / 2;
        game.Tap(Seen(new Vector2(0, 5)));
        game.Tap(Seen(bar));
        game.Tap(Seen(bar));
        Assert.Equal(built, Bridge.connections.Count);

        game.Run(seconds: 0.4f);
        TapTwice(game, bar);
        Assert.Equal(built - 1, Bridge.connections.Count);
    }

    [Theory]
    [InlineData("pause", 0)]
    [InlineData("pause", 1.3f)]
    [InlineData("second finger", 0)]
    [InlineData("second finger", 1.3f)]
    [InlineData("undo", 0)]
    [InlineData("clear", 0)]
    [InlineData("again", 1.3f)]
    public void Whoever_is_interrupted_builds_and_moves_nothing(string interruption, float holds)
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        var (creator, points) = (BraskGame.GetMgr<BarCreatorUIMgr>()!, BraskGame.GetMgr<GridMgr>()!.allPoints);
        Pull(game, new Vector2(-5, -2), new Vector2(-4, -1));
        var (built, places) = (Bridge.connections.Count, points.Keys.ToHashSet());

        game.Press(Seen(new Vector2(-4, -1)));
        game.Run(holds);
        game.MoveTo(Seen(new Vector2(-3, -2)));
        game.Run(seconds: 0.1f);
        Assert.True(holds > 0 ? creator.isMoving : creator.isCreating);
        switch (interruption)
        {
            case "pause":
                game.Game.Pause();
                break;
            case "again":
                game.Game.Reset();
                break;
            case "second finger":
                game.TapBeside(Seen(new Vector2(3, 2)));
                break;
            default:
                game.TapBeside(game.PointOf((interruption == "undo" ? Controls.prestepBtn : Controls.clearAllBtn)!.Object.Path));
                game.Run(seconds: 1);
                break;
        }

        game.MoveTo(Seen(new Vector2(-2, -2)));
        game.Release();
        game.Run(seconds: 0.5f);
        Assert.False(creator.isMoving || creator.isCreating);
        Assert.Equal(points.Count, Scene.FindAll<GridPoint>().Count);
        if (interruption is "pause" or "second finger")
            Assert.Equal(places, points.Keys.ToHashSet());
        Assert.Equal(interruption switch { "undo" => built - 1, "again" => 0, _ => built }, Bridge.connections.Count);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Again_asks_before_a_bridge_goes_and_ends_a_run()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        var (built, flow) = (Bridge.connections.Count, BraskGame.GetMgr<ProgressMgr>()!);
        Start(game);
        game.Run(seconds: 2);
        GameHeader.PressAgain();
        game.Run(seconds: 2);
        Assert.Equal(("drawing", built), (flow.curState, Bridge.connections.Count));

        GameHeader.PressAgain();
        game.Run(seconds: 1);
        game.Tap(Controls.deletePop!.falseBtn!.Object.Path);
        game.Run(seconds: 0.1f);
        Assert.Equal(built, Bridge.connections.Count);

        GameHeader.PressAgain(); // while the question is still leaving
        game.Run(seconds: 1);
        game.Tap(Controls.deletePop.trueBtn!.Object.Path);
        game.Run(seconds: 1);
        Assert.True(Bridge.isDefault);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Whoever_starts_over_in_the_menu_is_not_asked_about_the_old_bridge()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        game.Tap(Controls.clearAllBtn!.Object.Path);
        game.Run(seconds: 1);
        Assert.True(Controls.deletePop!.Object.Active);
        game.Game.Reset();
        game.Run(seconds: 1);
        Assert.False(Controls.deletePop.Object.Active || Controls.popBg!.Object.Active);
    }

    [Fact]
    public void A_sound_bridge_stands_for_five_minutes()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 8, "cheap");
        BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!.cars.Clear();
        Start(game);
        game.Run(seconds: 300);
        Assert.All(Bridge.connections.Values, static bar => Assert.False(bar.isBroken));
        Assert.Equal(12, Bridge.connections.Count);
    }

    [Fact]
    public void A_bridge_does_the_same_at_any_frame_rate()
    {
        var ends = new[] { 30, 60, 144 }.Select(static rate =>
        {
            using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 9, "bad");
            Start(game);
            var first = "";
            for (var frame = 0; frame < rate * 8 && first == ""; frame++)
            {
                Game.RunFrame(1f / rate);
                foreach (var (pair, bar) in Bridge.connections)
                    if (bar.isBroken || bar.startJoint == null || bar.endJoint == null)
                        first = $"{pair.a.Object.Name} {pair.b.Object.Name}";
            }

            return first;
        }).Distinct().ToList();
        Assert.Single(ends);
        Assert.NotEqual("", ends[0]);
    }

    [Theory]
    [InlineData("{\"savePoints\":[{\"pos\":{\"x\":1")]
    [InlineData("{\"levelGuid\":\"\",\"savePoints\":[{\"pos\":{\"x\":1,\"y\":1},\"notStatic\":false}],\"saveConnections\":[]}")]
    public void A_damaged_bridge_gives_way_to_an_empty_one(string text)
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 5);
        game.Run(seconds: 0.5f);
        Snapshots.LoadMapFroLevelMap(text);
        Snapshots.SyncCurrentMap();
        Assert.True(Bridge.isDefault);
        Assert.True(BraskGame.GetMgr<GridMgr>()!.isDefault);
    }

    [Fact]
    public void Quiet_frames_allocate_nothing()
    {
        using var game = Build<YvexVureVuvoroEnter>("yvexvurevuvoro", 5, "cheap");
        game.Run(seconds: 2);
        Assert.Equal(0, game.BytesOfFrames(30)); // the frame rate is noted each second
        Start(game);
        game.Run(seconds: 2);
        Assert.InRange(game.BytesOfFrames(30), 0, 4000); // the load's percentage changes
    }
}
