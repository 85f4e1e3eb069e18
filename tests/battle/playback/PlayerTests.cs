using Engine;
using War.Base;
using War.Battle;

namespace Battle.Tests;

public sealed class PlayerTests : BattleTest
{
    [Fact]
    public void A_report_is_loaded_and_played()
    {
        AddSkill("strike", "OnHit 0 at 0.5", "OnLuaCallback shake at 0.6", "OnHit 1 at 1");
        AddSkill("back_hit");
        AddSkill("card_die_", "OnDie x at 1");
        AddFighter(1, 0);
        AddFighter(7, 6);
        Player.RoundStart(1, 1);
        Player.BeginSkill(1, [7], "strike.timeline", 2);
        Player.AppendHud(7, -40, 0, 0, 0, 1, 0);
        Player.AppendAction(7, "back_hit.timeline", 0);
        Player.AppendHud(7, -60, 0, 0, 1, 1, 0);
        Player.AppendAction(7, "card_die_.timeline", 1).SetSkillProperty("die", 1);
        Player.RoundEnd(3);

        List<float> progress = [];
        Player.RegisterLoadingProgressChangedHandler(progress.Add);
        Load();
        Assert.Equal((0, 1), (progress[0], progress[^1]));
        Assert.Equal(100, HudOf(7).hp);

        Player.Play();
        Play.Run(0.7f);
        Assert.Equal(60, HudOf(7).hp);
        Assert.Equal("back_hit", Player.GetRole(7, true)!.GetPlayingAssetName());
        Play.Run(5);
        Assert.Equal(["BattleBegin", "round 1", "shake#1#7", "7 dies", "BattleEnd"], Diary);
        Assert.Equal((0d, true, false), (HudOf(7).hp, Player.GetRole(7, true)!.IsDead(), Player.GetRole(7, true)!.roleGO!.ActiveInScene));

        Player.Replay();
        Play.RunFrames();
        Assert.Equal((100d, false, true), (HudOf(7).hp, Player.GetRole(7, true)!.IsDead(), Player.GetRole(7, true)!.roleGO!.ActiveInScene));
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData(2, false, 0.5)]
    [InlineData(1, false, 2)] // he has to finish first
    [InlineData(1, true, 0.5)]
    public void The_next_skill_may_begin_early(uint next, bool interrupts, float begins)
    {
        AddSkill("first", "OnNext x at 0.5");
        AddSkill("second", "OnLuaCallback now at 0");
        AddFighter(1, 0);
        AddFighter(2, 1);
        Player.EnableInterruptSkillBySelf = interrupts;
        Player.BeginSkill(1, "first.timeline", 1);
        Player.BeginSkill(next, "second.timeline", 2);
        Load();

        Player.Play();
        Play.Run(begins - 0.05f);
        Assert.DoesNotContain($"now#{next}", Diary);
        Play.Run(0.15f);
        Assert.Contains($"now#{next}", Diary);
        Assert.DoesNotContain("BattleEnd", Diary);
        Play.Run(2);
        Assert.Equal("BattleEnd", Diary[^1]);
    }

    [Fact]
    public void What_is_missing_costs_its_effect_and_not_the_battle()
    {
        AddFighter(1, 0);
        Player.RegisterActor(2, 1, "nobody.template");
        Player.SetupPrelude("none.timeline");
        Player.SetupCutscene("none.template");
        Player.BeginSkill(1, "none.timeline", 1);
        Player.AppendHud(2, -5, 0, 0, 0, 1, 0);
        Player.AppendBuffFx(1, "none.template", 0);
        Player.BeginSkill(2, null, "none.timeline", 2);
        Player.AppendReviveEpisode(2, null, 0);
        Player.RegisterLoadingCompleteHandler(Player.Play);
        Player.Load();
        Play.Run(10);
        Assert.Equal(["BattleBegin", "BattleEnd"], Diary);
    }

