using System.Globalization;
using System.Numerics;
using Scripting;
using Vesk.MiniGameBase;
using YvexSaveSheep;

namespace MiniGames.Tests.YvexSaveSheep;

public sealed class YvexSaveSheepTests : GameTest
{
    private const string Round = "0,-11 3,-10 4,-7 3,-4 1,-3 -2,-4 -4,-6 -4,-9 -1,-11"; // the sheep of the first level

    [Theory]
    [InlineData(1, Round)]
    [InlineData(2, "2,-13 7,-9 8,-3 5,4 -4,5 -8,-1 -6,-12")]
    [InlineData(3, "2,-13 9,-9 10,3 8,13 -8,13 -10,3 -8,-10")]
    [InlineData(4, "-12,-1 -4,2 -1,3 0,6 -1,9 -8,15 -10,16 -13,15 -14,12 -16,3 -15,0 -12,-1")]
    [InlineData(5, "-13,-1 -10,0 0,11 10,1 12,-1 15,0 17,2 16,5 13,9 2,20 0,21 -3,20 -17,4 -16,1 -14,-1")]
    [InlineData(6, "-10,-6 14,-3 16,0 16,2 14,5 -4,3 -7,2 -8,14 -10,16 -13,17 -15,15 -16,12 -14,-2 -11,-6")]
    [InlineData(7, "0,-8 16,0 17,14 16,17 13,18 10,17 9,14 9,5 2,1 -1,1 -9,5 -9,14 -10,16 -12,18 -15,17 -17,15 -17,3 -16,0 -14,-2 -1,-8")]
    [InlineData(8, "0,-3 3,-2 4,1 4,6 4,12 5,13 14,12 17,13 18,16 17,19 14,20 -1,21 -16,20 -18,18 -18,15 -16,12 -4,13 -4,5 -4,-1 -2,-3")]
    [InlineData(9, "-13,-9 -2,-4 0,-2 10,-8 13,-9 16,-8 17,-5 16,-2 8,2 8,5 8,8 16,12 17,14 16,17 14,19 11,18 0,11 -2,14 -10,18 -13,19 -16,18 -17,16 -16,13 -9,8 -8,6 -8,2 -16,-2 -17,-4 -16,-7 -14,-9")]
    [InlineData(10, "-15,-5 -12,-4 -11,8 -7,11 -5,11 2,1 4,-1 7,0 18,17 18,20 15,21 12,20 5,8 -2,17 -4,19 -15,14 -17,12 -18,0 -18,-3 -16,-5")]
    [InlineData(11, "0,-6 4,-5 4,-1 1.6,1.5 1.3,8 4,9.8 11,10 12,15 10,18 0,19 -10,18 -12,15 -11,10 -4,9.8 -1.3,8 -1.6,1.5 -4,-1 -4,-5 -1,-6")]
    public void A_stroke_round_the_sheep_wins(int level, string stroke)
    {
        using var game = Play<YvexSaveSheepEnter>(level);
        Draw(game, stroke);
        game.RunToEnd(seconds: 21);
        Assert.True(game.Won);
        game.Run(seconds: 1.5f);
    }

    [Theory]
    [InlineData(1, "-15,-10 -10,-5")] // nothing in it
    [InlineData(4, "-17,0 -17,17 12,17 12,0")] // with a wolf
    [InlineData(3, "-8,-11 -8,-2 8,-2 8,-11")] // not all
    public void Any_other_stroke_loses(int level, string stroke)
    {
        using var game = Play<YvexSaveSheepEnter>(level);
        Draw(game, stroke);
        game.RunToEnd(seconds: 8); // nobody waits for the clock
        Assert.False(game.Won);
        game.Run(seconds: 1.5f);
    }

    [Fact]
    public void A_stray_touch_is_no_stroke()
    {
        using var game = Play<YvexSaveSheepEnter>(level: 1);
        Draw(game, "0,1 1,2");
        game.Run(seconds: 3);
        Assert.Null(game.Won);
        Assert.True(SaveSheepLevel.Instance.canvas!.Active); // the hand is back
        Draw(game, Round);
        game.RunToEnd(seconds: 21);
        Assert.True(game.Won);
    }

    [Fact]
    public void Again_in_the_header_gives_another_stroke()
    {
        using var game = Play<YvexSaveSheepEnter>(level: 1);
        Draw(game, Round);
        Assert.NotEmpty(SaveSheepLevel.Instance.Lines);
        Assert.True(GameHeader.PressAgain());
        game.Run(seconds: 0.5f);
        Assert.Empty(SaveSheepLevel.Instance.Lines);
        Draw(game, Round);
        game.RunToEnd(seconds: 21);
        Assert.True(game.Won);
    }

    [Fact]
    public void Scripts_hear_and_send_its_events_and_open_and_close_its_screens()
    {
        using var game = Play<YvexSaveSheepEnter>(level: 1);
        using var scripts = new ScriptState();
        Assert.Equal(["LevelStart Dolly", false, true], scripts.Run("""
            local sheep, heard = Client.YvexSaveSheep, ''
            local events = sheep.EventManager
            events.AddEvent('LevelStart', function() heard = heard .. 'LevelStart' end)
            events.AddEvent(Client.System.String, 'Bleat', function(who) heard = heard .. ' ' .. who end)
            events.DispatchEvent('LevelStart')
            events.DispatchEvent(Client.System.String, 'Bleat', 'Dolly')
            events.RemoveAllEvents()
            events.DispatchEvent('LevelStart')
            local screens = sheep.UIManager.Instance
            screens:CloseUI(sheep.UIType.UILevel)
            local closed = screens:GetUI(sheep.UIType.UILevel).Active
            screens:OpenUI(sheep.UIType.UILevel)
            return heard, closed, screens:GetUI(sheep.UIType.UILevel).Active
            """));
    }

    private static void Draw(PlayedLevel game, string stroke)
    {
        var points = new List<Vector2>();
        foreach (var point in stroke.Split(' '))
        {
            var numbers = Array.ConvertAll(point.Split(','), static number => float.Parse(number, CultureInfo.InvariantCulture));
            points.Add(PlayedLevel.PointOf(new Vector3(numbers[0], numbers[1], 0)));
        }

        game.Draw([.. points]);
    }
}
