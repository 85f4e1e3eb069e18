using System.Numerics;
using Engine;
using ShapePuncher;

namespace MiniGames.Tests.ShapePuncher;

public sealed class ShapePuncherTests : GameTest
{
    private const int MostTries = 4;

    [Theory]
    [Levels(1, ShapePuncherEnter.maxLevel, Every = 5)]
    public void A_level_is_won_by_who_draws_what_suits_the_foe(int level)
    {
        for (var left = MostTries; ; left--)
        {
            using var game = Play<ShapePuncherEnter>(level);
            game.Run(0.1f * (MostTries - left));
            var puncher = new Puncher(game);
            puncher.Start(takesGift: level == 9);
            game.Save("begin");
            puncher.Think(60);
            game.Save("won");
            Assert.Equal(1, Time.Scale);
            Assert.Empty(game.Errors);
            if (game.Won != true && left > 1)
                continue;

            Assert.Equal([[true, true, 0]], game.Results);
            return;
        }
    }

    /// <summary>Shields stop fists, whirls and waves, only waves reach who stands on a duck, and only traps fell the boss.</summary>
    [Theory]
    [InlineData(16, 0)]
    [InlineData(20, 0)]
    [InlineData(22, 24)]
    [InlineData(25, 24)]
    [InlineData(29, 3)]
    [InlineData(30, 3)]
    [InlineData(23, -3)]
    public void Who_always_draws_the_same_doesnt_win_later_levels(int level, int corners)
    {
        using var game = Play<ShapePuncherEnter>(level);
        var puncher = new Puncher(game);
        puncher.Start();
        puncher.Repeat(corners, seconds: 30);
        Assert.NotEqual(true, game.Won);
    }

    [Theory]
    [InlineData(4)] // driven off the raft
    [InlineData(7)] // shot
    [InlineData(9)]
    [InlineData(10)] // the boss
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

    [Fact]
    public void The_button_that_begins_the_fight_follows_the_players_language()
    {
        using var game = Play<ShapePuncherEnter>(level: 1);
        var words = Scene.Get<MainWindow>().btnStart.Get<Text>(In.Children);
        Assert.Equal("Start", words.Content);
        War.Common.GameSchemeProxy.OnGetUseLang = () => "zh";
        Vesk.MiniGameBase.Translations.Refresh();
        Assert.Equal("开始", words.Content);
    }

    [Fact]
    public void The_level_is_kept_as_it_is_played_and_as_the_player_counts()
    {
        using var game = Play<ShapePuncherEnter>(level: 31);
        Assert.Equal((9, 31), (Preferences.GetInt("LEVEL"), Preferences.GetInt("LogLevel")));
    }

    [Fact]
    public void Who_wins_by_a_whirl_isnt_dizzy_while_he_cheers()
    {
        using var game = Play<ShapePuncherEnter>(level: 3);
        new Puncher(game).Start();
        var boxer = PlayerMgr.Instance.ItemView;
        game.Draw(new Vector2(360, 350), new Vector2(360, 390));
        game.Run(1);
        boxer.UseSkill(DrawType.Circle);
        game.Run(0.8f);
        foreach (var foe in EnemyMgr.Instance.EnemyItemViewList)
            foe.BeAtk(10000);
        game.RunToEnd(10);
        game.Save("whirl");
        Assert.True(game.Won);
        Assert.False(boxer.skillProxy.Stars.Active);
    }

    [Fact]
    public void The_first_blow_at_the_rim_throws_nobody_into_the_lake_but_the_next_one_does()
    {
        using var game = Play<ShapePuncherEnter>(level: 1);
        new Puncher(game).Start();
        var boxer = PlayerMgr.Instance.ItemView;
        while (boxer.Body.Z > -7.4f)
            game.Draw(new Vector2(360, 350), new Vector2(360, 250));
        Strike();
        Assert.True(boxer.IsAlive);

        Strike();
        Assert.False(boxer.IsAlive);

        void Strike()
        {
            boxer.BePushed(new Vector3(0, 0, -6), isHeavy: true);
            game.Run(seconds: 1.5f);
        }
    }

