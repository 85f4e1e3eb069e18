using System.Numerics;
using LineChallengeNew;

namespace MiniGames.Tests.LineChallengeNew;

public sealed class LineChallengeNewTests : GameTest
{
    [Fact]
    public void Look()
    {
        for (var level = 1; level <= 6; level++)
        {
            using var game = Play<LineChallengeNewEnter>(level);
            game.Run(0.7f);
            game.Save("start");
            Assert.Empty(game.Errors);
        }
    }
}
