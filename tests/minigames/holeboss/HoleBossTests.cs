using HoleBoss;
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
}
