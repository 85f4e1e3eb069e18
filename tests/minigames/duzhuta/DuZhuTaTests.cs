using DuZhuTa;
using MiniGames.Tests.ThiefBoard;

namespace MiniGames.Tests.DuZhuTa;

public sealed class DuZhuTaTests : BoardTest
{
    [Theory]
    [InlineData(1, 4)]
    [InlineData(2, 7)]
    [InlineData(3, 6)]
    [InlineData(4, 4)]
    [InlineData(5, 6)]
    [InlineData(6, 5)]
    public void Every_level_can_be_won(int level, int turns) => Assert.Equal(turns, TurnsToWin<DuZhuTaEnter>(level));
}
