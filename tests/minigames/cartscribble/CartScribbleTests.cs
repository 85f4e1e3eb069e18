using System.Numerics;
using CartScribble;
using Engine;
using Races;
using Vesk;

namespace MiniGames.Tests.CartScribble;

public sealed class CartScribbleTests : GameTest
{
    private static GameManager Manager => GameManager.instance;

    [Theory]
    [InlineData(1, "ring 0.7", true)]
    [InlineData(2, "triangle 0.9", true)]
    [InlineData(3, "ring 0.7", true)]
    [InlineData(3, "ring 0.4", false)]
    [InlineData(4, "ring 0.5", true)]
    [InlineData(4, "ring 0.9", false)]
    [InlineData(5, "ring 1", true)]
    [InlineData(5, "ring 0.5", false)]
    [InlineData(6, "ring 0.7", true)]
    [InlineData(7, "ring 0.5", true)]
    [InlineData(7, "ring 0.7", false)]
    [InlineData(8, "ring 0.7", true)]
    [InlineData(8, "ring 0.75", true)]
    [InlineData(8, "ring 1.1", false)]
    [InlineData(9, "ring 1", true)]
    [InlineData(9, "ring 0.5", false)]
    [InlineData(10, "ring 0.8", true)]
    [InlineData(10, "ring 0.3", false)]
    [InlineData(11, "ring 0.5", true)]
    [InlineData(11, "ring 0.7", false)]
    [InlineData(12, "ring 0.9", true)]
    [InlineData(12, "ring 0.5", false)]
    [InlineData(13, "ring 0.6", true)]
    [InlineData(13, "ring 1", false)]
    [InlineData(13, "triangle 0.7", false)] // it won every level, and the square nearly all
    [InlineData(13, "square 0.7", false)]
    public void Wheels_that_suit_the_course_win(int level, string wheel, bool won)
    {
        using var game = Play<CartScribbleEnter>(level);
        CartDriver.Draw(game, wheel);
        CartDriver.Start(game);
        game.RunToEnd(60);
        Assert.Equal(won, game.Won);
        Assert.Equal([won, won ? 100 : 50], game.Results[^1]);
        Assert.All(Scene.FindAll<Wall>().FindAll(brick => won && brick.Transform.Position.X > -2), static brick => Assert.Equal(BodyType.Dynamic, brick.Get<Body3D>().Type)); // all in his lane were run over
    }

    /// <summary>Rings like the one that the hand shows, but nobody draws so exactly.</summary>
    [Theory]
    [Levels(1, 13, Every = 4)]
    public void A_wheel_like_the_hand_draws_wins_though_it_is_a_little_off(int level)
    {
        foreach (var (size, ahead, above) in new[] { (1f, 0f, 0f), (0.92f, 0.15f, 0f), (1.08f, 0f, -0.15f) })
        {
            using var game = Play<CartScribbleEnter>(level);
            CartDriver.DrawRings(game, UIGame.instance.areaFingerGuide.Radius * size, new Vector2(ahead, above));
            CartDriver.Start(game);
            game.RunToEnd(60);
            Assert.True(game.Won, $"{size} as large, off by {ahead} and {above}");
        }
    }

    /// <summary>A dash through one axle, a line through both, and a single wheel each won most levels.</summary>
    [Theory]
    [Levels(2, 13, Every = 3)]
    public void Who_draws_no_two_wheels_loses(int level)
    {
        foreach (var wheel in new[] { "dash", "sledge", "front" })
        {
            using var game = Play<CartScribbleEnter>(level);
            game.Run(1);
            var (front, back) = (Manager.charactor.Front, Manager.charactor.Back);
            if (wheel == "front")
                game.Draw([.. KnownWheels.Make("ring 0.7").Select(bar => CartDriver.PointOf(front, bar.To.X, bar.To.Y))]);
            else
                game.Draw(CartDriver.PointOf(wheel == "dash" ? front : back, -0.6f, 0), CartDriver.PointOf(front, 0.6f, 0));
            CartDriver.Start(game);
            game.RunToEnd(60);
            Assert.False(game.Won, wheel);
        }
    }

    /// <summary>They slid on two of their ends, as a sledge does.</summary>
    [Theory]
    [InlineData(0.7f, 0f, -0.7f, 0f, 0f, 0f, 0f, 0.7f, 0f, -0.7f)] // a cross
    [InlineData(0f, 0.7f, -0.6f, -0.35f, 0.6f, -0.35f, 0f, 0.7f)] // a triangle
    public void Wheels_with_corners_roll_as_others_do(params float[] ends)
    {
        using var game = Play<CartScribbleEnter>(level: 3);
        game.Run(1);
        foreach (var axis in Manager.charactor.axises)
            game.Draw([.. ends.Chunk(2).Select(end => CartDriver.PointOf(axis, end[0], end[1]))]);
        CartDriver.Start(game);
        game.Run(3);
        Assert.All(Manager.charactor.axises, static axis => Assert.InRange(axis.Body.AngularVelocity.X, 200, 2000));
    }

    [Fact]
    public void What_is_left_of_a_broken_ring_rolls_on()
    {
        using var game = Play<CartScribbleEnter>();
        CartDriver.Draw(game, "ring 0.7");
        CartDriver.Start(game);
        game.RunFrames();
        var front = Manager.charactor.Front;
        front.Get<DrawnWheel>().Remove(static bar => bar.To.X < 0.5f);
        Assert.Equal(front.Reach, front.Roll);
    }

