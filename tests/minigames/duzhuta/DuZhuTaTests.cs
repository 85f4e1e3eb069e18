using DuZhuTa;

namespace MiniGames.Tests.DuZhuTa;

public sealed class DuZhuTaTests : GameTest
{
    [Fact]
    public void Shot()
    {
        using var game = Play<DuZhuTaEnter>();
        game.Save("start");
        Assert.Empty(game.Errors);
    }
}