    /// <summary>Others drop what they hold, and the boxer can take it.</summary>
    [Fact]
    public void The_boss_falls_with_his_axe_in_his_hand()
    {
        using var game = Play<ShapePuncherEnter>(level: 10);
        new Puncher(game).Start();
        foreach (var foe in EnemyMgr.Instance.EnemyItemViewList)
            foe.BeAtk(foe.Blood);
        Assert.Equal([EnemyWeaponType.Plunger, EnemyWeaponType.Plunger], EnemyMgr.Instance.LooseWeapons.Select(static weapon => weapon.EnemyWeaponType));
    }

    [Fact]
    public void A_win_is_safe_until_it_is_told_and_then_the_level_can_be_played_again()
    {
        using var game = Play<ShapePuncherEnter>(level: 1);
        new Puncher(game).Start();
        EnemyMgr.Instance.EnemyItemViewList.ForEach(static foe => foe.BeAtk(foe.Blood));
        while (!ShapePuncherEnter.Instance.isGameOver)
            game.RunFrames();
        game.Game.Reset();
        game.RunToEnd(5);
        Assert.True(game.Won);

        game.Game.Reset();
        game.Load();
        Assert.Contains(EnemyMgr.Instance.EnemyItemViewList, static foe => foe.IsAlive);
    }

    [Fact]
    public void Who_gives_up_while_the_last_foe_falls_is_left_no_slow_motion()
    {
        using var game = Play<ShapePuncherEnter>(level: 1);
        new Puncher(game).Start();
        EnemyMgr.Instance.EnemyItemViewList.ForEach(static foe => foe.BeAtk(foe.Blood));
        game.Run(0.5f);
        Assert.Equal(0.1f, Time.Scale);
        game.Game.Fail();
        game.Run(0.5f);
        Assert.Equal((false, 1), (game.Won, Time.Scale));
    }

    [Fact]
    public void Full_hands_drop_what_they_hold_and_take_nothing_until_he_comes_again()
    {
        using var game = Play<ShapePuncherEnter>(level: 1);
        new Puncher(game).Start();
        var boxer = PlayerMgr.Instance.ItemView;
        boxer.SetBonusEffect(BonusType.RandomWeapon);
        var loose = Scene.Create("Loose", EnemyMgr.Instance.Object).Add<LooseWeapon>();
        loose.EnemyWeaponType = EnemyWeaponType.Plunger;
        Lie(0);
        game.Run(0.9f);
        Assert.Equal(EnemyWeaponType.None, boxer.weaponType);

        Lie(5);
        game.RunFrames(3);
        Lie(0);
        game.RunFrames(3);
        Assert.Equal(EnemyWeaponType.Plunger, boxer.weaponType);

        void Lie(float away) => loose.Transform.Position = boxer.Body + new Vector3(away, 0, 0);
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

    [Fact]
    public void The_line_of_who_steers_on_and_on_loses_its_beginning()
    {
        using var game = Play<ShapePuncherEnter>(level: 1);
        new Puncher(game).Start();
        game.Press(new(360, 350));
        for (var step = 0; step < 150; step++)
            game.MoveTo(new(360, step % 2 == 0 ? 330 : 350));
        Assert.Equal(100, Scene.Get<LineProxy>().lineRender.Points.Count);
    }

    [Fact]
    public void Spikes_stay_up_for_who_steps_on_their_button_again_at_once()
    {
        using var game = Play<ShapePuncherEnter>(level: 8);
        var trap = Scene.Get<StabTrap>();
        trap.TrapStart();
        game.Run(0.5f);
        trap.TrapEnd();
        game.Run(0.05f);
        trap.TrapStart();
        game.Run(0.5f);
        Assert.Equal(0, trap.Spikes.LocalPosition.Y, 0.01f);
    }
}
