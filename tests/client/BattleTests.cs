using War.Battle;

namespace Client.Tests;

public sealed class BattleTests : IDisposable
{
    private readonly PlayedClient client = new("/Battle(Clone)/Stage(Clone)", "--battle", "first");
    private readonly List<string> events = [];

    public BattleTests() => BattlePlayer.Instance!.RegisterBattleEventHandler(events.Add);

    public void Dispose() => client.Dispose();

    [Fact]
    public void A_battle_plays_to_its_end_and_again_and_can_be_skipped()
    {
        client.Run(3);
        client.Save("battle");
        client.WaitFor("/Result");
        client.Save("battle-won");
        Assert.Equal("BattleEnd", events[^1]);
        Assert.Equal([false, false, false, true, true, true], Fighters.Select(static role => role.IsDead()));

        client.TapText("Next");
        client.Run(2);
        Assert.Empty(client.Errors);
    }

    private static IEnumerable<Role> Fighters => BattlePlayer.Instance!.roles.Values;
}
