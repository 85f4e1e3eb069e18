using Lanterns;

namespace MiniGames.Tests.Framework;

public sealed class LanternsTests : GameTest
{
    [Fact]
    public void A_game_is_won_lost_and_played_again()
    {
        using var game = Play<LanternsEnter>(level: 2);
        game.Save("start");

        game.Tap("Lantern(Clone)");
        game.Tap("Lantern(Clone)");
        Assert.Null(game.Won);
        game.Tap("Lantern(Clone)");
        Assert.True(game.Won);

        game.Game.Reset();
        game.Load();
        Assert.Equal(3, Engine.Scene.FindAll<Lantern>().Count);
        game.Tap("Wind");
        Assert.False(game.Won);
        Assert.Equal(2, game.Results.Count);

        game.Game.Close();
        Assert.Null(BraskGame.Instance);
        Assert.False(BraskGame.IsInited);
        Assert.Empty(game.Errors);
    }
}