    [Fact]
    public void A_report_that_contradicts_itself_is_told_once_and_played_all_the_same()
    {
        AddFighter(1, 0);
        AddFighter(2, 0);
        Player.RoundStart(1, 1);
        Player.BeginSkill(5, [6], null, 2);
        Player.RoundStart(3, 3);
        Player.RegisterLoadingCompleteHandler(Player.Play);
        Player.Load();
        Play.Run(3);
        Assert.Equal(["BattleError", "BattleBegin", "round 1", "round 3", "BattleEnd"], Diary);
        Assert.Equal("The battle's report is wrong: place 0 is taken by 2 fighters, there is no actor 6, there is no actor 5, round 3 follows round 1", Play.Errors[0]);
    }

    [Fact]
    public void A_battle_that_has_no_stage_at_all_is_over_at_once()
    {
        Player.BattleBegin("gone.template");
        Player.RegisterLoadingCompleteHandler(Player.Play);
        Load();
        Assert.Equal(["BattleError"], Diary);
    }

    [Fact]
    public void A_stage_that_comes_too_late_isnt_taken_for_the_next()
    {
        AddBundle("old.template", """{ "name": "Old" }""");
        var loader = Player.layoutLoader;
        loader.path = "old.template";
        loader.Load();
        loader.Unload();
        loader.path = "stage.template";
        loader.Load();
        Play.RunFrames(5);
        Assert.StartsWith("Stage", loader.battle!.Name, StringComparison.Ordinal);
    }

