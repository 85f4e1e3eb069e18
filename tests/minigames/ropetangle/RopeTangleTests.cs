using Engine;
using MiniGames.Tests.RopeBoard;
using RopeBoard;
using RopeTangleMiniGame;

namespace MiniGames.Tests.RopeTangle;

public sealed class RopeTangleTests : RopeTest
{
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5), InlineData(6), InlineData(7), InlineData(8), InlineData(9), InlineData(10)]
    public void Every_level_can_be_won(int level) => Win<RopeTangleEnter>(level);

    [Fact]
    public void A_dragged_plug_goes_along_with_the_finger()
    {
        using var game = Play<RopeTangleEnter>(level: 2);
        game.Run(1);
        var (rope, place) = new Untangler().Solve().First();
        var (plug, old) = (rope.ropePlugger.Transform, rope.curPlugPlace);
        game.Press(PlayedLevel.PointOf(plug.Position));
        game.Run(0.3f);
        game.MoveTo(PlayedLevel.PointOf(place.Transform.Position));
        game.Run(0.3f);
        Assert.Equal(place.Transform.Position.X, plug.Position.X, 0.05f);
        Input.CancelTouches();
        game.Run(0.5f);
        Assert.Equal(old!.Transform.Position.X, plug.Position.X, 0.01f);

        game.Release();
        game.Press(PlayedLevel.PointOf(old.Transform.Position)); // puts it back
        game.Release();
        game.Run(0.5f);
        game.Press(PlayedLevel.PointOf(plug.Position));
        game.Run(0.3f);
        game.MoveTo(PlayedLevel.PointOf(place.Transform.Position));
        game.Release();
        game.Run(0.5f);
        Assert.Equal(place, rope.curPlugPlace);
    }

    [Fact]
    public void Soot_leaves_a_cap_its_colour()
    {
        using var game = Play<RopeTangleEnter>(level: 7);
        var sailor = Scene.Find<Sailor>()!;
        Assert.Equal(sailor.Get<Dyed>().Colors["paint"], Soot.Blacken(sailor.Head.Object).Colors["paint"]);
    }

    [Theory]
    [InlineData(2), InlineData(5), InlineData(8)]
    public void Moves_run_out(int level) => Lose<RopeTangleEnter>(level);
}
