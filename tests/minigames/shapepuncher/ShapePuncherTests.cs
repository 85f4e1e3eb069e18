using System.Numerics;
using Engine;
using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

public sealed class ShapePuncherTests : GameTest
{
    [Theory]
    [Levels(1, ShapePuncherEnter.maxLevel, Every = 5)]
    public void A_level_is_won_by_finger(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start(takesGift: level == 9);
        game.Save("begin");
        puncher.Play(60, whirls: level > 2);
        game.Save("won");
        Assert.Equal([[true, true, 0]], game.Results);
        Assert.Equal(1, Time.Scale);
        Assert.Empty(game.Errors);
    }

    /// <summary>Shields only yield to the great blows.</summary>
    [Theory]
    [InlineData(6)]
    public void Dashes_alone_dont_win_later_levels(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start();
        puncher.Play(30, whirls: false);
        Assert.NotEqual(true, game.Won);
    }

    /// <summary>He is dizzy after each, and the buttons are elsewhere.</summary>
    [Theory]
    [InlineData(15)]
    [InlineData(25)]
    [InlineData(30)]
    public void Circles_alone_dont_win_later_levels(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start();
        puncher.Whirl(60);
        Assert.NotEqual(true, game.Won);
    }

    [Theory]
    [InlineData(4)] // driven off the raft
    [InlineData(5)] // shot
    [InlineData(7)]
    [InlineData(9)]
    [InlineData(10)] // the boss
    [InlineData(29)]
    public void Who_only_stands_there_loses(int level)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start();
        puncher.StandStill(60);
        game.Save("lost");
        Assert.Equal([[false, false, 51]], game.Results);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(false, DrawType.Circle)]
    [InlineData(true, null)]
    public void A_stroke_goes_on_past_a_second_finger_and_means_nothing_when_the_game_is_paused(bool isPaused, DrawType? drawn)
    {
        using var game = Play<ShapePuncherEnter>(level: 3);
        new Puncher(game).Start();
        var read = new List<DrawType?>();
        PlayerMgr.Instance.Drawn += shape => read.Add(shape);
        var circle = Enumerable.Range(0, 25).Select(static i => new Vector2(360, 350) + (90 * new Vector2(MathF.Sin(i * MathF.Tau / 24), MathF.Cos(i * MathF.Tau / 24)))).ToList();
        game.Press(circle[0]);
        foreach (var place in circle)
        {
            game.MoveTo(place);
            if (place == circle[12])
                game.TapBeside(new Vector2(500, 500));
        }

        if (isPaused)
            game.Game.Pause();
        game.Release();
        game.Game.Resume();
        game.Run(seconds: 1.5f);
        Assert.Equal(drawn, read.SingleOrDefault());
        Assert.Empty(Scene.FindAll<LineProxy>());
        Assert.Empty(game.Errors);
    }
}