    [Fact]
    public void A_race_is_the_same_at_any_frame_rate()
    {
        var places = new[] { 30, 60, 144 }.Select(static rate =>
        {
            using var game = Play<CartScribbleEnter>(level: 1);
            CartDriver.Draw(game, "ring 0.7");
            CartDriver.Start(game);
            for (var frame = 0; frame < rate * 6; frame++)
                Game.RunFrame(1f / rate);
            return Manager.charactor.Z;
        }).ToList();
        Assert.InRange(places.Max() - places.Min(), 0, 2);
    }

    /// <summary>Nothing starts without wheels; ink ends; a line through both axles makes a sledge; a loose one falls off.</summary>
    [Fact]
    public void Lines_belong_to_the_axles_they_touch()
    {
        using var game = Play<CartScribbleEnter>(level: 6);
        CartDriver.Start(game);
        Assert.True(Manager.isDrawing);

        var cart = Manager.charactor;
        game.Draw(CartDriver.PointOf(cart.Front, -2.4f, 0.9f), CartDriver.PointOf(cart.Front, -1.8f, 0.9f));
        game.Draw(CartDriver.PointOf(cart.Back, 0, 0), CartDriver.PointOf(cart.Back, 0.4f, -0.7f), CartDriver.PointOf(cart.Front, -0.4f, -0.7f), CartDriver.PointOf(cart.Front, 0, 0));
        for (var i = 0; i < 12; i++)
            game.Draw(CartDriver.PointOf(cart.Front, 0, 1), CartDriver.PointOf(cart.Front, 1.5f, 1));
        Assert.Equal(0, Manager.CarCount);

        CartDriver.Start(game);
        Assert.False(Manager.isDrawing);
        Assert.Same(cart.Front.Runner, cart.Back.Runner);
        Assert.True(cart.Front.HasWheel);
        Assert.NotNull(Scene.Find<DebrisBar>());
    }

    /// <summary>In the window, on wheels of these sizes, it fell through the desk.</summary>
    [Theory]
    [InlineData(0.7f)]
    [InlineData(0.75f)]
    public void The_scout_rolls_on_all_wheels(float radius)
    {
        using var game = Play<CartScribbleEnter>(level: 2);
        CartDriver.DrawRings(game, radius, default);
        for (var frame = 0; frame < 200; frame++, game.RunFrames())
            Assert.InRange(Manager.Scout.Transform.Position.Y, 0.5f, 3);
    }

    [Fact]
    public void Wheels_are_heard_also_of_who_presses_before_the_start()
    {
        using var game = Play<CartScribbleEnter>();
        CartDriver.Draw(game, "ring 0.7");
        CartDriver.Start(game);
        game.Run(2);
        Assert.True(Manager.isRunning && Manager.Sounds.Object.GetChild("Tires").Get<SoundSource>().IsPlaying);
    }

    [Fact]
    public void A_win_counts_though_the_player_gives_up_or_starts_over_while_it_is_celebrated()
    {
        foreach (var leave in (Action<IFGame>[])[static game => game.Fail(), static game => game.Reset()])
        {
            using var game = Play<CartScribbleEnter>();
            Manager.GameSucceed();
            game.Run(0.5f);
            leave(game.Game);
            game.Run(2);
            Assert.True(game.Won);
            game.Game.Reset();
            game.Load();
            Assert.True(Manager.isDrawing && !Manager.gameOver);
        }
    }

    [Fact]
    public void A_rival_who_has_fallen_off_comes_back_in_one_piece()
    {
        using var game = Play<CartScribbleEnter>(level: 3);
        CartDriver.Draw(game, "ring 0.7");
        CartDriver.Start(game);
        game.Run(2);
        var rival = Manager.enemy;
        Body3D[] bodies = [rival.chair, rival.Front.Body, rival.Back.Body];
        foreach (var body in bodies)
            body.Transform.Position -= new Vector3(0, 10, 0);
        var before = rival.Z;
        game.Run(2);
        Assert.InRange(rival.Z, before + 4, before + 30);
        Assert.All(bodies, body => Assert.InRange(Vector3.Distance(rival.chair.Transform.Position, body.Transform.Position), 0, 1.3f));
    }

    [Fact]
    public void The_button_for_who_is_stuck_swells_no_more_the_tenth_time()
    {
        using var game = Play<CartScribbleEnter>(level: 3);
        for (var i = 0; i < 10; i++)
        {
            Manager.CarCount = Manager.MaxCount;
            game.Run(0.1f);
            Manager.CarCount = 0;
            game.Run(0.1f);
        }

        var largest = 0f;
        for (var frame = 0; frame < 90; frame++, game.RunFrames())
            largest = MathF.Max(largest, UIGame.instance.btnsRestart[0].Transform.LocalScale.X);
        Assert.InRange(largest, 1.1f, 1.3f);
    }

    [Fact]
    public void A_ring_round_an_axle_is_its_wheel_and_a_tap_is_none()
    {
        using var game = Play<CartScribbleEnter>(level: 1);
        game.Run(1);
        var front = Manager.charactor.Front;
        game.Tap(CartDriver.PointOf(front, 0.1f, 0));
        game.Draw(CartDriver.PointOf(front, -1, -2), CartDriver.PointOf(front, 1, -2)); // below the desk
        Assert.Equal((false, Manager.MaxCount), (front.IsConnected, Manager.CarCount));
        game.Draw([.. KnownWheels.Make("ring 0.7").Skip(1).Select(bar => CartDriver.PointOf(front, bar.To.X, bar.To.Y))]);
        Assert.True(front.IsConnected);
        CartDriver.Start(game);
        Assert.True(front.HasWheel);
        game.RunToEnd(60);
        Assert.True(game.Won);
    }
}
