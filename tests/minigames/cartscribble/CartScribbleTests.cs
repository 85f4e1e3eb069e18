using System.Numerics;
using CartScribble;
using Engine;
using Axis = CartScribble.Axis;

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
    [InlineData(5, "triangle 0.9", true)]
    [InlineData(5, "ring 0.3", false)]
    [InlineData(6, "ring 0.7", true)]
    [InlineData(7, "ring 0.7", true)]
    [InlineData(8, "ring 0.7", true)]
    [InlineData(8, "ring 0.75", true)]
    [InlineData(8, "ring 1.1", false)]
    [InlineData(9, "triangle 0.9", true)]
    [InlineData(9, "ring 0.7", true)]
    [InlineData(9, "ring 0.85", true)]
    [InlineData(9, "ring 0.4", false)]
    [InlineData(10, "ring 0.9", true)]
    [InlineData(10, "ring 1.1", false)]
    public void Wheels_that_suit_the_course_win(int level, string wheel, bool won)
    {
        using var game = Play<CartScribbleEnter>(level);
        Draw(game, wheel);
        Start(game);
        game.RunToEnd(60);
        Assert.Equal(won, game.Won);
        Assert.Equal([won, won ? 100 : 50], game.Results[^1]);
        Assert.All(Scene.FindAll<Wall>(), static brick => Assert.Equal(BodyType.Dynamic, brick.Get<Body3D>().Type)); // all were run over
    }

    [Fact]
    public void A_race_is_the_same_at_any_frame_rate()
    {
        var places = new[] { 30, 60, 144 }.Select(static rate =>
        {
            using var game = Play<CartScribbleEnter>(level: 1);
            Draw(game, "ring 0.7");
            Start(game);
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
        Start(game);
        Assert.True(Manager.isDrawing);

        var cart = Manager.charactor;
        game.Draw(PointOf(cart.Front, -2.4f, 0.9f), PointOf(cart.Front, -1.8f, 0.9f));
        game.Draw(PointOf(cart.Back, 0, 0), PointOf(cart.Back, 0.4f, -0.7f), PointOf(cart.Front, -0.4f, -0.7f), PointOf(cart.Front, 0, 0));
        for (var i = 0; i < 12; i++)
            game.Draw(PointOf(cart.Front, 0, 1), PointOf(cart.Front, 1.5f, 1));
        Assert.Equal(0, Manager.CarCount);

        Start(game);
        Assert.False(Manager.isDrawing);
        Assert.Same(cart.Front.Runner, cart.Back.Runner);
        Assert.True(cart.Front.HasWheel);
        Assert.NotNull(Scene.Find<DebrisBar>());
    }

    [Fact]
    public void A_ring_round_an_axle_is_its_wheel()
    {
        using var game = Play<CartScribbleEnter>(level: 1);
        game.Run(1);
        var front = Manager.charactor.Front;
        game.Draw([.. KnownWheels.Make("ring 0.7").Skip(1).Select(bar => PointOf(front, bar.To.X, bar.To.Y))]);
        Assert.True(front.IsConnected);
        Start(game);
        Assert.True(front.HasWheel);
        game.RunToEnd(60);
        Assert.True(game.Won);
    }

    private static void Draw(PlayedLevel game, string wheel)
    {
        game.Run(1); // the camera arrives
        foreach (var axis in new[] { Manager.charactor.Front, Manager.charactor.Back })
        {
            if (!axis.IsConnected)
                game.Draw([PointOf(axis, 0, 0), .. KnownWheels.Make(wheel).Select(bar => PointOf(axis, bar.To.X, bar.To.Y))]);
        }
    }

    /// <summary>Presses the button, and then holds the pedal.</summary>
    private static void Start(PlayedLevel game)
    {
        game.Run(0.2f);
        game.Tap("/Game(Clone)/Screen/Page/Go");
        if (!Manager.isDrawing)
            game.Press(new Vector2(360, 400));
    }

    private static Vector2 PointOf(Axis axis, float ahead, float above) =>
        PlayedLevel.PointOf(axis.Transform.Position + new Vector3(0.98f, above, ahead));
}
