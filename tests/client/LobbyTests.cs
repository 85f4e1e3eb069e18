using Engine;

namespace Client.Tests;

public sealed class LobbyTests : IDisposable
{
    private readonly PlayedClient client = new();

    public void Dispose() => client.Dispose();

    [Fact]
    public void A_game_is_won_lost_paused_and_left()
    {
        client.Save("lobby");
        client.TapText("Coin Picker");
        client.WaitFor("/Levels");
        client.Save("levels");

        client.TapText("1");
        client.WaitFor("/Board(Clone)");
        client.Save("game");
        client.Press(Key.Escape);
        client.WaitFor("/Menu");
        client.Save("pause");
        client.Tap("/Menu/Dialog/Buttons/GoOn");
        client.Run(0.5f);
        client.Tap("/Board(Clone)/Coin(Clone)");
        client.WaitFor("/Result");
        client.Save("won");
        Assert.Equal("Level complete!", PlayedClient.TextOf("/Result/Panel/Title"));

        client.Tap("/Result/Panel/Main");
        client.Run(1);
        client.Tap("/Board(Clone)/Bomb");
        client.WaitFor("/Result");
        client.Save("lost");
        client.Press(Key.Escape);
        client.WaitFor("/Lobby");
        client.Save("back");
        client.TapText("1 of 3"); // levels are done
        client.WaitFor("/Levels");
        Assert.Empty(client.Errors);
    }
}
