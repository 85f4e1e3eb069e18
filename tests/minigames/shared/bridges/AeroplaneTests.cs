using System.Numerics;
using Bridges;
using Engine;
using Vesk;
using VureVuvoro;
using YvexDrawBridge;
using YvexVureVuvoro;
using BraskGame = Bridges.BraskGame;

namespace MiniGames.Tests.Bridges;

public sealed class AeroplaneTests : BridgeTest
{
    private const float Near = 5; // there, it would fill the picture

    [Fact]
    public void Aeroplanes_pass_the_camera_and_are_gone_only_when_nobody_sees_them()
    {
        WatchPlane<YvexVureVuvoroEnter>(8);
        WatchPlane<VureVuvoroEnter>(11);
        WatchPlane<YvexDrawBridgeEnter>(11);
    }

    [Fact]
    public void In_a_second_run_the_cars_wait_for_it_as_long_as_in_the_first()
    {
        using var game = Play<YvexVureVuvoroEnter>(level: 8);
        SkipTutorial(game);
        Start(game);
        game.Run(seconds: 1.6f);
        game.Tap(BraskGame.GetMgr<global::Bridges.SpanUIMgr>()!.inGameQuitBtn.Object.Path);
        game.Run(seconds: 0.7f);
        Start(game);
        game.Run(seconds: 2.5f);
        Assert.True(Scene.Get<SpanLevel_AirPlaner>().IsRunning);
        Assert.DoesNotContain(Scene.Get<SpanLevel>().cars, static car => car.canUpdate);
        game.Run(seconds: 1);
        Assert.All(Scene.Get<SpanLevel>().cars, static car => Assert.True(car.canUpdate));
    }

    private static void WatchPlane<T>(int level) where T : IFGame
    {
        using var game = Play<T>(level);
        SkipTutorial(game);
        var plane = Scene.Get<SpanLevel_AirPlaner>();
        Start(game);
        var seen = Vector3.Zero;
        for (var frames = 0; plane.IsRunning && frames < 600; frames++)
        {
            var place = plane.Transform.Position;
            Assert.True(Vector3.Distance(place, Camera.Main!.Transform.Position) > Near);
            seen = Camera.Main.WorldToViewport(place);
            game.RunFrames();
        }

        Assert.False(plane.IsRunning);
        Assert.True(seen.Z < 0 || seen.X is < 0 or > 1 || seen.Y is < 0 or > 1, $"{typeof(T).Name}: {seen}");
    }
}
