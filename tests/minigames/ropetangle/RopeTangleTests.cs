using MiniGames.Tests.RopeBoard;
using RopeTangleMiniGame;

namespace MiniGames.Tests.RopeTangle;

public sealed class RopeTangleTests : RopeTest
{
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6), InlineData(7), InlineData(8), InlineData(9), InlineData(10)]
    public void Every_level_can_be_won(int level) => Win<RopeTangleEnter>(level);

    [Theory]
    [InlineData(2), InlineData(5), InlineData(8)]
    public void Moves_run_out(int level) => Lose<RopeTangleEnter>(level);
}
