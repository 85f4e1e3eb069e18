using CatchThief;
using MiniGames.Tests.ThiefBoard;

namespace MiniGames.Tests.CatchThief;

public sealed class CatchThiefTests : BoardTest
{
    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 4)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    [InlineData(5, 4)]
    [InlineData(6, 4)]
    [InlineData(7, 4)]
    [InlineData(8, 7)]
    [InlineData(9, 7)]
    [InlineData(10, 8)]
    public void Every_level_can_be_won(int level, int turns) => Assert.Equal(turns, TurnsToWin<CatchThiefEnter>(level));
}
