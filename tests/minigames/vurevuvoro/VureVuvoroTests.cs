using MiniGames.Tests.Bridges;
using VureVuvoro;

namespace MiniGames.Tests.VureVuvoro;

public sealed class VureVuvoroTests : BridgeTest
{
    public static IEnumerable<TheoryDataRow<int, string>> Designs => DesignsOf("vurevuvoro");

    [Theory]
    [MemberData(nameof(Designs))]
    public void Sound_bridges_carry_the_cars_and_bad_ones_fall(int level, string name)
    {
        using var game = Build<VureVuvoroEnter>("vurevuvoro", level, name);
        game.Save($"{name}-built");
        Start(game);
        game.Run(seconds: 3);
        game.Save($"{name}-runs");
        game.RunToEnd(seconds: 15);
        Assert.Equal(name.StartsWith("bad") ? null : true, game.Won);
        game.Run(seconds: 1);
        game.Save($"{name}-ended");
        Assert.Empty(game.Errors);
    }
}
