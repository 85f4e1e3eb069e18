using System.Numerics;
using Engine;
using War.Battle;

namespace Battle.Tests;

/// <summary>What holds a battle up, until the player or a script lets it go on.</summary>
public sealed class WaitingTests : BattleTest
{
    private const string Dialog = """
        { "namespace": "War.Battle", "name": "Dialog", "UiRect": {}, "BattleCutsceneDialog": { "textSpeed": 0.1, "autoNext": 1, "shotList": [{ "scripts": ["/Line"] }] },
          "children": [{ "name": "Line", "active": false, "Text": { "Content": "12345" }, "War.UI.LocalizationText": { "TextKey": 7 } }] }
        """;

    private const string Narration = """
        { "namespace": "War.Battle", "name": "Narration", "UiRect": {}, "BattleCutsceneNarration": { "textSpeed": 0.1, "autoNext": 1, "shotList": [{ "scripts": [{ "style": "Type", "txt": "/Line", "needClick": true }] }] },
          "children": [{ "name": "Line", "Text": { "Content": "12345" }, "War.UI.LocalizationText": { "TextKey": 7 } }] }
        """;

    [Fact]
    public void A_tap_ends_a_suspension_and_leaves_nothing_behind()
    {
        AddBundle("dark.template", """{ "name": "Dark", "children": [{ "name": "Place" }] }""");
        AddFighter(1, 3);
        Player.SetupSuspend(1, "dark.template");
        Player.SetupSuspend(2, "dark.template"); // whom nobody knows
        Load();
        var handlers = Player.hub!.input!.clickHandlers.Count;

        Player.Play();
        Play.Run(5);
        Assert.Equal(Player.GetRole(1, true)!.node!.Transform.Position, Dark()!.Transform.Position);
        Assert.True(Player.hub.input.clickHandlers[^1](default));
        Play.Run(0.1f);
        Assert.Equal(("BattleEnd", true, handlers), (Diary[^1], Dark() == null, Player.hub.input.clickHandlers.Count));

        Player.Replay();
        Play.Run(0.1f);
        Player.Stop();
        Play.RunFrames();
        Assert.Equal((true, handlers), (Dark() == null, Player.hub.input.clickHandlers.Count));

        SceneObject? Dark() => Player.hub!.Object.FindChild("Dark(Clone)/Place");
    }

    [Fact]
    public void Scripts_end_a_suspension_and_one_that_fails_does_so_too()
    {
        var polls = 0;
        AddFighter(1, 3);
        Player.SetupSuspendNew(1, null, () => ++polls < 4);
        Player.SetupSuspendNew(1, null, static () => throw new InvalidOperationException("script"));
        Player.SetupSuspendNew(2, null, () => ++polls < 8); // whom nobody knows
        Load();
        Player.Play();
        Play.Run(0.3f);
        Assert.Equal((8, "BattleEnd"), (polls, Diary[^1]));
        Assert.Single(Play.Errors);
    }

