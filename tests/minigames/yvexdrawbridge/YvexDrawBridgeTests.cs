using System.Numerics;
using Bridges;
using Engine;
using MiniGames.Tests.Bridges;
using Vesk.MiniGameBase;
using YvexDrawBridge;
using BarCreatorUIMgr = YvexDrawBridge.BarCreatorUIMgr;
using BraskGame = Bridges.BraskGame;

namespace MiniGames.Tests.YvexDrawBridge;

public sealed class YvexDrawBridgeTests : BridgeTest
{
    public static IEnumerable<TheoryDataRow<int, string>> Designs => DesignsOf("yvexdrawbridge");

    private static BarCreatorUIMgr Creator => (BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!;

    [Theory]
    [MemberData(nameof(Designs))]
    public void Sound_drawings_carry_the_cars_and_bad_ones_fall(int level, string name)
    {
        using var game = Open(level);
        foreach (var stroke in ReadDesign("yvexdrawbridge", level, name))
            game.Draw([.. stroke.Split('>').Select(place => Seen(ReadPlace(place)))]);
        game.Run(seconds: 0.5f);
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
    public void A_line_over_the_bin_costs_nothing_and_ink_runs_out()
    {
        using var game = Open(2);
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(0, 0)), new(360, 124));
        Assert.Equal((0, 0f), (Bridge.connections.Count, Creator.realRoadLineLength));

        game.Draw(Seen(new(0, 3)), Seen(new(4.5f, 0))); // roads begin at a pin
        Assert.Empty(Bridge.connections);

        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0)));
        for (var i = 0; i < 6; i++)
            game.Draw(Seen(new(0, -5)), Seen(new(-4, -1 - i)));
        Assert.InRange(Creator.realSupportLineLength, 12.4f, 13);

        game.Game.Reset();
        game.Run(seconds: 0.5f);
        Assert.Equal((0, 0f), (Bridge.connections.Count, Creator.realSupportLineLength));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_starts_over_right_after_a_line_sees_all_his_ink()
    {
        using var game = Open(2);
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0)));
        game.Game.Reset();
        game.Run(seconds: 0.5f);
        Assert.Equal([1, 1], Scene.FindAll<InkGauge>().Select(static gauge => gauge.bg2.UiRect.AnchorMax.X));
    }

    [Fact]
    public void Two_taps_delete_a_bar_and_a_road_that_is_gone_can_be_drawn_anew()
    {
        using var game = Open(3);
        game.Draw(Seen(new(-7, 0)), Seen(new(-3.5f, 0)));
        Assert.Single(Bridge.connections);

        TapTwice(game, new(-5, 0));
        Assert.Empty(Bridge.connections);

        game.Draw(Seen(new(-7, 0)), Seen(new(6.9f, 0)));
        Assert.Contains(Bridge.connections.Values, static support => support is Bar { isRoad: true });
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_road_that_stops_halfway_goes_on_from_there()
    {
        using var game = Open(3);
        game.Draw(Seen(new(-7, 0)), Seen(new(-2.5f, 0)));
        game.Save("halfway");
        game.Draw(Seen(new(-7, -5)), Seen(new(-2.6f, 0))); // a prop all the same
        game.Draw(Seen(new(-2.3f, 0.2f)), Seen(new(6.9f, 0.1f)));
        game.Draw(Seen(new(7, -5)), Seen(new(2.6f, 0)));
        game.Save("whole");
        Assert.Equal(3, Bridge.connections.Values.Count(static support => support is Bar { isRoad: true }));
        Assert.InRange(Creator.realRoadLineLength, 13, 14.5f);
        Start(game);
        game.RunToEnd(seconds: 30);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_line_back_along_a_road_adds_none()
    {
        using var game = Open(3);
        game.Draw(Seen(new(-7, 0)), Seen(new(-0.3f, 0)));
        var ink = Creator.realRoadLineLength;
        game.Draw(Seen(new(-0.3f, 0)), Seen(new(-3.5f, 2)), Seen(new(-7, 0)));
        Assert.Equal((1, ink), (Bridge.connections.Count, Creator.realRoadLineLength));
    }

    [Fact]
    public void A_gap_can_be_closed_from_either_side()
    {
        using var game = Open(8);
        game.Draw(Seen(new(4.5f, 0)), Seen(new(-4.4f, 0.1f)));
        Assert.InRange(Creator.realRoadLineLength, 8, 10);
        Assert.Equal(EDrawStep.EndDrawRoad, Creator.eStpe);

        game.Draw(Seen(new(9.5f, -5)), Seen(new(0, 0)));
        Assert.InRange(Creator.realSupportLineLength, 9, 12);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Where_a_road_should_begin_may_be_gone()
    {
        using var game = Open(8);
        TapTwice(game, new(-7.5f, 0));
        TapTwice(game, new(-7, -2.5f));
        Assert.Equal(2, Bridge.connections.Count);

        game.Draw(Seen(new(-9.5f, 0)), Seen(new(0, 0)));
        Assert.InRange(Creator.realRoadLineLength, 9, 10);
        game.Draw(Seen(new(-9.5f, -5)), Seen(new(-4.5f, 0)));
        Assert.InRange(Creator.realSupportLineLength, 6, 8);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Without_ink_for_the_road_props_come_next()
    {
        using var game = Open(8);
        game.Draw(Seen(new(4.5f, 0)), Seen(new(1, 5)), Seen(new(8, 5)), Seen(new(8, 8)));
        Assert.InRange(Creator.realRoadLineLength, 12.5f, 13);
        game.Draw(Seen(new(9.5f, -5)), Seen(new(4.5f, -5)));
        Assert.InRange(Creator.realSupportLineLength, 4, 6);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_tap_beside_the_start_lays_nothing()
    {
        using var game = Open(2);
        game.Tap(Seen(new(-2.2f, 0)));
        Assert.Empty(Bridge.connections);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_table_says_how_much_of_a_level_is_seen()
    {
        using var game = Open(2);
        BraskGame.GetMgr<ConfigMgr>()!.spanLevelConfigs[1].baseFov = 50;
        game.Game.Reset();
        Assert.Equal(52.5f, BraskGame.GetMgr<global::Bridges.CameraMgr>()!.camMain.FieldOfView);
    }

    [Fact]
    public void Where_much_is_seen_the_view_comes_nearer_while_a_prop_is_drawn_to_where_the_finger_has_aimed()
    {
        using var game = Open(10);
        game.Draw(Seen(new(-14.5f, 0)), Seen(new(14.4f, 0.1f)));
        var view = BraskGame.GetMgr<global::Bridges.CameraMgr>()!.camMain;
        var (place, size) = (view.Transform.Position, view.FieldOfView);
        var (foot, goal) = (Seen(new(-14.5f, -6)), Seen(new(10, 3)));
        game.Press(foot);
        Assert.Equal((place, size), (view.Transform.Position, view.FieldOfView)); // it may be a tap
        for (var part = 0.02f; part < 1; part += 0.02f)
        {
            var before = view.FieldOfView;
            game.MoveTo(Vector2.Lerp(foot, goal, part));
            Assert.InRange(view.FieldOfView, before - 1.5f, before); // without a jump
        }

        game.MoveTo(goal);
        game.Save("near");
        Assert.Equal(65, view.FieldOfView);
        Assert.True(Vector2.Distance(goal, Seen(new(10, 3))) < 1);
        game.Release();
        game.Run(seconds: 0.5f);
        Assert.Equal((place, size), (view.Transform.Position, view.FieldOfView));
        Assert.Contains(BraskGame.GetMgr<GridMgr>()!.allPoints.Keys, static point => Vector2.Distance(point, new(10, 3)) < 0.2f);

        game.Draw(foot, goal);
        game.Game.Reset(); // on its way back
        game.RunFrames(3);
        Assert.Equal((place, size), (view.Transform.Position, view.FieldOfView));
    }

    [Fact]
    public void Only_where_a_road_can_begin_a_ring_beats()
    {
        using var game = Open(2);
        Assert.Equal(1, Rings());
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f)));
        game.Draw(Seen(new(0, -5)), Seen(new(0, 0)));
        Assert.Equal(0, Rings());
        TapTwice(game, new(0, -2.5f));
        Assert.Equal((2, 0), (Bridge.connections.Count, Rings()));

        static int Rings() => Creator.gridPointViews.Count(static pin => pin.rotateImg.Enabled && pin.Object.ActiveInScene);
    }

    [Fact]
    public void What_falls_into_the_water_is_gone()
    {
        using var game = Open(2);
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f)));
        game.Draw(Seen(new(0, 0)), Seen(new(0, 4)));
        Start(game);
        game.Run(seconds: 1); // the road breaks
        var prop = Bridge.connections.Values.Single(static support => support is Bar { isRoad: false });
        game.Run(seconds: 1);
        Assert.False(prop.Object.ActiveInScene);
    }

    [Fact]
    public void The_hand_shows_props_until_the_road_is_held()
    {
        using var game = Open(3);
        var hand = BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.Get<PointingHand>(In.AllChildren);
        game.Draw(Seen(new(-7, 0)), Seen(new(6.9f, 0.1f)));
        Assert.Equal(4, hand.Way.Count);
        game.Draw(Seen(new(-7, -5)), Seen(new(-2.6f, 0)));
        Assert.Equal(2, hand.Way.Count);
        game.Draw(Seen(new(7, -5)), Seen(new(2.6f, 0)));
        Assert.Single(hand.Way); // the start button
    }

    [Fact]
    public void What_is_taken_back_gives_its_ink_back()
    {
        using var game = Open(2);
        var undo = BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.prestepBtn!.Object.Path;
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f)));
        var (road, bars) = (Creator.realRoadLineLength, Bridge.connections.Count);
        game.Draw(Seen(new(0, -5)), Seen(new(-4, 0)));
        game.Tap(undo);
        Assert.Equal((road, 0f, bars), (Creator.realRoadLineLength, Creator.realSupportLineLength, Bridge.connections.Count));
        game.Tap(undo);
        Assert.Equal((0f, 0), (Creator.realRoadLineLength, Bridge.connections.Count));

        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f)));
        game.Draw(Seen(new(0, -5)), Seen(new(0, 0)));
        game.Save("anew");
        Start(game);
        game.RunToEnd(seconds: 30);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_bridge_that_fell_or_was_cleared_can_be_had_back()
    {
        using var game = Open(2);
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f))); // without a prop
        var drawn = (Creator.realRoadLineLength, Bridge.connections.Count);
        Start(game);
        game.RunToEnd(seconds: 30);
        Assert.False(game.Won);

        foreach (var seconds in new[] { 2f, 0.2f }) // after the run, and while he draws
        {
            game.Game.Reset();
            game.Run(seconds);
            Assert.Equal((0f, 0), (Creator.realRoadLineLength, Bridge.connections.Count));
            game.Tap(BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.prestepBtn!.Object.Path);
            Assert.Equal(drawn, (Creator.realRoadLineLength, Bridge.connections.Count));
        }

        game.Draw(Seen(new(0, -5)), Seen(new(0, 0)));
        Start(game);
        game.Run(seconds: 10);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    /// <summary>Where no guide says what to draw.</summary>
    [Fact]
    public void After_a_fall_the_hand_shows_how_to_have_the_bridge_back()
    {
        using var game = Open(7);
        game.Draw(Seen(new(-9.5f, 0)), Seen(new(9.4f, 0.1f)));
        Start(game);
        game.RunToEnd(seconds: 30);
        game.Game.Reset();
        game.Run(2);
        var controls = BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!;
        var hand = controls.Get<PointingHand>(In.AllChildren);
        Assert.Equal([controls.prestepBtn!.Transform], hand.Way);
        game.Tap(controls.prestepBtn.Object.Path);
        Assert.Empty(hand.Way);
        Assert.NotEmpty(Bridge.connections);
    }

    [Theory]
    [InlineData("second finger")]
    [InlineData("pause")]
    [InlineData("again")]
    [InlineData("start")]
    public void A_line_that_is_interrupted_lays_nothing_and_costs_nothing(string interruption)
    {
        using var game = Open(2);
        var start = Creator.gridPointViews.Single(static pin => pin.rotateImg.Enabled);
        game.Press(Seen(new(-4.5f, 0)));
        game.MoveTo(Seen(new(0, 0)));
        Assert.Equal((EDrawStep.StartDrawRoad, false), (Creator.eStpe, start.rotateImg.Enabled));
        if (interruption == "pause")
            game.Game.Pause();
        else if (interruption == "again")
            game.Game.Reset();
        else
            game.TapBeside(interruption == "start" ? game.PointOf(BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.StartBtn.Object.Path) : Seen(new(0, 4)));

        game.MoveTo(Seen(new(4, 0)));
        game.Release();
        game.Run(seconds: 0.2f);
        Assert.Equal((0, 0f, 0), (Bridge.connections.Count, Creator.realRoadLineLength, Creator.roadLine.Points.Count));
        Assert.Equal(interruption == "start" ? EDrawStep.End : EDrawStep.Start, Creator.eStpe);
        Assert.Empty(game.Errors);
    }

    /// <summary>The line is a hand's: it trembles.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(7)]
    public void A_shaky_hand_draws_as_well(int level)
    {
        using var game = Open(level);
        var random = new Random(level);
        foreach (var stroke in ReadDesign("yvexdrawbridge", level, "cheap"))
        {
            var corners = stroke.Split('>').Select(ReadPlace).ToList();
            var line = new List<Vector2>();
            for (var i = 1; i < corners.Count; i++)
                for (var part = 0f; part <= 1; part += 0.1f)
                    line.Add(Seen(Vector2.Lerp(corners[i - 1], corners[i], part) + new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * 0.3f));
            game.Draw([.. line]);
        }

        Start(game);
        game.RunToEnd(seconds: 30);
        Assert.True(game.Won);
    }

    [Theory]
    [InlineData(3, 0, 1)]
    [InlineData(6, 1, 2)]
    public void A_car_that_waits_is_heard_a_second_before_it_moves(float wait, float heard, float moves)
    {
        using var game = Open(1);
        var (level, intro) = (BraskGame.GetMgr<SpanLevelMgr>()!.curLevel!, Scene.Create("Intro"));
        intro.Add<SpanLevel_Animation>().wait = wait;
        var car = Scene.Create(level.cars[0].Object, intro).Get<SpanLevel_Car>();
        game.RunFrames(2);
        car.SetCanUpdate(true);
        Assert.Equal(heard, SecondsUntil(() => Scene.Find($"as:{car.beginSfx}") != null), 0.1f);
        Assert.Equal(moves - heard, SecondsUntil(() => car.canUpdate), 0.1f);
        Assert.Equal(0, SecondsUntil(() => Scene.Find($"as:{car.doingSfx}") != null), 0.1f);

        float SecondsUntil(Func<bool> happens)
        {
            var begun = Time.Now;
            while (!happens() && Time.Now < begun + 5)
                game.RunFrames();
            return Time.Now - begun;
        }
    }

    private static PlayedLevel Open(int level)
    {
        var game = Play<YvexDrawBridgeEnter>(level);
        game.Run(seconds: 0.5f);
        return game;
    }
}
