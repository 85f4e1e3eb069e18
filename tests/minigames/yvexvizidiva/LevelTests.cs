using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

public sealed class LevelTests : WormTest
{
    /// <param name="moves">Those of the shortest way.</param>
    [Theory]
    [InlineData(1, 4)]
    [InlineData(2, 6)]
    [InlineData(3, 6)]
    [InlineData(4, 10)]
    [InlineData(5, 12)]
    [InlineData(6, 12)]
    [InlineData(7, 16)]
    [InlineData(8, 18)]
    [InlineData(9, 23)]
    public void Every_level_can_be_won(int level, int moves)
    {
        using var game = Play<YvexViziDivaEnter>(level);
        game.Run(seconds: 0.5f);
        var way = new Puzzle(Scene.Get<LevelMap>().Rows).Solve();
        Assert.Equal(moves, way?.Length);

        Steer(game, way!);
        game.RunToEnd(seconds: 2);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }
}
