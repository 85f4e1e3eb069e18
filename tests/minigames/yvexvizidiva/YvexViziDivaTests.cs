using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

public sealed class YvexViziDivaTests : GameTest
{
    [Fact]
    public void Look()
    {
        using var game = Play<YvexViziDivaEnter>(level: 3);
        game.Run(seconds: 1);
        game.Save("start");
        Assert.Empty(game.Errors);
    }
}
