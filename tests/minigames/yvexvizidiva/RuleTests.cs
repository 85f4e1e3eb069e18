using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

public sealed class RuleTests : WormTest
{
    /// <summary>Maps, ways, and where the head is then. A lost level is still "fail".</summary>
    public static TheoryData<string, string, string> Moves => new()
    {
        { "  0/  1/  2/###", "U", "(2, 3)" }, // a column can't lift its head
        { "   / 10/ 2#/###", "U", "(2, 3)" },
        { "FF /0  /1  /2  /###", "U", "(0, 4)" }, // but it can eat above itself
        { " 10/ 23/###", "D", "(2, 2)" }, // its own tail is in the way
        { "210BB /######", "R", "(3, 1)" },
        { "210BB#/######", "R", "(2, 1)" },
        { "210B^ /######", "R", "(2, 1)" }, // boxes aren't pushed into spikes
        { "210/   /###", "", "(2, 2)" },
        { "210   /## ###/##^###/######", "RR", "(4, 3)" }, // one segment on the ground carries all
        { "210    /#   ###/#^^^###/#######", "R", "fail" }, // spikes don't stop a fall
        { "210*  /######", "R", "fail" },
        { "210 /### ", "RRR", "fail" }, // out of the level
        { "210B  /###   /###^  /######", "RRR", "(5, 2)" }, // a box covers the spikes
        { "B012  /######", "LLLL", "fail" }, // a box that has left the level carries nobody
    };

    [Theory]
    [MemberData(nameof(Moves))]
    public void The_worm_goes_where_it_can(string map, string way, string end)
    {
        var rows = map.Split('/');
        using var game = PlayMap([.. rows.Select(row => row.PadRight(rows.Max(other => other.Length)))]);
        Steer(game, way);
        Assert.Equal(end, Flow.state == "fail" ? "fail" : $"{Cells[0]}");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Everything_can_be_taken_back()
    {
        using var game = PlayMap("   F    ", "210  B  ", "######  ", "######^ ");
        var before = Remember();
        Steer(game, "RURRRRR");
        Assert.NotEqual(before, Remember());
        Assert.Equal(4, Worm.partList.Count);

        Steer(game, "BBBBBBBBB");
        Assert.Equal(before, Remember());
        Assert.Equal(0, Grid.snapshotIndex);

        Steer(game, "RURR");
        game.Game.Reset();
        game.Run(seconds: 1);
        Assert.Equal(before, Remember());
        Assert.Equal("running", Flow.state);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void It_can_fall_cell_by_cell()
    {
        using var game = PlayMap("210", "   ", "   ", "###");
        Assert.True(Worm.Drop());
        game.Run(seconds: 1);
        Assert.Equal(new Cell(2, 1), Cells[0]);
        Assert.False(Worm.Drop());
    }

    [Fact]
    public void Skins_have_a_piece_for_every_shape()
    {
        using var game = Play<YvexViziDivaEnter>(level: 4);
        ENear[] sides = [ENear.Left, ENear.Down, ENear.Right, ENear.Up];
        foreach (var skin in Scene.Get<WormSkinMgr>().soList2)
            foreach (var side in sides)
            {
                Assert.NotNull(skin.GetRandomByType(EWormPart.Head, ENear.None, side));
                Assert.NotNull(skin.GetRandomByType(EWormPart.Tail, side, ENear.None));
                Assert.All(sides.Where(other => other != side), other => Assert.NotNull(skin.GetRandomByType(EWormPart.Body, side, other)));
            }
    }

    private static string Remember() => string.Join(' ', Grid.gridNodeDict.Select(entry => $"{entry.Key}{entry.Value.GetType().Name}").Order());
}
