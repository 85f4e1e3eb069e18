using System.Numerics;
using Engine;
using HookDemolition;

namespace MiniGames.Tests.HookDemolition;

public sealed class HookDemolitionTests : GameTest
{
    [Theory]
    [InlineData(1, 0, 1, true), InlineData(2, 0, 1, true), InlineData(3, 0, 3, true), InlineData(4, 1, 1, true), InlineData(5, 0, 4, true)]
    [InlineData(6, 0, 5, true), InlineData(7, 0, 3, true), InlineData(8, 0, 4, true), InlineData(9, 0, 5, true), InlineData(10, -2, 2, true)]
    [InlineData(3, 0, 1, false), InlineData(4, 0, 1, false), InlineData(5, 0, 1, false), InlineData(6, 1, 1, false), InlineData(7, 0, 1, false), InlineData(9, 2, 2, false), InlineData(10, 0, 1, false), InlineData(10, 0, 5, false)]
    public void A_building_falls_if_it_is_hit_in_the_right_place(int level, int x, int y, bool falls)
    {
        using var game = Play<HookDemolitionEnter>(level);
        Hit(game, new Vector3(x, y - 0.2f, 4));
        game.RunToEnd(seconds: 25);
        Assert.Equal(falls, game.Won);
        game.Run(seconds: 1.5f);
    }

    [Theory]
    [InlineData(1), InlineData(3), InlineData(4), InlineData(5), InlineData(6), InlineData(7), InlineData(8), InlineData(9), InlineData(10)]
    public void Who_does_what_the_hand_shows_wins(int level)
    {
        using var game = Play<HookDemolitionEnter>(level);
        var hand = Scene.Get<UIManager>().Hand;
        var way = new List<Vector2>();
        while (!hand.IsPressing)
            game.RunFrames();
        for (; hand.IsPressing; game.RunFrames())
            way.Add(new Vector2(hand.Transform.Position.X, hand.Transform.Position.Y));

        game.Press(way[0]);
        foreach (var place in way)
            game.MoveTo(place);
        game.RunToEnd(seconds: 25);
        Assert.True(game.Won);
    }

    [Fact]
    public void The_host_can_say_how_to_begin()
    {
        using var game = new PlayedLevel("hookdemolition", level: 3, opens: false);
        HookDemolitionEnter.TapToStart = "Tippen";
        game.Open();
        game.Load();
        Assert.Equal("Tippen", Scene.Get<UIManager>().tapToStartText.Content);
    }

    [Fact]
    public void A_finger_steers_from_the_press_on()
    {
        using var game = Play<HookDemolitionEnter>();
        game.Press(new Vector2(360, 400));
        game.MoveTo(new Vector2(360, 460)); // the camera has yet to get there
        while (Scene.Get<GameManager>().currentGameState != GameState.MoveHooking)
            game.RunFrames();
        game.RunFrames();
        Assert.True(Scene.Get<HookController>().Transform.Forward.Y > 0.2f);
    }

    [Fact]
    public void A_hook_at_the_end_of_its_rope_falls_but_flies_on_while_it_is_held()
    {
        using var game = Play<HookDemolitionEnter>();
        var hook = Scene.Get<HookController>();
        game.Press(new Vector2(360, 400));
        while (Scene.Get<GameManager>().currentGameState != GameState.MoveHooking)
            game.RunFrames();
        game.MoveTo(new Vector2(360, 600)); // over the roof
        while (hook.overLength > 0)
            game.RunFrames();

        var spent = hook.Transform.Position;
        game.Run(seconds: 0.2f);
        var held = hook.Transform.Position;
        Assert.True(held.Z > spent.Z + 0.1f);
        game.Release();
        game.Run(seconds: 0.2f);
        Assert.Equal(held.Z, hook.Transform.Position.Z, 0.1f);
        Assert.True(hook.Transform.Position.Y < held.Y);
    }

    [Fact]
    public void A_hook_that_rises_steeply_is_not_seen_from_under_the_ground()
    {
        using var game = Play<HookDemolitionEnter>();
        game.Press(new Vector2(360, 400));
        game.MoveTo(new Vector2(360, 650));
        var camera = Scene.Get<LevelEnter>().gameCamera.Transform;
        for (var seconds = 0f; seconds < 4; seconds += 0.1f)
        {
            game.Run(0.1f);
            Assert.True(camera.Position.Y > 0);
        }

        game.Save("steep");
    }

