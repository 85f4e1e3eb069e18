using WexoUrgentPursuit;

namespace MiniGames.Tests.WexoUrgentPursuit;

public sealed class WexoUrgentPursuitTests : GameTest
{
    [Fact]
    public void Shot()
    {
        using var game = Play<WexoUrgentPursuitEnter>();
        game.Save("start");
        Assert.Empty(game.Errors);
    }
}
