using DuZhuTa;
using Engine;
using MiniGames.Tests.ThiefBoard;
using ThiefBoard;

namespace MiniGames.Tests.DuZhuTa;

public sealed class DuZhuTaTests : BoardTest
{
    [Theory]
    [InlineData(1, 2)]
    [InlineData(2, 4)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    [InlineData(5, 6)]
    [InlineData(6, 5)]
    [InlineData(7, 4)]
    [InlineData(8, 6)]
    [InlineData(9, 6)]
    [InlineData(10, 6)]
    public void Every_level_can_be_won(int level, int turns) => Assert.Equal(turns, TurnsToWin<DuZhuTaEnter>(level));

    [Theory]
    [InlineData(4, 2.5f)] // with words first
    [InlineData(6, 1)]
    public void A_loss_is_told_while_the_thief_runs_away(int level, float seconds)
    {
        using var game = Play<DuZhuTaEnter>(level);
        var search = new Search();
        while (!ChessManager.Instance.isGameOver)
            PlayOn(game, search, well: false, turns: 1, ends: false);
        game.Run(seconds - 0.8f);
        game.Game.Fail(); // too late
        game.Game.Reset();
        Assert.Null(game.Won);
        game.Run(0.5f);
        Assert.Equal([[false, 51]], game.Results);
        game.Run(1.5f);
        game.Save("lost");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_host_may_close_the_game_as_soon_as_it_is_won()
    {
        using var game = Play<DuZhuTaEnter>();
        var calls = global::ThiefBoard.GameManager.Instance.levelEnter.events;
        calls["Success"] += game.Game.Close;
        PlayOn(game, new Search(), well: true, turns: 2, ends: false);
        Assert.True(game.Won);
        Assert.Equal(1, game.Closes);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_guard_stands_on_his_place_though_that_has_just_refused_a_tap()
    {
        using var game = Play<DuZhuTaEnter>();
        var guard = PoliceManager.Instance.polices[0];
        var goal = guard.NowPoint.connectPointList.Find(static point => point.isEnpty)!;
        var place = ((UiRect)goal.Transform).AnchorOffset;
        game.Tap(goal.Object.Path); // nobody is picked
        game.Tap(guard.Object.Path);
        game.Tap(goal.Object.Path);
        game.Run(1);
        Assert.Equal((goal, place), (guard.NowPoint, guard.UiRect.AnchorOffset));
    }

    [Fact]
    public void The_buttons_restart_and_close()
    {
        using var game = Play<DuZhuTaEnter>();
        var finger = Scene.Find("DuZhuTa(Clone)/Panel/Hand")!;
        var place = PoliceManager.Instance.polices[0].NowPoint.Place;
        PlayOn(game, new Search(), well: true, turns: 1);
        Assert.False(finger.Active);

        Vesk.MiniGameBase.GameHeader.PressAgain();
        game.Load();
        Assert.Equal(place, PoliceManager.Instance.polices[0].NowPoint.Place);
        Scene.FindAll<global::DuZhuTa.GamePanel>()[0].btnBack.Clicked.Raise();
        game.RunFrames();
        Assert.Equal(1, game.Closes);
        Assert.Empty(game.Errors);
    }
}
