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

    [Theory]
    [MemberData(nameof(Designs))]
    public void Sound_drawings_carry_the_cars_and_bad_ones_fall(int level, string name)
    {
        using var game = Play<YvexDrawBridgeEnter>(level);
        game.Run(seconds: 0.5f);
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
        using var game = Play<YvexDrawBridgeEnter>(level: 2);
        game.Run(seconds: 0.5f);
        var (creator, bridge) = ((BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!, BraskGame.GetMgr<SupportsMgr>()!);
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(0, 0)), new(360, 124));
        Assert.Equal((0, 0f), (bridge.connections.Count, creator.realRoadLineLength));

        game.Draw(Seen(new(0, 3)), Seen(new(4.5f, 0))); // roads begin at a pin
        Assert.Empty(bridge.connections);

        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0)));
        for (var i = 0; i < 6; i++)
            game.Draw(Seen(new(0, -5)), Seen(new(-4, -1 - i)));
        Assert.InRange(creator.realSupportLineLength, 12.4f, 13);

        game.Game.Reset();
        game.Run(seconds: 0.5f);
        Assert.Equal((0, 0f), (bridge.connections.Count, creator.realSupportLineLength));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Two_taps_delete_a_bar_and_a_road_that_is_gone_can_be_drawn_anew()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 3);
        game.Run(seconds: 0.5f);
        var bridge = BraskGame.GetMgr<SupportsMgr>()!;
        game.Draw(Seen(new(-7, 0)), Seen(new(-3.5f, 0)));
        Assert.Single(bridge.connections);

        TapTwice(game, new(-5, 0));
        Assert.Empty(bridge.connections);

        game.Draw(Seen(new(-7, 0)), Seen(new(6.9f, 0)));
        Assert.Contains(bridge.connections.Values, static support => support is Bar { isRoad: true });
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_road_that_stops_halfway_goes_on_from_there()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 3);
        game.Run(seconds: 0.5f);
        game.Draw(Seen(new(-7, 0)), Seen(new(-2.5f, 0)));
        game.Save("halfway");
        game.Draw(Seen(new(-7, -5)), Seen(new(-2.6f, 0))); // a prop all the same
        game.Draw(Seen(new(-2.3f, 0.2f)), Seen(new(6.9f, 0.1f)));
        game.Draw(Seen(new(7, -5)), Seen(new(2.6f, 0)));
        game.Save("whole");
        var (creator, bridge) = ((BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!, BraskGame.GetMgr<SupportsMgr>()!);
        Assert.Equal(3, bridge.connections.Values.Count(static support => support is Bar { isRoad: true }));
        Assert.InRange(creator.realRoadLineLength, 13, 14.5f);
        Start(game);
        game.RunToEnd(seconds: 30);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_gap_can_be_closed_from_either_side()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 8);
        game.Run(seconds: 0.5f);
        var creator = (BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!;
        game.Draw(Seen(new(4.5f, 0)), Seen(new(-4.4f, 0.1f)));
        Assert.InRange(creator.realRoadLineLength, 8, 10);
        Assert.Equal(EDrawStep.EndDrawRoad, creator.eStpe);

        game.Draw(Seen(new(9.5f, -5)), Seen(new(0, 0)));
        Assert.InRange(creator.realSupportLineLength, 9, 12);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Where_a_road_should_begin_may_be_gone()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 8);
        game.Run(seconds: 0.5f);
        var (creator, bridge) = ((BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!, BraskGame.GetMgr<SupportsMgr>()!);
        TapTwice(game, new(-7.5f, 0));
        TapTwice(game, new(-7, -2.5f));
        Assert.Equal(2, bridge.connections.Count);

        game.Draw(Seen(new(-9.5f, 0)), Seen(new(0, 0)));
        Assert.InRange(creator.realRoadLineLength, 9, 10);
        game.Draw(Seen(new(-9.5f, -5)), Seen(new(-4.5f, 0)));
        Assert.InRange(creator.realSupportLineLength, 6, 8);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Without_ink_for_the_road_props_come_next()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 8);
        game.Run(seconds: 0.5f);
        var creator = (BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!;
        game.Draw(Seen(new(4.5f, 0)), Seen(new(1, 5)), Seen(new(8, 5)), Seen(new(8, 8)));
        Assert.InRange(creator.realRoadLineLength, 12.5f, 13);
        game.Draw(Seen(new(9.5f, -5)), Seen(new(4.5f, -5)));
        Assert.InRange(creator.realSupportLineLength, 4, 6);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_tap_beside_the_start_lays_nothing()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 2);
        game.Run(seconds: 0.5f);
        game.Tap(Seen(new(-2.2f, 0)));
        Assert.Empty(BraskGame.GetMgr<SupportsMgr>()!.connections);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_hand_shows_props_until_the_road_is_held()
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 3);
        game.Run(seconds: 0.5f);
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
        using var game = Play<YvexDrawBridgeEnter>(level: 2);
        game.Run(seconds: 0.5f);
        var (creator, bridge) = ((BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!, BraskGame.GetMgr<SupportsMgr>()!);
        var undo = BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.prestepBtn!.Object.Path;
        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f)));
        var (road, bars) = (creator.realRoadLineLength, bridge.connections.Count);
        game.Draw(Seen(new(0, -5)), Seen(new(-4, 0)));
        game.Tap(undo);
        Assert.Equal((road, 0f, bars), (creator.realRoadLineLength, creator.realSupportLineLength, bridge.connections.Count));
        game.Tap(undo);
        Assert.Equal((0f, 0), (creator.realRoadLineLength, bridge.connections.Count));

        game.Draw(Seen(new(-4.5f, 0)), Seen(new(4.4f, 0.1f)));
        game.Draw(Seen(new(0, -5)), Seen(new(0, 0)));
        game.Save("anew");
        Start(game);
        game.RunToEnd(seconds: 30);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("second finger")]
    [InlineData("pause")]
    [InlineData("again")]
    [InlineData("start")]
    public void A_line_that_is_interrupted_lays_nothing_and_costs_nothing(string interruption)
    {
        using var game = Play<YvexDrawBridgeEnter>(level: 2);
        game.Run(seconds: 0.5f);
        var (creator, bridge) = ((BarCreatorUIMgr)BraskGame.GetMgr<global::Bridges.BarCreatorUIMgr>()!, BraskGame.GetMgr<SupportsMgr>()!);
        game.Press(Seen(new(-4.5f, 0)));
        game.MoveTo(Seen(new(0, 0)));
        Assert.Equal(EDrawStep.StartDrawRoad, creator.eStpe);
        if (interruption == "pause")
            game.Game.Pause();
        else if (interruption == "again")
            game.Game.Reset();
        else
            game.TapBeside(interruption == "start" ? game.PointOf(BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.StartBtn.Object.Path) : Seen(new(0, 4)));

        game.MoveTo(Seen(new(4, 0)));
        game.Release();
        game.Run(seconds: 0.2f);
        Assert.Equal((0, 0f, 0), (bridge.connections.Count, creator.realRoadLineLength, creator.roadLine.Points.Count));
        Assert.Equal(EDrawStep.Start, creator.eStpe);
        Assert.Empty(game.Errors);
    }

    /// <summary>The line is a hand's: it trembles.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(7)]
    public void A_shaky_hand_draws_as_well(int level)
    {
        using var game = Play<YvexDrawBridgeEnter>(level);
        game.Run(seconds: 0.5f);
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
}