    [Theory]
    [InlineData(1, 20, true)] // between the robot's legs
    [InlineData(5, 4, false)]
    public void The_camera_sees_the_hook_through_a_building_and_comes_back_from_behind_it_at_once(int y, int z, bool isBehind)
    {
        using var game = Play<HookDemolitionEnter>(6);
        var manager = Scene.Get<GameManager>();
        var camera = Scene.Get<LevelEnter>().gameCamera.Transform;
        var follow = camera.Object.Get<CameraFollow>();
        var (largestStep, last) = (0f, camera.Position);
        var near = new List<Collider3D>();
        Hit(game, new Vector3(0, y, z), () =>
        {
            Physics3D.FindIn(Area3D.Sphere(camera.Position, 0.1f), near);
            Assert.DoesNotContain(near, wall => wall.Find<Debris>() != null || (follow.Enabled && wall.Find<MeshRenderer>()!.Material != follow.TransparentMaterial));
            (largestStep, last) = (MathF.Max(largestStep, Vector3.Distance(last, camera.Position)), camera.Position);
        });
        Assert.Equal(GameState.MoveCar, manager.currentGameState);
        Assert.Equal(isBehind, largestStep > 5);
    }

    [Fact]
    public void The_ground_is_never_seen_through_where_the_hook_lands()
    {
        using var game = Play<HookDemolitionEnter>(5);
        var ground = Scene.Find("Plane")!.Get<MeshRenderer>();
        var usual = ground.Material;
        Hit(game, new Vector3(6, 0, 6), () => Assert.Equal(usual, ground.Material));
    }

    [Fact]
    public void Once_the_building_comes_down_nobody_is_asked_to_pull_on()
    {
        using var game = Play<HookDemolitionEnter>(1);
        Hit(game, new Vector3(0, 0.8f, 4));
        var manager = Scene.Get<GameManager>();
        while (!manager.hadStartGoSuccess)
            game.RunFrames();
        game.Release();
        game.Run(seconds: 1);
        Assert.Empty(Scene.Get<UIManager>().Hand.Way);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_building_that_has_fallen_during_a_pause_wins_afterwards(bool isSuspended)
    {
        using var game = Play<HookDemolitionEnter>(1);
        Hit(game, new Vector3(0, 0.8f, 4));
        while (!GameManager.Instance.hadStartGoSuccess)
            game.RunFrames();
        if (isSuspended)
            HookDemolitionEnter.Instance.Suspend(); // which is told as a win
        else
            game.Game.Pause();
        game.Run(seconds: 6);
        var told = game.Results.Count;
        game.Game.Resume();
        game.Run(seconds: 0.1f);
        Assert.Equal(told + 1, game.Results.Count);
    }

    [Fact]
    public void The_tables_of_its_levels_may_say_more_than_the_game_reads()
    {
        using var game = new PlayedLevel("hookdemolition", level: 1, opens: false);
        Assets.Get<SceneObject>("casualgame/hookdemolition/template/levelcomponents/removalandropeminigame.template").Get<LevelEnter>().ropeLengthConfig =
            new TextAsset("level,length,name\n1,7,Cottage"u8.ToArray());
        game.Open();
        game.Load();
        Assert.Equal(7, Scene.Get<HookController>().ropeLength);
    }

    /// <summary>The finger steers until the hook holds on, and stays down.</summary>
    private static void Hit(PlayedLevel game, Vector3 goal, Action? watch = null)
    {
        var finger = new Vector2(360, 400);
        game.Press(finger);
        var manager = Scene.Get<GameManager>();
        var hook = Scene.Get<HookController>();
        for (var frame = 0; frame < 1000 && manager.currentGameState != GameState.MoveCar; frame++)
        {
            if (manager.currentGameState == GameState.MoveHooking)
            {
                var (way, now) = (goal - hook.Transform.Position, hook.Transform.Forward);
                finger += Vector2.Clamp(new Vector2(MathF.Atan2(way.X, way.Z) - MathF.Atan2(now.X, now.Z), way.Y / way.Length() - now.Y) * 60, new Vector2(-20), new Vector2(20));
            }

            game.MoveTo(finger);
            watch?.Invoke();
        }
    }
}
