using BraskG;
using BraskG.NodeFunc;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class NorthRate : FpsMgr<North>;

public sealed class FeedbackTests : EngineTest
{
    [Fact]
    public void The_frame_rate_is_measured_told_and_kept()
    {
        var game = Games.Open<North, NorthEntry>();
        Play.RunFrames(3);
        var rate = Scene.Create("Rate").Add<NorthRate>();
        var told = new List<int>();
        North.GetMgr<DelegateMgr<North>>()!.Sub<int>(game, told.Add);
        rate.onLastFps = told.Add;

        Play.Run(5.5f);
        Assert.Equal(-1, rate.lastFps(5, -1));
        Play.Run(1);
        Assert.Equal(2, told.Count);
        Assert.All(told, average => Assert.InRange(average, 59, 60));

        Assert.Equal(-1, rate.averageFpsSinceStart);
        rate.showFps = true;
        Play.Run(26);
        Assert.Equal($"FPS: {rate.fps}", rate.Get<Text>(In.AllChildren).Content);
        rate.Object.Send("OnQuit");
        Assert.InRange(Preferences.GetInt("braskgame_Fps"), 59, 60);
    }

    [Fact]
    public void Contacts_are_passed_on()
    {
        var floor = Scene.Create("Floor");
        floor.Add<BoxCollider2D>();
        var relay = floor.Add<BraskFunc_OnCollideEnter2D>();
        var told = new List<string>();
        relay.onCollideEnter += contact => told.Add($"{contact.Other.Object.Name} {relay.other != null}");
        relay.onCollideEnter2 += () => told.Add(relay.other!.Other.Object.Name);

        var ball = Scene.Create("Ball");
        ball.Transform.Position = new(0, 2, 0);
        ball.Add<Body2D>();
        ball.Add<CircleCollider2D>();
        Play.Run(1);
        Assert.Equal(["Ball False", "Ball"], told);
    }
}
