using MiniGames.Tests.ThiefBoard;
using WexoUrgentPursuit;

namespace MiniGames.Tests.WexoUrgentPursuit;

public sealed class WexoUrgentPursuitTests : BoardTest
{
    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 4)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    [InlineData(5, 6)]
    [InlineData(6, 4)]
    [InlineData(7, 5)]
    [InlineData(8, 6)]
    [InlineData(9, 7)]
    [InlineData(10, 7)]
    public void Every_level_can_be_won(int level, int turns) => Assert.Equal(turns, TurnsToWin<WexoUrgentPursuitEnter>(level));
}
