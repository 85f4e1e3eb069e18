using CatchThief;

namespace MiniGames.Tests.CatchThief;

public sealed class CatchThiefTests : GameTest
{
    [Fact]
    public void Shot()
    {
        using var game = Play<CatchThiefEnter>();
        game.Save("start");
        Assert.Empty(game.Errors);
    }
}
