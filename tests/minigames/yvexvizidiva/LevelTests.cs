using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

public sealed class LevelTests : WormTest
{
    public static TheoryData<int> Levels => [.. Enumerable.Range(1, 8)];

    [Theory]
    [MemberData(nameof(Levels))]
    public void Every_level_can_be_won(int level)
    {
        using var game = Play<YvexViziDivaEnter>(level);
        game.Run(seconds: 0.5f);
        var way = new Puzzle(Scene.Get<LevelMap>().Rows).Solve();
        Assert.NotNull(way);
        Steer(game, way);
        game.RunToEnd(seconds: 2);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }
}
