using System.Numerics;
using Engine;
using LineChallengeNew;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.LineChallengeNew;

public sealed class LineChallengeNewTests : GameTest
{
    // Places on the field, whose middle is the middle of the screen.
    private static readonly Vector2 crowd = new(0, -450);
    private static readonly Vector2 enemies = new(0, 397);
    private static readonly Vector2 gateOfLevel1 = new(-170, -60);

    /// <summary>A way through the gates that wins each level.</summary>
    public static TheoryData<int, Vector2[]> Solutions => new()
    {
        { 1, [new(-170, -250), new(-170, 100)] },
        { 2, [new(170, -250), new(170, 100)] },
        { 3, [new(170, -100), new(170, 160), new(-10, 160), new(-10, -330), new(-170, -330), new(-170, 0)] },
        { 4, [new(-170, -340), new(-170, -150), new(0, -150), new(0, -340), new(170, -340), new(170, -150), new(236, -100), new(236, 150)] },
        { 5, [new(-170, -390), new(-170, -200), new(0, -200), new(0, -390), new(170, -390), new(170, -200), new(-236, -190), new(-236, 20), new(0, 20), new(170, 20), new(170, 220), new(0, 220), new(0, 20), new(-170, 20), new(-170, 220)] },
        { 6, [new(0, -270), new(-236, -270), new(-236, -110), new(0, -110), new(170, -110), new(170, 70), new(0, 70), new(0, -110), new(-170, -110), new(-170, 70), new(0, 70), new(0, 230)] },
        { 7, [new(0, -280), new(214, -270), new(214, 240)] },
        { 7, [new(0, -280), new(214, -270), new(214, 130), new(140, 268)] }, // close around the end of the fence
        { 8, [new(0, -200), new(250, 100), new(250, 235), new(-250, 235)] },
    };

    private static PlayerCtrl Crowd => Scene.Find("Players")!.Get<PlayerCtrl>();

    [Theory]
    [MemberData(nameof(Solutions))]
    public void Every_level_can_be_won_but_not_straight_on(int level, Vector2[] way)
    {
        Assert.Equal([true, level], Finish(level, way));
        Assert.Equal([false, level], Finish(level, []));
    }

