using Engine;
using Scripting;
using War.Battle;

namespace Battle.Tests;

/// <summary>What scripts do with a battle by themselves, beside telling the player its steps.</summary>
public sealed class ScriptTests : BattleTest
{
    [Theory]
    [InlineData("step = Battle.EpisodeAction(); step.targets = { { 7, 8 } }; return #step.targets[0]", "2")]
    [InlineData("step = Battle.EpisodeAction(); step.viceAction = { Battle.EpisodeHud() }; return #step.viceAction", "1")]
    [InlineData("player.episodes = { Battle.EpisodeHud() }; return #player.episodes", "1")]
    [InlineData("chance = Battle.BattleRandom(7); chance:Dispose(); return chance:Range(3, 3)", "3")]
    [InlineData("player:RoundStart(4, 0); return player.currentAction.round", "4")]
    public void What_belongs_to_a_battle_is_there_to_read_and_to_write(string script, string expected) =>
        Assert.Equal(expected, $"{Run(script)[0]}");

    [Theory]
    [InlineData("player:BeginSkill(1, nil, 'strike.timeline', 1)")]
    [InlineData("player:BeginSkill(1, 'strike.timeline', 1); player:AppendDimEffect(1, nil, Battle.EpisodeDim.Operation.Light, 0)")]
    [InlineData("player:BeginSkill(1, 'strike.timeline', 1); player.CurrentAction.viceAction = nil")]
    public void Nobody_is_meant_where_scripts_name_nobody(string script)
    {
        AddSkill("strike");
        AddFighter(1, 0);
        Run(script);
        Load();
        Player.Play();
        Play.Run(3);
        Player.ClearBattle();
        Assert.Equal(["BattleBegin", "BattleEnd"], Diary);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_step_plays_the_timeline_that_it_is_given()
    {
        AddSkill("shake", "OnLuaCallback now at 0.1");
        AddFighter(1, 0);
        Player.BeginSkill(1, "shake.timeline", 1);
        Load();
        Player.AppendEpisode(new EpisodeAction { caster = 1, skill = ((EpisodeAction)Player.episodes[0]).skill });
        Load();
        Player.Play();
        Play.Run(5);
        Assert.Equal(["BattleBegin", "now#1", "now#1", "BattleEnd"], Diary);
    }

    [Fact]
    public void An_effect_that_comes_while_it_has_to_wait_waits_no_longer()
    {
        Episode.CanExecuteBeforeResLoad = true;
        AddBundle("fire.template", """{ "name": "Fire", "ParticleSystem": { "PlaysOnEnable": false } }""");
        AddFighter(1, 0);
        Load();
        var fire = Player.factory.CreateEpisode<EpisodeBuffFx>(Player);
        (fire.id, fire.res, fire.delayTime) = (1, "fire.template", 0.5f);
        fire.Play(false);
        Play.Run(0.3f);
        fire.Load();
        Play.Run(0.15f);
        Assert.Null(fire.particle);
        Play.Run(0.1f);
        Assert.True(fire.IsPlaying());
    }

    [Fact]
    public void A_skill_plays_though_a_script_fails_to_bind_it()
    {
        BattleEvent.OnRoundActionBind = (BattleEvent.RoundActionBindHandler)(static (_, _, _) => throw new InvalidOperationException("script")) + BattleEvent.OnRoundActionBind;
        AddSkill("shake", "OnLuaCallback now at 0.1");
        AddFighter(1, 0);
        Player.BeginSkill(1, "shake.timeline", 1);
        Load();
        Player.Play();
        Play.Run(3);
        Assert.Equal(["BattleBegin", "now#1", "BattleEnd"], Diary);
    }

    [Fact]
    public void A_battle_that_is_unloaded_while_it_plays_ends()
    {
        AddSkill("strike");
        AddFighter(1, 0);
        Player.BeginSkill(1, "strike.timeline", 1);
        Load();
        Player.Play();
        Player.Unload();
        Play.RunFrames(3);
        Assert.Equal(["BattleBegin", "BattleEnd"], Diary);
    }

    [Fact]
    public void A_tap_that_a_script_fails_to_take_goes_to_the_next()
    {
        var input = Scene.Create("Input").Add<BattleInput>();
        input.RegisterOnClickHandler(_ =>
        {
            Diary.Add("taken");
            return true;
        });
        input.RegisterOnClickHandler(static _ => throw new InvalidOperationException("script"));
        input.ExcuteOnClick(default);
        Assert.Equal(["taken"], Diary);
    }

    [Fact]
    public void A_step_that_fails_leaves_the_stage_with_the_others()
    {
        AddFighter(1, 0);
        Load();
        Player.prelude.Add(new EpisodeLudus()); // and the player isn't told
        Player.ClearBattle();
        Assert.Equal((0, 0, true), (Player.prelude.Count, Player.roles.Count, Player.hub == null));
    }

    [Fact]
    public void A_script_that_fails_when_it_hears_of_a_late_step_doesnt_hold_up_the_battle()
    {
        (Episode.CanExecuteBeforeResLoad, Episode.loadResourceTimeOut) = (true, -1);
        Episode.playEpisodeTimeOut = static (_, name) => throw new InvalidOperationException(name);
        AddSkill("strike");
        AddFighter(1, 0);
        Player.BeginSkill(1, "strike.timeline", 1);
        Load();
        Player.episodes[0].Unload();
        Player.episodes[0].Load();
        Player.Play();
        Play.Run(3);
        Assert.Equal("BattleEnd", Diary[^1]);
        Assert.Contains("strike.timeline", Play.Errors[0]);
    }

    private static object?[] Run(string script)
    {
        using var scripts = new ScriptState();
        scripts.Run("Battle = Client.War.Battle; player = Battle.BattlePlayer.Instance");
        return scripts.Run(script);
    }
}
