using System.Numerics;
using Engine;
using ThrowPort;
using Vesk;

namespace MiniGames.Tests.ThrowPort;

public sealed class ThrowPortTests : GameTest
{
    private const int MostTries = 6;

    [Fact]
    public void The_first_level_shows_each_touch_and_waits_for_it()
    {
        using var game = Play<ThrowPortEnter>();
        game.Run(0.5f);
        Assert.InRange(Scene.Get<GuidePanel>().contenttext.Transform.LocalScale.X, 1.01f, 1.1f); // it draws the eye
        game.Draw(new(400, 400), new(500, 300)); // not there
        game.Run(1);
        game.Save("refused");
        Assert.Equal(0.8f, GameManager.Instance.weaponCtrl.Transform.Position.Y, 0.1f);

        game.Draw(new(400, 400), new(300, 530));
        game.Run(2);
        Assert.Equal(0, Time.Scale);
        game.Save("frozen");
        var words = Scene.Get<GuidePanel>().contenttext.Transform;
        var size = words.LocalScale;
        game.RunFrames(5);
        Assert.NotEqual(size, words.LocalScale);

        var arrow = Scene.Get<GuidePanel>().qzArrow;
        game.Draw(new(400, 400), new(200, 375)); // away from the foe
        var place = arrow.LocalPosition;
        game.RunFrames(5);
        Assert.NotEqual(place, arrow.LocalPosition); // it says "no", though time stands still
        game.Run(0.5f);
        Assert.Equal(0, Time.Scale);

        game.Press(new(400, 400));
        game.Run(0.3f);
        game.MoveTo(new(600, 375));
        game.RunFrames();
        game.Save("aims");
        game.Release();
        game.RunToEnd(4);
        Assert.True(game.Won);
        Assert.Equal(1, Time.Scale);
        game.Run(1);
        game.Save("won");
        Assert.Equal(7.7f, GameManager.Instance.playerController.Transform.Position.Y, 0.2f); // he cheers on the foe's island
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_second_level_stands_still_once_and_for_any_throw()
    {
        using var game = Play<ThrowPortEnter>(2);
        game.Run(0.5f);
        game.Draw(new(400, 400), new(300, 530));
        Appear(game, new(-2, 20, -0.2f));
        Assert.Equal(0, Time.Scale);
        game.Save("highest");
        game.MoveTo(new(400, 680));
        game.RunFrames(2);
        game.Release();
        game.Run(0.3f);
        Assert.Equal(1, Time.Scale);

        Appear(game, new(-2, 20, -0.2f));
        Assert.NotEqual(0, Time.Scale);
    }

    [Fact]
    public void Who_touches_the_screen_while_the_level_is_built_is_helped_all_the_same()
    {
        using var game = new PlayedLevel("throwport", 1);
        while (game.Game.State() == GAME_STATE.LOADING)
            game.RunFrames();
        Input.Post(new InputEvent(InputKind.Down, new(400, 400)));
        Game.RunFrame(0.5f);
        game.Release();
        game.Run(1);
        Assert.True(Scene.Get<GuidePanel>().contenttext.Object.ActiveInScene);
    }

    [Fact]
    public void The_help_follows_the_players_language()
    {
        using var game = Play<ThrowPortEnter>();
        game.Run(0.5f);
        var words = Scene.Get<GuidePanel>().contenttext;
        Assert.Equal("Swipe to throw", words.Content);
        War.Common.GameSchemeProxy.OnGetUseLang = () => "zh";
        Vesk.MiniGameBase.Translations.Refresh();
        Assert.Equal("滑动屏幕丢出武器", words.Content);
    }

    /// <summary>The client stops time in the middle of a frame, at any moment of a slow motion.</summary>
    [Fact]
    public void A_pause_holds_and_the_slow_motion_ends_after_it()
    {
        using var game = Play<ThrowPortEnter>(5);
        for (var frames = 0; frames < 24; frames++)
        {
            GameManager.Instance.TimeScaleChangeSlowAndCountDown();
            game.RunFrames(frames);
            var scale = Time.Scale;
            MainThread.Post(static () => Time.Scale = 0);
            game.RunFrames(3);
            Assert.Equal(0, Time.Scale);

            Time.Scale = scale;
            game.Run(1);
            Assert.Equal(1, Time.Scale);
        }
    }

    [Fact]
    public void Who_is_interrupted_while_he_aims_keeps_the_weapon_and_neither_arrow_nor_slow_motion()
    {
        using var game = Play<ThrowPortEnter>(5);
        game.Run(0.5f);
        game.Draw(new(400, 400), new(430, 680));
        game.Run(1);
        game.Press(new(400, 400));
        game.MoveTo(new(500, 600));
        game.Run(0.3f);
        var arrow = Scene.Get<TouchRotateUI>();
        Assert.Equal((true, 0.5f), (arrow.Object.Active, Time.Scale));

        MainThread.Post(() => // as the client does, in the middle of a frame
        {
            game.Game.Pause();
            Time.Scale = 0;
        });
        game.RunFrames(3);
        MainThread.Post(() =>
        {
            Time.Scale = 0.5f;
            game.Game.Resume();
        });
        game.Run(0.5f);
        Assert.Equal((false, 1), (arrow.Object.Active, Time.Scale));
        Assert.True(GameManager.Instance.playerController.isHoldWeapon);

        game.Release();
        game.Draw(new(400, 400), new(430, 680));
        Assert.False(GameManager.Instance.playerController.isHoldWeapon);
    }

    [Fact]
    public void The_hand_shows_a_throw_that_flies_free_and_comes_back_to_who_is_stuck()
    {
        using var game = Play<ThrowPortEnter>(2);
        var hand = Scene.Get<GuidePanel>().finger;
        game.Run(1);
        Assert.Equal(2, hand.Way.Count);
        Assert.Equal(hand.Way[0].Position.X, hand.Way[1].Position.X, 0.1f);

        game.Draw(new(400, 400), new(600, 480)); // against the island
        game.Run(1);
        Assert.Empty(hand.Way);
        game.Run(4);
        Assert.Equal(2, hand.Way.Count);

        game.Draw(new(400, 400), new(430, 680));
        game.Run(4);
        Assert.Equal(2, hand.Way.Count);
        game.Run(2); // the weapon has flown on
        Assert.InRange(Vector2.Distance(PlayedLevel.PointOf(GameManager.Instance.weaponCtrl.Transform.Position), game.PointOf(hand.Way[0].Object.Path)), 0, 20);
    }

    [Fact]
    public void The_hand_touches_what_has_climbed_and_what_falls_back_lies_beside_the_man()
    {
        using var game = Play<ThrowPortEnter>(2);
        var (hand, weapon) = (Scene.Get<GuidePanel>().finger, GameManager.Instance.weaponCtrl);
        game.Run(0.5f);
        game.Draw(new(400, 400), new(400, 680));
        game.Run(1);
        Assert.Empty(hand.Way);
        game.Run(3);
        Assert.Same(weapon.Transform, hand.Way.Single());

        game.Run(6);
        Assert.Equal(2, hand.Way.Count);
        Assert.True(weapon.isGround);
        Assert.InRange(MathF.Abs(weapon.Transform.Position.X - GameManager.Instance.playerController.Transform.Position.X), 0.5f, 1.5f);
    }

    [Fact]
    public void The_boss_strikes_who_appears_at_his_side()
    {
        using var game = Play<ThrowPortEnter>(10);
        game.Run(0.5f);
        game.Draw(new(400, 400), new(300, 530));
        Appear(game, Scene.Get<EnemyBossBase>().Transform.Position + new Vector3(-0.9f, 1.2f, -0.2f));
        game.Run(1);
        Assert.Null(Scene.Find<EnemySpecialWeapon>()); // he hasn't thrown yet
        Assert.True(GameManager.Instance.isEnd);
        game.RunToEnd(5);
        Assert.False(game.Won);
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(12, false)]
    public void Things_are_thrown_at_who_is_still_there(float height, bool isThrown)
    {
        using var game = Play<ThrowPortEnter>(11);
        game.Run(0.5f);
        game.Draw(new(400, 400), new(300, 530));
        game.Press(new(400, 400));
        var foe = Scene.FindAll<EnemyBase>().First(static foe => foe.enemyType == EnemyType.knife);
        Stay(3, 0.3f); // the foe lifts his arm
        Stay(height, 1);
        Assert.Equal(isThrown, Scene.FindAll<EnemyWeaponBase>().Exists(static weapon => weapon.isThorw));

        void Stay(float height, float seconds)
        {
            for (var left = seconds; left > 0; left -= Time.Step)
            {
                GameManager.Instance.weaponCtrl.Transform.Position = foe.Transform.Position + new Vector3(0, height, -0.2f);
                game.RunFrames();
            }
        }
    }

    [Theory]
    [Levels(2, 48, Every = 8)]
    public void A_level_is_won_by_finger_in_a_few_tries(int level)
    {
        for (var left = MostTries; ; left--)
        {
            using var game = Play<ThrowPortEnter>(level);
            game.Run(0.5f + (0.13f * (MostTries - left)));
            game.Save("start");
            new Thief(game).Play(60);
            Assert.Empty(game.Errors);
            if (game.Won != true && left > 1)
                continue;

            Assert.True(game.Won);
            game.Run(1);
            game.Save("won");
            return;
        }
    }

    [Theory]
    [Levels(3, 48, Every = 9)]
    public void A_level_is_lost_by_staying_near_a_foe(int level)
    {
        using var game = Play<ThrowPortEnter>(level);
        game.Run(0.5f);
        new Thief(game).Loiter(30);
        game.Save("lost");
        Assert.False(game.Won);
        Assert.Equal(0, GameManager.Instance.playerController.rootRig.Transform.Position.Z, 0.5f); // where he is seen
        Assert.Equal(1, Time.Scale);
        Assert.Empty(game.Errors);
    }

    private static void Appear(PlayedLevel game, Vector3 place)
    {
        var weapon = GameManager.Instance.weaponCtrl;
        (weapon.Transform.Position, weapon.rig.Velocity) = (place, default);
        game.Press(new(400, 400));
        game.Run(0.3f);
    }
}
