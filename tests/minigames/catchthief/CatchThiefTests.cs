using System.Numerics;
using CatchThief;
using Engine;
using MiniGames.Tests.ThiefBoard;
using ThiefBoard;
using GamePanel = ThiefBoard.GamePanel;

namespace MiniGames.Tests.CatchThief;

public sealed class CatchThiefTests : BoardTest
{
    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 4)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    [InlineData(5, 4)]
    [InlineData(6, 4)]
    [InlineData(7, 4)]
    [InlineData(8, 7)]
    [InlineData(9, 5)]
    [InlineData(10, 6)]
    public void Every_level_can_be_won(int level, int turns) => Assert.Equal(turns, TurnsToWin<CatchThiefEnter>(level));

    [Theory]
    [Levels(11, 64, Every = 8)]
    public void Every_level_that_was_found_can_be_won(int level) => Assert.InRange(TurnsToWin<CatchThiefEnter>(level)!.Value, 4, 15);

    [Theory]
    [InlineData(5, true)]
    [InlineData(7, false)]
    public void The_thief_escapes_the_careless(int level, bool isTold)
    {
        using var game = Play<CatchThiefEnter>(level);
        PlayOn(game, new Search(), well: false);
        Assert.Equal([[false, 51]], game.Results);
        Assert.Equal(isTold, GamePanel.Instance.failTip.Active);
        game.Save("lost");

        game.Game.Reset();
        game.Load();
        PlayOn(game, new Search(), well: true);
        game.Run(2);
        Assert.Equal([[false, 51], [true, 51]], game.Results);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_is_new_is_explained_before_and_after_the_first_turn()
    {
        using var game = Play<CatchThiefEnter>(level: 4);
        game.Run(0.6f);
        Assert.True(TipPanel.Instance.Object.Active);
        var search = new Search();
        PlayOn(game, search, well: true, turns: 1);
        Assert.True(TipPanel.Instance.Object.Active);
        game.Save("tip");
        game.Tap(new Vector2(360, 100));
        game.RunFrames();
        Assert.False(TipPanel.Instance.Object.Active);
        PlayOn(game, search, well: true, turns: 1);
        Assert.False(TipPanel.Instance.Object.Active);
    }

    [Fact]
    public void A_piece_goes_by_two_taps_to_the_place_behind_it()
    {
        using var game = Play<CatchThiefEnter>(level: 16);
        game.Run(0.5f);
        var police = PoliceManager.Instance.polices.First(static police => police.NowPoint.connectPointList.Exists(place => IsBehind(place, police)));
        var behind = police.NowPoint.connectPointList.First(place => IsBehind(place, police));
        game.Tap(PointOf(police));
        game.Run(0.3f);
        game.Tap(PointOf(behind));
        game.Run(0.1f);
        Assert.Equal(behind, police.NowPoint);

        static bool IsBehind(MovePoint place, PlayerController police) => place.isEnpty && place.Place.X == police.NowPoint.Place.X && place.Place.Y > police.NowPoint.Place.Y;
    }

    [Fact]
    public void A_quiet_board_allocates_nothing()
    {
        using var game = Play<CatchThiefEnter>(level: 8);
        game.Run(1);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    [Fact]
    public void The_car_honks_once_at_a_time()
    {
        using var game = Play<CatchThiefEnter>();
        var car = Scene.Find("CatchThief(Clone)/Canvas/Board/Cat")!.Transform;
        game.Tap("CatchThief(Clone)/Canvas/Board/Cat");
        game.Run(0.2f);
        Assert.InRange(car.LocalScale.X, 0.79f, 0.85f);
        game.Tap("CatchThief(Clone)/Canvas/Board/Cat");
        game.Run(0.25f);
        Assert.Equal(1, car.LocalScale.X, 0.001f);
    }
}