    [Fact]
    public void Stopping_and_skipping_end_what_plays()
    {
        AddSkill("long", "OnHit 0 at 1.5");
        AddFighter(1, 0);
        AddFighter(7, 6);
        Player.BeginSkill(1, [7], "long.timeline", 1);
        Player.AppendHud(7, -40, 0, 0, 0, 1, 0);
        Player.SetupPostlude(null);
        Player.AppendModifyHp(7, 60, 0);
        Load();

        Player.Stop();
        Assert.Empty(Diary);
        Player.Play();
        Play.Run(0.5f);
        Player.Stop();
        Assert.Equal((false, 60d), (Player.GetRole(1, true)!.IsPlayingSkill(), HudOf(7).hp)); // the hit has landed at once

        Player.Replay();
        Play.Run(0.5f);
        Player.SkipToPostlude();
        Play.Run(0.1f);
        Assert.Equal(["BattleBegin", "BattleSkip", "BattleBegin", "BattleEnd"], Diary);

        Player.ClearBattle();
        Assert.Equal((0, 0, true), (Player.roles.Count, Player.episodes.Count, Player.hub == null));
        Player.Object.DestroyNow();
        Assert.Null(BattlePlayer.Instance);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void The_next_foes_come_onto_the_same_stage_which_is_bright_again()
    {
        Config.EnableDimEffect = true;
        Player.dimPlaneRenderer!.Add<SpriteRenderer>();
        AddSkill("big", "OnLuaCallback now at 0");
        AddFighter(1, 0);
        AddFighter(7, 6);
        Player.BeginSkill(1, "big.timeline", 1);
        Player.AppendDimEffect(1, [1], EpisodeDim.Operation.Light, 0);
        Load();
        Player.Play();
        Play.Run(1);
        Assert.True(Player.dimPlaneRenderer.Object.Active);

        var (stage, place) = (Player.hub, Player.GetRole(1, true)!.node!.Transform);
        place.LocalScale = default; // he was just getting his card
        Player.ClearBattleRightPals();
        Assert.Equal((stage, 1u, System.Numerics.Vector3.One), (Player.hub, Player.roles.Keys.Single(), place.LocalScale));
        Play.Run(1);
        Assert.False(Player.dimPlaneRenderer.Object.Active);

        AddFighter(8, 7);
        Player.BeginSkill(8, "big.timeline", 1);
        Load();
        Player.Play();
        Play.Run(3);
        Assert.Equal(["BattleBegin", "now#1", "BattleBegin", "now#8", "BattleEnd"], Diary);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void The_stage_darkens_by_the_same_step_in_each_frame()
    {
        Config.EnableDimEffect = true;
        var plane = Player.dimPlaneRenderer!;
        var picture = plane.Add<SpriteRenderer>();
        plane.Add<DimPlaneConfig>().deltaTime = 0.05f;
        plane.SetBattlePlayer(Player);
        plane.SetDimPlaneActive(bEnabled: true, bImmediately: false, null);
        Play.RunFrames(2);
        Assert.Equal(0.375f, picture.Color.A, 0.001f);
        Play.RunFrames(2);
        Assert.Equal((0.75f, false), (picture.Color.A, plane.IsFading()));
    }

    [Fact]
    public void The_stage_gets_dark_however_often_the_light_changes_before()
    {
        Config.EnableDimEffect = true;
        var plane = Player.dimPlaneRenderer!;
        var picture = plane.Add<SpriteRenderer>();
        plane.Add<DimPlaneConfig>().maxAlpha = 0.35f;
        plane.SetBattlePlayer(Player);
        foreach (var (isDark, frames) in new[] { (true, 2), (false, 4), (true, 12) })
        {
            plane.SetDimPlaneActive(isDark, bImmediately: false, null);
            Play.RunFrames(frames);
        }

        Assert.Equal((0.35f, false), (picture.Color.A, plane.IsFading()));
    }

    [Fact]
    public void Who_was_never_lit_keeps_his_bars_as_they_are()
    {
        AddFighter(1, 0);
        Load();
        var canvas = HudOf(1).Add<Canvas>();
        new EpisodeDim { player = Player, targetIdList = [1] }.SetTargetsDim(bImmediately: true);
        Assert.False(canvas.OverrideSorting);
    }

    [Fact]
    public void A_step_that_scripts_made_themselves_is_one_of_the_players()
    {
        AddFighter(1, 0);
        var round = new EpisodeRoundStart();
        round.AppendSubEpisode(new EpisodeHp { caster = 1, hp = 30 }, 0);
        Player.prelude.Add(round);
        Player.AppendEpisode(new EpisodeRoundStart());
        Load();
        Player.Play();
        Play.RunFrames();
        Assert.Equal(30, HudOf(1).hp);
        Player.ClearBattle();
        Assert.Empty(Player.roles);
    }

    [Fact]
    public void Scripts_may_overwrite_all_that_a_player_keeps() =>
        Assert.All(typeof(BattlePlayer).GetProperties().Where(static kept => kept.DeclaringType == typeof(BattlePlayer) && !kept.GetMethod!.IsStatic), static kept => Assert.NotNull(kept.GetSetMethod()));

    [Theory]
    [InlineData("BattleBegin")]
    [InlineData("round 1")]
    public void Scripts_may_skip_the_rest_whenever_they_hear_of_something(string heard)
    {
        AddSkill("strike", "OnLuaCallback shake at 0.1");
        AddFighter(1, 0);
        Player.RoundStart(1, 1);
        Player.BeginSkill(1, "strike.timeline", 2);
        Load();
        Player.RegisterBattleEventHandler(Hear);
        Player.RegisterRoundEventHandler(round => Hear($"round {round}"));
        Player.Play();
        Play.Run(3);
        Assert.Equal(new[] { "BattleBegin", heard, "BattleEnd" }.Distinct(), Diary);

        void Hear(string told)
        {
            if (told == heard)
                Player.SkipToPostlude();
        }
    }

    [Fact]
    public void Scripts_may_clear_a_battle_when_they_hear_of_a_hit()
    {
        AddSkill("strike", "OnHit 0 at 0.5");
        AddFighter(1, 0);
        Player.BeginSkill(1, "strike.timeline", 1);
        Player.AppendCountDamage(1, 1, -5, 0);
        Player.AppendCountDamage(1, 1, -5, 0);
        Player.RegisterOnHpChangedHandler((change, _, _) =>
        {
            Diary.Add($"{change}");
            Player.ClearBattle();
        });
        Load();
        Player.Play();
        Play.Run(1);
        Assert.Equal(["BattleBegin", "-5"], Diary);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Times_are_told_for_the_steps_that_take_some()
    {
        AddSkill("short", "OnNext x at 0.5");
        AddSkill("long");
        AddFighter(1, 0);
        Player.BattleBegin("stage.template");
        Player.BeginSkill(1, "short.timeline", 1);
        Player.RoundEnd(2);
        Player.BeginSkill(1, "long.timeline", 3);
        Player.SetNeedSaveTimeDataDic(true);
        Load();

        Assert.Equal(2.5, Player.GetBattlePredictTime(0));
        Assert.Equal([0, 0, 0.5, 0.5], new[] { 1, 2, 3, 9 }.Select(index => Player.GetTimeByTargetReportIndex(0, index)));
        Assert.Equal([1, 3, 0], new[] { 0.2, 0.5, 2.5 }.Select(time => Player.GetReportIndexByTime(0, time)));
    }

    [Fact]
    public void What_is_copied_for_a_battle_goes_if_that_is_cleared_meanwhile()
    {
        var icon = Scene.Create("Icon");
        Player.RegisterRoleLoadedHandler(_ => Player.hub!.hudManager!.Style.buffTemplate = icon);
        for (var place = 0; place < 6; place++)
            AddFighter((uint)place + 1, place);
        Player.RoundStart(1, 0);
        Player.Load();
        for (var frame = 0; frame < 100 && Scene.Find("Icon(Clone)") == null; frame++)
            Play.RunFrames();
        Assert.NotNull(Scene.Find("Icon(Clone)"));

        Player.ClearBattle();
        Play.RunFrames();
        Assert.Null(Scene.Find("Icon(Clone)"));
    }

    [Fact]
    public void A_stage_is_in_order_again_whatever_the_last_battle_has_left()
    {
        Config.EnableDimEffect = true;
        Player.dimPlaneRenderer!.Add<SpriteRenderer>();
        AddSkill("big", "OnHit 0 at 1");
        AddFighter(1, 0);
        Player.BeginSkill(1, "big.timeline", 1);
        Player.AppendDimEffect(1, [1], EpisodeDim.Operation.Light, 0);
        Load();
        Player.Play();
        Play.Run(0.5f);
        Assert.Equal("HudLayer1", HudOf(1).Get<Canvas>().SortingLayer);

        var (place, bars) = (Player.GetRole(1, true)!.node!.Transform, Player.hub!.hudManager!.GetOrAdd<CanvasGroup>());
        (place.LocalScale, place.LocalAngles, bars.Alpha) = (default, new(0, 0, 24), 0); // or the cards were just being dealt
        Player.ClearBattle();

        Player.BattleBegin("stage.template");
        AddFighter(1, 0);
        Load();
        Assert.Equal(place, Player.GetRole(1, true)!.node!.Transform);
        Assert.Equal((System.Numerics.Vector3.One, 1, "Hud"), (place.LocalScale, bars.Alpha, HudOf(1).Get<Canvas>().SortingLayer));
        var card = Player.GetRole(1, true)!.roleGO!.Transform;
        Assert.Equal((true, default), (float.IsFinite(card.LocalScale.X), card.LocalAngles));
    }

    [Fact]
    public void A_battle_that_was_never_loaded_takes_no_places_from_the_next()
    {
        AddFighter(1, 4);
        Player.ClearBattle();
        Assert.DoesNotContain(true, Player.layoutLoader.layout);
    }

    [Fact]
    public void Whatever_scripts_do_with_a_battle_and_when_the_next_time_it_ends_as_told()
    {
        AddSkill("strike", "OnHit 0 at 0.5", "OnLuaCallback shake at 0.6", "OnHit 1 at 1", "OnNext x at 1.2");
        AddSkill("card_die_", "OnDie x at 0.3");
        AddSkill("help", "OnHit 0 at 0.2", "OnRevive 0 at 0.3");
        AddFighter(1, 0);
        AddFighter(7, 6);
        AddFighter(8, 7);
        Player.SetupPrelude("help.timeline");
        Player.RoundStart(1, 1);
        Player.BeginSkill(1, [7, 8], "strike.timeline", 2);
        Player.AppendHud(7, -100, 0, 0, 0, 1, 0);
        Player.AppendAction(7, "card_die_.timeline", 0).SetSkillProperty("die", 1);
        Player.AppendHud(8, -100, 0, 0, 1, 1, 0);
        Player.AppendAction(8, "card_die_.timeline", 1).SetSkillProperty("die", 1);
        Player.BeginSkill(1, [8], "help.timeline", 3);
        Player.AppendHud(8, 30, 0, 0, 0, 1, 0);
        Player.AppendReviveEpisode(1, [8], 0);
        Player.SetupPostlude("help.timeline");
        Load();

        var (chance, answers) = (new Random(1), 0);
        Action[] acts = [Player.Play, Player.Stop, Player.Replay, Player.SkipToPostlude, static () => Time.Scale = 0, static () => Time.Scale = 30, static () => Time.Scale = 1];
        Player.RegisterBattleEventHandler(_ => Answer());
        Player.RegisterOnLuaCallbackHandler(_ => Answer());
        Player.RegisterOnRoleDeadHandler(_ => Answer());
        for (var time = 0; time < 60; time++)
        {
            for (var step = chance.Next(5); step >= 0; step--)
            {
                answers = chance.Next(2);
                acts[chance.Next(acts.Length)]();
                Play.RunFrames(chance.Next(2) * chance.Next(300));
            }

            (Time.Scale, answers) = (1, 0);
            Player.Replay();
            Play.Run(12);
            Assert.Equal("BattleEnd", Diary[^1]);
            Assert.Equal([(100, false), (0, true), (30, false)], Player.roles.Values.Select(static role => (role.node!.Hud!.hp, role.IsDead())));
        }

        Assert.Empty(Play.Errors);

        void Answer()
        {
            if (answers-- > 0)
                acts[chance.Next(acts.Length)]();
        }
    }

    [Fact]
    public void A_script_that_fails_keeps_no_other_from_hearing_of_the_battle()
    {
        Player.RegisterRoundEventHandler(static _ => throw new InvalidOperationException("script"));
        Player.RegisterRoundEventHandler(round => Diary.Add($"round {round} after it"));
        Player.FireRoundStart(3);
        Assert.Equal(["round 3", "round 3 after it"], Diary);
        Assert.Single(Play.Errors);
    }

    [Fact]
    public void Somebody_can_stand_in_for_an_actor_who_is_there_or_has_no_model()
    {
        Role.roleProto = Template("""{ "namespace": "War.Battle", "name": "Dummy", "CardConfig": {} }""");
        AddFighter(1, 0);
        Player.RegisterActor(2, 1, "nobody.template");
        Load();
        Player.GetRole(1, true)!.LoadDefault();
        Assert.Equal(["Dummy(Clone)", "Dummy(Clone)"], Player.roles.Values.Select(static role => Assert.Single(role.node!.Object.Children).Name));
    }

    [Fact]
    public void Taps_go_to_the_last_who_asked_until_somebody_takes_them()
    {
        Load();
        var (input, heard) = (Player.hub!.input!, new List<string>());
        input.RegisterOnClickHandler(_ => Note("old", true));
        input.RegisterOnClickHandler(_ => Note("new", false));
        Play.Press(new System.Numerics.Vector2(10, 10));
        Play.Release();
        Play.RunFrames(3);
        Assert.Equal(["new", "old"], heard);

        bool Note(string who, bool takes)
        {
            heard.Add(who);
            return takes;
        }
    }
}
