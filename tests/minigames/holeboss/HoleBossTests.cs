using HoleBoss;
using MiniGames.Tests.HoleGame;

namespace MiniGames.Tests.HoleBoss;

public sealed class HoleBossTests : HoleTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    [InlineData(10)]
    public void A_level_is_won_by_hunger_and_lost_by_haste(int level)
    {
        Assert.True(PlayWell<HoleBossEnter>(level));
        Assert.False(PlayBadly<HoleBossEnter>(level));
    }
}
