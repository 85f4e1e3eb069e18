using MiniGames.Tests.Bridges;
using YvexDrawBridge;

namespace MiniGames.Tests.YvexDrawBridge;

public sealed class YvexDrawBridgeTests : BridgeTest
{
    public static IEnumerable<TheoryDataRow<int, string>> Designs => DesignsOf("yvexdrawbridge");

    [Theory]
    [MemberData(nameof(Designs))]
    public void Sound_drawings_carry_the_cars_and_bad_ones_fall(int level, string name)
    {
        using var game = Play<YvexDrawBridgeEnter>(level);
        game.Run(seconds: 0.5f);
        foreach (var stroke in ReadDesign("yvexdrawbridge", level, name))
            game.Draw([.. stroke.Split('>').Select(place => Seen(ReadPlace(place)))]);
        game.Run(seconds: 0.5f);
        game.Save($"{name}-built");
        Start(game);
        game.Run(seconds: 3);
        game.Save($"{name}-runs");
        game.RunToEnd(seconds: 40);
        Assert.Equal(!name.StartsWith("bad"), game.Won);
        game.Run(seconds: 1);
        game.Save($"{name}-ended");
        Assert.Empty(game.Errors);
    }
}
