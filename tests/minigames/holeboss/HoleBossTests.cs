using HoleBoss;
using HoleGame;
using MiniGames.Tests.HoleGame;

namespace MiniGames.Tests.HoleBoss;

public sealed class HoleBossTests : HoleTest
{
    [Theory]
    [InlineData(1, 0.1f)]
    [InlineData(2, 0.1f)]
    [InlineData(3, 0.1f)]
    [InlineData(4, 0.1f)]
    [InlineData(5, 0.15f)]
    [InlineData(6, 0.1f)]
    [InlineData(7, 0.1f)]
    [InlineData(8, 0.1f)]
    [InlineData(9, 0.15f)]
    [InlineData(10, 0.1f)]
    public void A_level_is_won_by_hunger_and_lost_by_haste(int level, float plan)
    {
        Assert.True(PlayWell<HoleBossEnter>(level, plan));
        Assert.False(PlayBadly<HoleBossEnter>(level));
    }

    [Theory]
    [Levels(11, 64, Every = 18)]
    public void So_is_a_later_level(int level) => A_level_is_won_by_hunger_and_lost_by_haste(level, 0.1f);

    [Fact]
    public void In_the_fight_the_finger_slides_from_one_button_to_the_next()
    {
        using var game = Play<HoleBossEnter>(level: 2);
        Gather(game);
        for (var wait = 0; !GameManager.Getinstance.monster.batk && wait < 200; wait++)
            game.Run(0.1f);
        var buttons = GameManager.Getinstance.canvasmanager.Buttons;
        var (cones, balls) = (buttons[0], buttons[1]);
        var gathered = balls.Left;
        game.Press(game.PointOf(cones.Object.Path));
        game.Run(0.3f);
        game.MoveTo(game.PointOf(balls.Object.Path));
        var left = cones.Left;
        game.Run(0.3f);
        Assert.Equal(left, cones.Left);
        Assert.InRange(balls.Left, 1, gathered - 1);

        game.Release();
        left = balls.Left;
        game.Run(0.3f);
        Assert.Equal(left, balls.Left);
        Assert.Empty(game.Errors);
    }
}
