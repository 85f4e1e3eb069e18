using System.Numerics;
using Engine;
using WexoShadowTrick;

namespace MiniGames.Tests.WexoShadowTrick;

public sealed class WexoShadowTrickTests : GameTest
{
    private const float UnitsPerDegree = 5;

    // Right of the quarter that tilts, beside the buttons.
    private static readonly Vector2 middle = new(450, 300);

    private static PropController Toy => Scene.Get<PropController>();

    [Theory]
    [Levels(1, 17, Every = 4)]
    public void Every_shadow_can_be_found(int level)
    {
        using var game = Play<WexoShadowTrickEnter>(level);
        game.Run(1);
        if (level == 2)
        {
            game.Tap("Flip");
            game.Run(1.2f);
        }

        Turn(game, sideways: true);
        Assert.Null(game.Won);
        Turn(game, sideways: false);
        game.RunToEnd(8);
        Assert.True(game.Won);
        Assert.Equal("0°", Scene.Get<LevelEnter>().angleText.Content);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_finger_that_is_down_early_turns_the_toy_as_soon_as_it_can_be_turned()
    {
        using var game = Play<WexoShadowTrickEnter>(level: 3);
        game.Press(middle); // before the lamp is lit
        CheckTurns();
        game.Release();
        game.Tap("Flip");
        game.Press(middle); // while it turns round
        CheckTurns();

        void CheckTurns()
        {
            game.Run(1.2f);
            var start = Toy.blackNode.Rotation;
            game.MoveTo(middle + new Vector2(50, 0));
            game.RunFrames();
            Assert.NotEqual(start, Toy.blackNode.Rotation);
        }
    }

    [Fact]
    public void The_shadow_is_that_of_the_toy_however_it_is_turned()
    {
        using var game = Play<WexoShadowTrickEnter>(level: 5);
        game.Run(1);
        foreach (var (from, to) in ((Vector2, Vector2)[])[(middle, new(600, 420)), (new(60, 300), new(60, 500)), (middle, new(300, 250))])
        {
            game.Draw(from, to);
            Assert.Equal(Toy.whiteNode.Rotation, Toy.blackNode.Rotation);
            foreach (var point in (Vector3[])[new(1, 0, 0), new(0, 1, 0), new(0, 0, 1)])
            {
                var toy = (Toy.whiteNode.PointToWorld(point) - Toy.whiteNode.Position) / 0.76f;
                var shadow = (Toy.blackNode.PointToWorld(point) - Toy.blackNode.Position) / 1.12f;
                Assert.Equal(toy.X, shadow.X, 0.001f);
                Assert.Equal(toy.Y, shadow.Y, 0.001f);
                Assert.Equal(0, shadow.Z, 0.02f);
            }
        }
    }

    [Fact]
    public void The_number_never_jumps_while_the_toy_turns_over()
    {
        using var game = Play<WexoShadowTrickEnter>(level: 3);
        game.Run(1);
        for (var turned = 0; turned < 300; turned += 10)
        {
            var before = Toy.Remaining;
            game.Draw(middle, middle - new Vector2(0, 10 * UnitsPerDegree));
            Assert.Equal(before, Toy.Remaining, 10.5f);
        }
    }

    [Theory]
    [InlineData(2)]
    [InlineData(5.5f)] // the number says 5
    public void A_toy_that_is_nearly_right_is_taken_once_it_rests(float degrees)
    {
        using var game = Play<WexoShadowTrickEnter>(level: 1);
        game.Run(1);
        game.Draw(middle, middle - new Vector2(0, degrees * UnitsPerDegree)); // a bit too high, from where turning sideways alone never meets the place
        Turn(game, sideways: true);
        Assert.NotEqual("0°", Scene.Get<LevelEnter>().angleText.Content);
        game.RunToEnd(5);
        Assert.True(game.Won);
    }

    [Fact]
    public void Buttons_do_not_turn_the_toy_and_the_hint_comes_in_time()
    {
        using var game = Play<WexoShadowTrickEnter>(level: 4);
        game.Run(1);
        var start = Toy.blackNode.Rotation;
        game.Draw(game.PointOf("Flip"), middle);
        game.Tap("Tip");
        Assert.Equal(start, Toy.blackNode.Rotation);
        Assert.Null(Scene.Find("Hint"));

        game.Run(15);
        game.Tap("Tip");
        game.RunFrames(2);
        start = Toy.blackNode.Rotation;
        game.Draw(middle, middle + new Vector2(100, 0)); // the panel is in the way, and closes
        Assert.Equal(start, Toy.blackNode.Rotation);
        Assert.Null(Scene.Find("Hint"));
    }

    [Fact]
    public void A_quiet_stage_allocates_nothing()
    {
        using var game = Play<WexoShadowTrickEnter>(level: 4);
        game.Run(2.2f);
        Assert.Equal(0, game.BytesOfFrames(30));
    }

    /// <summary>Drags until the toy faces the cloth, first from side to side, then up or down.</summary>
    private static void Turn(PlayedLevel game, bool sideways)
    {
        const float longest = 240;
        for (var drag = 0; drag < 6; drag++)
        {
            var angles = Toy.blackNode.Angles;
            var left = (sideways ? angles.Y : -angles.X) - (sideways ? 2 : -2);
            left = MathF.IEEERemainder(left, 360) * UnitsPerDegree;
            if (MathF.Abs(left) < 3)
                return;

            var way = Math.Clamp(left, -longest, longest);
            var from = middle - (sideways ? new Vector2(way / 2, 0) : new Vector2(0, way / 2));
            game.Draw(from, from + (sideways ? new Vector2(way, 0) : new Vector2(0, way)));
        }
    }
}
