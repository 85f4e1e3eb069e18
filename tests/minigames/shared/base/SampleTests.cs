using System.Numerics;
using BallKicker;
using CoinPicker;
using Engine;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.Base;

public sealed class SampleTests : GameTest
{
    [Fact]
    public void The_ball_wins_in_the_goal()
    {
        using var game = Play<BallKickerEnter>();
        game.Save("start");
        game.Tap("Ball");
        game.Run(seconds: 1);
        game.Save("goal");
        game.RunToEnd(seconds: 3);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void All_coins_win()
    {
        using var game = Play<CoinPickerEnter>(level: 2);
        game.Save("start");

        game.Tap("Coin(Clone)");
        Assert.Null(game.Won);
        game.Tap("Coin(Clone)");
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_bomb_loses_until_the_level_starts_over()
    {
        using var game = Play<CoinPickerEnter>();

        game.Tap("Bomb");
        Assert.False(game.Won);

        game.Game.Reset();
        game.Load();
        Assert.Equal(1, MiniGameEntry.Losses);
        game.Tap("Coin(Clone)");
        Assert.True(game.Won);
        Assert.Equal((2, 0), (game.Results.Count, MiniGameEntry.Losses));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_refuses_together_is_heard_as_one()
    {
        using var game = Play<CoinPickerEnter>();
        Refusal.Show(Scene.Find("Bomb")!);
        Refusal.Show(Scene.Find("Coin(Clone)")!);
        game.RunFrames(5);
        Assert.Single(Scene.FindAll<SoundSource>(), static source => source.Object.Name == "No");
    }

    [Fact]
    public void Who_says_no_shakes_though_time_stands_still()
    {
        using var game = Play<CoinPickerEnter>();
        var bomb = Scene.Find("Bomb")!.Transform;
        var place = bomb.LocalPosition;
        Time.Scale = 0;
        Refusal.Show(bomb.Object);
        game.RunFrames(2);
        Assert.NotEqual(place, bomb.LocalPosition);
        game.Run(0.5f);
        Assert.False(Tweens.IsRunning(bomb.Object));
    }

    [Fact]
    public void Who_says_no_can_move_all_the_same()
    {
        using var game = Play<CoinPickerEnter>();
        var (hops, leaves) = (Scene.Find("Bomb")!.Transform, Scene.Find("Coin(Clone)")!.Transform);
        var (place, goal) = (hops.LocalPosition, leaves.LocalPosition + new Vector3(0, 200, 0));
        Refusal.Show(hops.Object);
        Refusal.Show(leaves.Object);
        game.Run(0.1f);
        hops.PunchPosition(new Vector3(0, 100, 0), 0.4f, swings: 1);
        leaves.MoveLocalTo(goal, 0.15f);
        game.Run(0.6f);
        Assert.Equal(0, Vector3.Distance(place, hops.LocalPosition), 0.01f);
        Assert.Equal(0, Vector3.Distance(goal, leaves.LocalPosition), 14f);
    }

    [Fact]
    public void The_pointing_hand_comes_softly_and_leaves_when_the_level_is_over()
    {
        using var game = Play<CoinPickerEnter>();
        var bomb = Scene.Find("Bomb")!;
        var hand = Scene.Create(Assets.Get<SceneObject>("common/ui/hand.template"), bomb.Parent).Get<PointingHand>();
        hand.Show(bomb.Transform);
        Assert.Equal(0, hand.Get<Image>().Color.A);

        game.Run(0.5f);
        Assert.Equal(1, hand.Get<Image>().Color.A);

        game.Game.Fail();
        game.Run(0.5f);
        Assert.Equal(0, hand.Get<Image>().Color.A);
    }
}
