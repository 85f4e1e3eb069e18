using System.Numerics;
using Engine;
using ThiefBoard;

namespace MiniGames.Tests.ThiefBoard;

/// <summary>What holds on every board, tried on small ones.</summary>
public sealed class RuleTests : BoardTest
{
    private static ChessManager Board => ChessManager.Instance;

    private static PlayerController Police => PoliceManager.Instance.polices[0];

    [Fact]
    public void The_thief_changes_his_mind_between_exits_that_are_equally_near()
    {
        using var game = PlayBoard("E-o-o-T-o-o-E", "             ", "P-o-o        ");
        var exits = PointManager.Instance.endPoint;
        var first = NextExit();
        Assert.NotSame(first, NextExit());
        Assert.Same(first, NextExit());

        exits[0].isEnpty = false;
        var open = exits[1];
        Assert.Same(open, NextExit());

        MovePoint NextExit()
        {
            PointManager.Instance.ClearAllPoint();
            Board.FindWayOut();
            return exits.First(static exit => exit.step != 0);
        }
    }

    [Fact]
    public void A_box_hides_the_thief_and_then_stays_shut()
    {
        using var game = PlayBoard("T-B-o-o-o-o-E", "             ", "P-o-o        ");
        var box = Board.boxs[0];
        Step(game, 1);
        Assert.Equal((true, 2, false), (box.isTheifHide, box.intervalTime, Board.theif.image.Enabled));
        Assert.Same(SpriteManager.Instance.hideBoxSprites[0], box.image.Sprite);

        Step(game, 0);
        Assert.Equal((false, 1, true), (box.isTheifHide, box.intervalTime, Board.theif.image.Enabled));
        Assert.False(box.NowPoint.isEnpty);
        Assert.True(box.lid!.Active);
        Step(game, 1);
        Assert.Equal((0, false), (box.intervalTime, box.lid.Active));
    }

    [Fact]
    public void Nobody_wanders_when_the_thief_is_away()
    {
        using var game = PlayBoard("P-o T-E", "       ", "G-o G-o", "G-o G-o");
        var places = Board.grandmas.ConvertAll(static grandma => grandma.NowPoint);
        Step(game, 0);
        Assert.True(Board.isGameOver);
        Assert.Equal(places, Board.grandmas.ConvertAll(static grandma => grandma.NowPoint));
    }

    [Fact]
    public void A_red_light_holds_the_police_but_not_the_thief()
    {
        using var game = PlayBoard("P-2-T-o-o-o-o-o-E", "                 ", "o-P              ");
        var light = Board.lightList[0];
        Assert.Equal(ELight_State.Yellow, light.state);
        Move(game, Police, light.NowPoint);
        game.RunFrames(2);
        Assert.Equal((ELight_State.Red, true), (light.state, Police.isRed));

        game.Tap(PointOf(Police));
        Assert.True(Police.isChoose);
        Assert.Empty(Police.NowPoint.canMovePointList);

        var states = new List<ELight_State>();
        for (var turn = 0; turn < 4; turn++)
        {
            states.Add(light.state);
            Step(game, turn % 2, police: 1);
        }

        Assert.Equal([ELight_State.Red, ELight_State.RedBlink, ELight_State.Green, ELight_State.Green], states);
        Assert.False(Police.isRed);
    }

    [Fact]
    public void When_no_police_can_move_the_thief_goes_on()
    {
        using var game = PlayBoard("P-B-T-o-o-o-E");
        Board.isPlayerMove = true;
        game.RunToEnd(12);
        Assert.False(game.Won);
    }

    [Fact]
    public void Pieces_go_where_they_are_dropped_or_sent_by_a_tap()
    {
        using var game = PlayBoard("P-o-o", "    |", "E-o-T");
        var (start, target) = (Police.NowPoint, Police.NowPoint.connectPointList[0]);
        game.Draw(PointOf(Police), PointOf(target) - new Vector2(62, 0));
        game.Run(0.6f);
        Assert.Same(start, Police.NowPoint);
        Assert.Equal(start.Place, Police.UiRect.AnchorOffset);
        Assert.True(target.Object.Children[0].Active);

        game.Tap(PointOf(Police.NowPoint.connectPointList[0].connectPointList[0])); // too far
        Assert.Same(start, Police.NowPoint);
        game.Tap(PointOf(target));
        Assert.Same(target, Police.NowPoint);
        Assert.False(target.Object.Children[0].Active);

        game.RunFrames(3);
        game.Tap(PointOf(Police)); // still near the place that it leaves
        Assert.Same(target, Police.NowPoint);

        game.Draw(PointOf(Police), PointOf(start) + new Vector2(58, 0));
        Assert.Same(start, Police.NowPoint);
    }

    /// <summary>Taps, drags and strokes that are called off, as quick as can be: with a box, with lights, with grandmas.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(8)]
    [InlineData(13)]
    public void Whatever_fingers_do_each_piece_stands_on_a_place_of_its_own(int level)
    {
        using var game = new PlayedLevel("catchthief", level).Load();
        var chance = new Random(level);
        for (var round = 0; round < 60; round++)
        {
            for (var touches = chance.Next(6); touches >= 0 && !Board.isGameOver; touches--)
                Touch();
            if (Board.isGameOver)
            {
                game.Game.Reset();
                game.Load();
            }

            game.Run(1.2f);
            var polices = PoliceManager.Instance.polices;
            Assert.All(polices, static police => Assert.Equal((police.NowPoint.Place, false), (police.UiRect.AnchorOffset, police.NowPoint.isEnpty)));
            Assert.All(polices, static police => Assert.True(police.isChoose || police.Transform.LocalScale == PoliceManager.Instance.scale));
            Assert.Distinct(polices.Select(static police => police.NowPoint).Append(Board.theif.NowPoint));
            var picked = polices.SingleOrDefault(static police => police.isChoose);
            Assert.All(PointManager.Instance.allPoint, place => Assert.Equal(picked != null && picked.NowPoint.canMovePointList.Contains(place), place.Object.Children[0].Active));
        }

        Assert.Empty(game.Errors);

        void Touch()
        {
            game.Press(PickPoint());
            if (chance.Next(2) == 0)
                game.MoveTo(PickPoint());
            if (chance.Next(4) == 0)
                Input.CancelTouches();
            game.Release();
            game.RunFrames(chance.Next(20));
        }

        Vector2 PickPoint() => PointOf(chance.Next(2) == 0 ? Pick(PoliceManager.Instance.polices) : Pick(PointManager.Instance.allPoint));

        Component Pick<T>(List<T> all) where T : Component => all[chance.Next(all.Count)];
    }

    [Theory]
    [InlineData(768, 1024, DeviceType.iPad)]
    [InlineData(1080, 1920, DeviceType.Normal)]
    [InlineData(1000, 1800, DeviceType.Normal)]
    [InlineData(1080, 2160, DeviceType.AndroidNarrow)]
    [InlineData(1125, 2436, DeviceType.iPhoneX)]
    [InlineData(1080, 2400, DeviceType.SuperNarrow)]
    public void Screens_are_known_by_their_shape(int width, int height, DeviceType device)
    {
        using var game = new PlayedGame();
        Screen.Fit(width, height);
        Assert.Equal(device, DeviceInfo.CurrentDevice);
    }

    private static void Step(PlayedLevel game, int way, int police = 0)
    {
        var piece = PoliceManager.Instance.polices[police];
        Move(game, piece, piece.NowPoint.connectPointList[Math.Min(way, piece.NowPoint.connectPointList.Count - 1)]);
        game.Run(0.6f);
    }
}