    [Fact]
    public void Gates_and_fights_are_heard()
    {
        using var game = Play<LineChallengeNewEnter>();
        var source = MusicController.Instance!.UI_AS;
        DrawPath(game, new Vector2(-170, -250), new Vector2(-170, 100));
        Assert.Null(source.Clip);
        game.Run(1.5f);
        Assert.Equal("gate-good", source.Clip!.Name);
        game.RunToEnd(10);
        Assert.Equal("clash", source.Clip!.Name);
        SoundManager.Ins.PlaySoundByType(SoundType.shua, loop: true);
        SoundManager.Ins.StopSound();
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_lost_level_can_be_tried_again()
    {
        using var game = Play<LineChallengeNewEnter>();
        DrawPath(game);
        game.RunToEnd(10);
        game.Game.Reset();
        game.Load();

        DrawPath(game, new Vector2(-170, -250), new Vector2(-170, 100));
        game.Run(10);
        Assert.Equal([[false, 1], [true, 1]], game.Results);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void In_the_last_level_the_hand_waits_until_the_player_has_lost()
    {
        using var game = Play<LineChallengeNewEnter>(level: 8);
        game.Draw(ToScreen(crowd), ToScreen(gateOfLevel1)); // a path that ends nowhere is no loss
        game.Run(1);
        Assert.Equal(-1200, Scene.Find("Hand")!.Transform.LocalPosition.Y);
        DrawPath(game);
        game.RunToEnd(20);
        game.Game.Reset();
        game.Load();
        game.Run(1);
        Assert.NotEqual(-1200, Scene.Find("Hand")!.Transform.LocalPosition.Y);
    }

    [Theory]
    [InlineData(1, false)] // a tie
    [InlineData(2, true)]
    public void Those_who_are_more_win(int more, bool wins)
    {
        using var game = Play<LineChallengeNewEnter>();
        Crowd.AddPlayerCount(1);
        Crowd.AddPlayerCount(more);
        DrawPath(game);
        game.Game.Pause(); // that is for the host; the crowd walks on
        game.RunToEnd(10);
        Assert.Equal(wins, game.Won);
    }

    [Fact]
    public void A_path_counts_only_if_it_ends_at_the_enemies()
    {
        using var game = Play<LineChallengeNewEnter>();
        game.Run(1);
        game.Press(ToScreen(crowd));
        game.MoveTo(ToScreen(gateOfLevel1));
        Assert.Equal(-1200, Scene.Find("Hand")!.Transform.LocalPosition.Y); // out of the way
        game.Release();
        game.Run(1);
        Assert.Equal(-487, Crowd.Transform.LocalPosition.Y);
        Assert.True(Scene.Find("Hand")!.Transform.LocalPosition.Y > -1000); // the hand helps again

        DrawPath(game, new Vector2(-170, -250), new Vector2(-170, 100));
        DrawPath(game); // too late
        game.RunToEnd(10);
        Assert.True(game.Won);
    }

    [Fact]
    public void The_crowd_shows_at_most_fifty_figures()
    {
        using var game = Play<LineChallengeNewEnter>();
        Check(59, 60, 50);
        Check(-5, 55, 50);
        Check(-45, 10, 10);
        Check(int.MaxValue * 2L, 999_999_999, 50);

        static void Check(long change, int count, int figures)
        {
            if (change > 0)
                Crowd.AddPlayerCount(change);
            else
                Crowd.SubPlayerCount((int)-change);
            Assert.Equal((count, figures), (Crowd.playerCount, Crowd.Object.Children.Count));
            Assert.Equal($"{count}", Crowd.text.Content);
        }
    }

    [Fact]
    public void The_panel_drives_the_game()
    {
        using var game = Play<LineChallengeNewEnter>(3);
        var panel = LineChallengeNewEnter.Instance.gameObj!.GetChild("Panel");
        panel.Active = true;
        game.RunFrames(2);
        Assert.Equal("3", panel.GetChild("Level").Get<Text>().Content);

        var buttons = panel.FindAll<Button>(In.Children);
        Assert.Equal(["Open", "State", "Reset", "Pause", "Fail", "Success", "Suspend", "Close"], buttons.Select(button => button.Get<Text>(In.Children).Content));
        buttons[5].Clicked.Raise();
        Assert.True(game.Won);
    }

    [Fact]
    public void Pools_take_back_what_has_had_its_time()
    {
        using var game = Play<LineChallengeNewEnter>();
        var pools = SceneObjectPoolManager.Instance;
        var pool = pools.CreatSceneObjectPool<BaseSceneObjectPool>("Balls");
        pool.template = Scene.Create("Ball");
        Assert.Same(pool, pools.CreatSceneObjectPool<BaseSceneObjectPool>("Balls"));
        Assert.Null(pools.GetSceneObject("Bats", default, 0));
        Assert.Null(pools.GetSceneObject("Balls", default, -1));

        var ball = pools.GetSceneObject("Balls", new Vector3(1, 2, 3), 0.5f)!;
        Assert.Equal((true, new Vector3(1, 2, 3)), (ball.Active, ball.Transform.Position));
        game.Run(0.6f);
        Assert.False(ball.Active);

        Assert.Same(ball, pools.GetSceneObject("Balls", default, 0)); // and its time stays the same
        game.Run(0.6f);
        Assert.False(ball.Active);
        pool.Remove(ball);
        Assert.Same(ball, pool.Get(default, 0));
        Assert.NotSame(ball, pool.Get(default, 0));

        var placed = Scene.Create("Placed by a level");
        pool.Remove(placed);
        pool.Remove(placed); // once is enough
        Assert.False(placed.Active);
        Assert.Same(placed, pool.Get(default, 0));
        Assert.NotSame(placed, pool.Get(default, 0));
    }

    [Fact]
    public void A_line_in_the_world_falls_down()
    {
        using var game = Play<LineChallengeNewEnter>();
        var line = Scene.Create("Line").Add<LineByRenderer>();
        game.RunFrames();
        line.InitLine();
        foreach (var x in (ReadOnlySpan<float>)[-2, 0, 2, 2])
            line.AddPoint(new Vector3(x, 20, 0));
        game.RunFrames(10);
        Assert.Equal(0, line.Transform.Position.Y);

        line.StartGame();
        var size = line.Get<PolygonCollider2D>().Bounds.Size;
        Assert.Equal((4, 1), (size.X, size.Y), (a, b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 0.02f);
        game.Run(0.5f);
        Assert.True(line.Transform.Position.Y < -0.5f);
    }

    [Fact]
    public void A_quiet_field_allocates_nothing()
    {
        using var game = Play<LineChallengeNewEnter>(level: 2);
        Crowd.AddPlayerCount(60);
        game.Run(1);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    private static object[] Finish(int level, Vector2[] way)
    {
        using var game = Play<LineChallengeNewEnter>(level);
        DrawPath(game, way);
        game.RunToEnd(20);
        game.Run(1.2f);
        game.Save(game.Won == true ? "won" : "lost");
        Assert.Empty(game.Errors);
        return game.Results.Single();
    }

    private static Vector2 ToScreen(Vector2 place) => place + new Vector2(360, 640);

    private static void DrawPath(PlayedLevel game, params Vector2[] way) =>
        game.Draw([ToScreen(crowd), .. way.Select(ToScreen), ToScreen(enemies)]);
}