    [Theory]
    [InlineData(Dialog, new float[0], 1.6f)] // 0.5 of typing, 0.1 more, and a second
    [InlineData(Dialog, new[] { 0.2f, 0.25f, 0.6f }, 0.6f)] // the line, the pause, the next
    [InlineData(Narration, new float[0], 1.5f)]
    [InlineData(Narration, new[] { 0.2f, 0.7f }, 0.7f)] // typing can't be hurried
    public void Lines_are_typed_and_taps_go_on(string template, float[] taps, float ends)
    {
        AddBundle("scene.template", template);
        List<int> lines = [];
        BattleEvent.OnBattleDialog += lines.Add;
        Player.SetupCutscene("scene.template");
        Load();
        var input = Player.hub!.input!;
        var handlers = input.clickHandlers.Count;

        Player.Play();
        var time = 0f;
        foreach (var tap in taps)
        {
            Play.Run(tap - time);
            Assert.DoesNotContain("BattleEnd", Diary);
            input.ExcuteOnClick(Vector2.Zero);
            time = tap;
        }

        Play.Run(Math.Max(ends - time - 0.05f, 0));
        Assert.DoesNotContain("BattleEnd", Diary);
        Play.Run(0.3f);
        Assert.Equal(("BattleEnd", handlers), (Diary[^1], input.clickHandlers.Count));
        Assert.Equal([7], lines);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_scene_that_a_script_destroys_gives_the_taps_back()
    {
        AddBundle("scene.template", Dialog);
        Player.SetupPreludeCutscene("scene.template");
        Load();
        var handlers = Player.hub!.input!.clickHandlers.Count;
        Player.Play();
        Play.Run(0.1f);
        Assert.Equal(handlers + 1, Player.hub.input.clickHandlers.Count);

        ((EpisodeCutscene)Player.prelude[0]).cutscene!.Object.Destroy();
        Play.Run(0.1f);
        Assert.Equal(("BattleEnd", handlers), (Diary[^1], Player.hub.input.clickHandlers.Count));
    }

    [Theory]
    [InlineData(new float[0], 2.5f)] // a second each, and half a second to fade out
    [InlineData(new[] { 0.3f, 0.5f }, 1)]
    public void Pictures_are_seen_one_after_another(float[] presses, float ends)
    {
        AddBundle("pictures.template", """
            { "namespace": "War.Battle", "name": "Pictures", "BattleCutsceneCartoon": { "waitTime": 1, "image": "/Page" },
              "children": [{ "name": "Page", "UiRect": {}, "RawImage": {}, "CanvasGroup": {} }] }
            """);
        Texture[] pages = [new Texture(1, 1), new Texture(1, 1)];
        Player.SetupPreludeCutscene("pictures.template");
        Load();
        var scene = (EpisodeCutscene)Player.prelude[0];
        var cartoon = scene.template!.FindAll<BattleCutsceneCartoon>()[0];
        cartoon.zh_texs.AddRange(pages);
        cartoon.en_texs.AddRange(pages);

        Player.Play();
        Play.Run(0.1f);
        Assert.Equal((pages[0], false), (scene.cutscene!.Find<RawImage>(In.AllChildren)!.Picture, Player.hub!.input!.Enabled));
        var time = 0.1f;
        foreach (var press in presses)
        {
            Play.Run(press - time);
            ((BattleCutsceneCartoon)scene.cutscene!).ShowNext();
            time = press;
        }

        Play.Run(ends - time - 0.1f);
        Assert.Equal(pages[1], scene.cutscene!.Find<RawImage>(In.AllChildren)!.Picture);
        Play.Run(0.3f);
        Assert.Equal(("BattleEnd", true), (Diary[^1], Player.hub.input.Enabled));
    }

    [Fact]
    public void Who_wins_again_and_again_is_crowned_for_a_moment()
    {
        AddBundle("crown.template", """{ "name": "Crown", "ParticleSystem": { "PlaysOnEnable": false, "Loop": false, "Duration": 1, "Lifetime": 2 } }""");
        AddFighter(1, 0);
        Player.RoundStart(1, 0);
        Player.AppendWinningStreak(1, 2, "crown.template", 0.5f, 0, 0, 0);
        Load();
        Player.Play();
        Play.Run(0.4f);
        Assert.Equal(("BattleEnd", false), (Diary[^1], IsCrowned())); // nobody waits for it
        Play.Run(0.2f);
        Assert.Equal(new Vector3(0, 0.75f, 0), Scene.Find("Crown(Clone)")!.Transform.Position);
        Play.Run(1);
        Assert.False(IsCrowned());

        Player.Replay();
        Play.Run(0.6f);
        Assert.True(IsCrowned());
        Player.Stop();
        Play.RunFrames();
        Assert.False(IsCrowned());

        static bool IsCrowned() => Scene.Find("Crown(Clone)") is var crown && crown != null && crown.ActiveInScene;
    }

    [Fact]
    public void Skills_play_at_once_on_directors_of_their_own()
    {
        AddSkill("long");
        AddFighter(1, 0);
        Player.BeginSkill(1, "long.timeline", 1);
        Load();
        var skill = (EpisodeAction)Player.episodes[0];
        var hero = Scene.Create("Hero");
        hero.Add<Director>();
        var group = new EpisodeDirectorGroup(hero);

        group.Play(skill, SkillType.Unknown, static (_, _) => { });
        group.Play(skill, SkillType.OnHit, null); // who binds nothing is told so
        Assert.Equal((true, "long\nlong\n", true), (Scene.Find("Hero_1") != null, group.GetPlayingAssetName(), group.IsExistSkillType(SkillType.OnHit)));
        Play.Run(2.1f);
        group.LateUpdate();
        Assert.Equal((true, false), (group.IsSkillDirty(), group.IsPlayingEpisode()));
        group.Clear();
        Play.RunFrames();
        Assert.Equal((true, true), (Scene.Find("Hero") != null, Scene.Find("Hero_1") == null));
    }
}
