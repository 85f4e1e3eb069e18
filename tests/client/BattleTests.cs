using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using War.Battle;
using War.Script;
using War.UI;

namespace Client.Tests;

public sealed class BattleTests : IDisposable
{
    private const string Stage = "/Battle(Clone)/Stage(Clone)";

    private readonly List<string> events = [];
    private PlayedClient client = null!;

    private static BattlePlayer Player => BattlePlayer.Instance!;

    public void Dispose() => client.Dispose();

    [Fact]
    public void A_battle_plays_to_its_end_leads_to_the_next_can_be_skipped_and_watched_again()
    {
        Open("first");
        client.Run(3);
        client.Save("battle");
        client.Tap(Stage + "/Node/0");
        client.Run(0.3f);
        Assert.Equal(Player.GetRole(1, true)!.node, Player.hub!.bubbleManager!.actorNode);
        Assert.Equal(0.5f, Time.Scale); // to be read in peace
        client.Save("battle-who");
        client.Tap(Stage + "/Weapons/Left");
        client.Run(0.1f);
        Assert.Equal(1, Time.Scale);
        client.WaitFor("/Result");
        client.Save("battle-won");
        Assert.Equal("BattleEnd", events[^1]);
        Assert.Equal([false, false, false, true, true, true], Player.roles.Values.Select(static role => role.IsDead()));

        client.TapText("Next");
        client.Run(4);
        Assert.Equal(11, Player.roles.Count);
        client.Tap("/Battle/Header/Skip");
        client.WaitFor("/Result");
        Assert.Equal([5, 7, 8, 9, 10, 12], Player.roles.Values.Where(static role => role.IsDead() && role.node!.Hud!.hp == 0).Select(static role => role.id));

        client.Tap("/Result/Panel/Again");
        client.Run(18); // with the pictures and the dialog
        Assert.Equal((1, false), (Player.CurrentRound, Player.GetRole(7, true)!.IsDead()));

        client.Tap(Stage + "/Node/0"); // he leaves while he reads, and right after the last blow
        client.Run(0.1f);
        Player.RolePropChanged(1, 0, 0, 0, 0);
        client.Press(Key.Escape);
        client.WaitFor("/Menu");
        client.Tap("/Menu/Dialog/Buttons/Home");
        client.WaitFor("/Lobby");
        Assert.Equal(1, Time.Scale);
        client.TapText("Toy Box War");
        client.WaitFor("/Levels");
        client.TapText("1");
        client.WaitFor(Stage);
        client.Run(3);
        client.Tap(Stage + "/Node/0"); // the stage is that of the first battle
        client.Run(0.3f);
        Assert.Equal((1, 6), (Player.CurrentRound, Player.roles.Count));
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void Who_starts_over_while_a_battle_loads_sees_it_begin()
    {
        client = new PlayedClient();
        LuaEnvironment.LuaState!.Run("Opened = require('screens').open('battle', require('battles').game, 1)");
        client.RunUntil(static () => BattlePlayer.Instance != null);
        Assert.Null(Player.hub);
        LuaEnvironment.LuaState.Run("Opened:PlayAgain()");
        client.WaitFor(Stage);
        client.Run(3);
        Assert.False(PlayedClient.Shows("/Battle/Cover"));
        LuaEnvironment.LuaState.Run("Opened:PlayAgain()");
        client.Run(1);
        Assert.Null(Player.hub!.bubbleManager!.actorNode); // nobody asks for a tap before he has his card
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_battle_that_ends_just_as_the_menu_opens_shows_only_its_result()
    {
        Open("first");
        client.Press(Key.Escape);
        BattleEvent.OnBattleEvent!("BattleEnd");
        client.WaitFor("/Result");
        Assert.Equal((false, 1), (PlayedClient.Shows("/Menu"), Time.Scale));
    }

    [Fact]
    public void Whoever_skips_in_the_middle_finds_everybody_where_he_belongs()
    {
        Open("full");
        var (rolls, home) = (false, PlaceOfCannon());
        Player.RegisterOnLuaCallbackHandler(text => rolls |= text.StartsWith("roll#13"));
        PlayUntil(() => rolls);
        client.Tap("/Battle/Header/Skip");
        client.WaitFor("/Result");
        Assert.Equal(home, PlaceOfCannon());

        client.Tap("/Result/Panel/Again");
        PlayUntil(static () => Player.GetRole(1, true)!.IsDead()); // he returns later
        client.Run(1);
        client.Tap("/Battle/Header/Skip");
        client.WaitFor("/Result");
        Assert.All(Player.roles.Values.Where(static role => !role.IsDead()), static role => Assert.Equal(1, BoneSpriteAccess.GetColor(role.node!.card!.spriteMeshes[0]).A));
        Assert.Empty(client.Errors);

        static Vector3 PlaceOfCannon() => Scene.Find(Stage + "/Weapons/Left")!.Transform.LocalPosition;

        void PlayUntil(Func<bool> condition)
        {
            for (; !condition(); client.RunFrames())
                if (Player.GetPlayingEpisode() is EpisodeSuspend)
                    client.Tap();
        }
    }

    [Fact]
    public void A_pause_lasts_also_when_it_comes_as_the_last_blow_ends()
    {
        Open("full");
        for (var frame = 45; frame < 50; frame++)
        {
            Player.RolePropChanged(1, 0, 0, 0, 0);
            client.RunFrames(frame);
            client.Press(Key.Escape);
            client.WaitFor("/Menu");
            Assert.Equal(0, Time.Scale);
            client.Tap("/Menu/Dialog/Buttons/GoOn");
            client.Run(0.5f);
        }
    }

    /// <summary>Scripts may know of it no more than what kind of battle it is, or name one that isn't there any more.</summary>
    [Fact]
    public void Whatever_is_told_of_the_stage_there_is_one_that_suits_the_fighters()
    {
        const string layouts = "battle/stage/layouts/";
        Open("first");
        Assert.Equal(layouts + "toys_F3B0_F3B0_1.template", Player.layoutLoader.GetResourceName());
        Assert.Equal(layouts + "toys_F3B3_F3B3_1.template", Load(() => Player.BattleBegin(1), 0, 3, 7));
        Assert.Equal(layouts + "toys_F3B0_F3B0_1.template", Load(() => Player.BattleBegin("auto"), 1, 7));
        Assert.Equal(layouts + "creak_F3B3_1_1.template", Load(() => Player.BattleBegin(1, 3), 1, 7));
        Assert.Empty(client.Errors);
        Assert.Equal(layouts + "toys_F3B3_F3B3_1.template", Load(() => Player.BattleBegin("battle/stage/gone.template"), 0, 7));
        Assert.Contains(client.Errors, static error => error.Contains("gone.template"));

        string? Load(Action begin, params int[] places)
        {
            Player.ClearBattle();
            begin();
            foreach (var place in places)
                Player.RegisterActor((uint)place + 1, place, "battle/art/actors/peg.template");
            Player.Load();
            client.Run(1);
            Assert.True(Player.hub != null && Player.GetRole(8, true)!.node != null);
            Assert.NotNull(Player.hub.Object.FindChild("Background")!.Children.FirstOrDefault());
            return Player.layoutLoader.GetResourceName();
        }
    }

    [Theory]
    [InlineData("full")]
    [InlineData("boss")]
    public void Somebody_who_taps_sees_a_battle_to_its_end(string name)
    {
        Open(name);
        client.Silence();
        Assert.Equal(0, client.Listen(10));
        using var film = client.Film("battle-" + name);
        List<string> suspends = [];
        BattleEvent.OnBattleSuspend += id => suspends.Add($"{id} waits");
        BattleEvent.OnClickBattleSuspend += id => suspends.Add($"{id} goes on");
        for (var seconds = 0; !events.Contains("BattleEnd"); seconds += 3)
        {
            Assert.True(seconds < 150);
            client.Run(3);
            if (Player.GetPlayingEpisode() is not EpisodeSuspend)
                continue;

            client.Tap("/Battle/Pause");
            client.WaitFor("/Menu");
            client.Tap("/Menu/Dialog/Buttons/GoOn");
            client.Run(0.5f);
            Assert.Single(suspends); // a pause answers nothing
            client.Tap();
        }

        client.Run(2);
        Assert.Equal(2, suspends.Count);
        Assert.DoesNotContain(Player.roles.Values, static role => !role.IsDead() && role.node!.Object.FindChild("Fallen")!.Active); // who returned, too
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_battle_is_lost_whatever_the_player_answers_and_however_fast_he_digs()
    {
        Open("hamper");
        client.WaitFor(Stage + "/Dialog(Clone)/Choice");
        client.Save("battle-choice");
        var bubbles = Player.hub!.bubbleManager!;
        bubbles.Show(Player.GetRole(1, true)!.node!, (int)BubbleState.STATE_INTRADUCTION, "");
        Assert.All(WordsIn("zh").Zip(WordsIn("en")), static pair => Assert.NotEqual(pair.First, pair.Second));
        bubbles.DestroyBattleIntroductionBubble();
        client.Tap(Stage + "/Dialog(Clone)/Choice/Brave");
        while (Player.GetPlayingEpisode() is not EpisodeSuspendNew)
            client.Run(0.1f);
        client.Run(1);
        client.Save("battle-buried");
        for (var taps = 0; taps < 6; taps++)
        {
            Assert.True(Player.GetPlayingEpisode()!.IsPlaying());
            client.Tap();
            client.Run(0.2f);
        }

        while (!events.Contains("BattleEnd"))
            client.Run(1);
        Assert.IsNotType<EpisodeSuspendNew>(Player.GetPlayingEpisode());
        client.WaitFor("/Result");
        client.Save("battle-lost");
        Assert.Equal([8, 9, 10], Standing());
        Assert.Equal((3, "x3"), (((BattleHudBoss)Player.GetRole(8, true)!.node!.Hud!).targetLayer, Scene.Find(Stage + "/CanvasHud/Boss/Layers")!.Get<Text>().Content));

        Assert.Equal("All games", Scene.Find("/Result/Panel/Main/Label")!.Get<Text>().Content); // it's decided: nobody can do better
        client.Tap("/Result/Panel/Again");
        client.WaitFor(Stage + "/Dialog(Clone)/Choice");
        client.Tap("/Battle/Header/Skip"); // before two of them have been called
        client.WaitFor("/Result");
        Assert.Equal([8, 9, 10], Standing());
        Assert.Empty(client.Errors);

        static IEnumerable<uint> Standing() => Player.roles.Values.Where(static role => !role.IsDead()).Select(static role => role.id);

        List<string> WordsIn(string language)
        {
            LuaEnvironment.LuaState!.Run($"require('language').use('{language}') require('screens').translate()");
            return
            [
                Scene.Find(Stage + "/CanvasHud/Boss/Layers/Name")!.Get<Text>().Content,
                bubbles.introductionBubble!.GetChild("BubbleFrame/Name").Get<Text>().Content,
                .. Scene.FindAll<LocalizationText>(hidden: true).Select(static line => line.Get<Text>().Content),
                .. Player.episodes.OfType<EpisodeAction>().SelectMany(static step => step.onHitAction).SelectMany(static hit => hit).OfType<EpisodeFloatText>().Where(static step => step.style == "buff").Select(static step => step.text!),
            ];
        }
    }

    /// <summary>Scenes and bubbles are made when they come.</summary>
    [Theory]
    [InlineData("first")]
    [InlineData("full")]
    [InlineData("boss")]
    [InlineData("hamper")]
    public void After_two_rounds_a_battle_makes_no_more_copies(string name)
    {
        Open(name);
        var (known, late) = (new HashSet<SceneObject>(), new List<string>());
        while (!events.Contains("BattleEnd"))
        {
            client.RunFrames(10);
            if (Player.GetPlayingEpisode() is EpisodeSuspendBase or EpisodeCutscene)
                client.Tap();
            foreach (var copy in Scene.FindAll<Transform>(hidden: true))
                if (known.Add(copy.Object) && Player.CurrentRound > 2 && !Regex.IsMatch(copy.Object.Path, "/(Dialog|Narration|Suspend|CanvasTalkingBubble|Result)"))
                    late.Add($"{Player.CurrentRound} {copy.Object.Path}");
        }

        Assert.Empty(late);
    }

    [Fact]
    public void The_same_battle_looks_the_same_each_time()
    {
        var first = Watch();
        client.Dispose();
        Assert.All(first.Zip(Watch()), static pair => Assert.True(pair.First.Zip(pair.Second).All(static part => Math.Abs(part.First - part.Second) < 3))); // the last bit of a few colours is rounded one way or the other

        List<byte[]> Watch()
        {
            Open("full");
            var pictures = new List<byte[]>();
            for (var i = 0; i < 40; i++)
            {
                client.Run(0.45f);
                pictures.Add(client.Glance());
            }

            return pictures;
        }
    }

    [Fact]
    public void Whenever_a_battle_is_broken_off_or_left_the_next_one_begins_like_the_first()
    {
        Open("full");
        var beginnings = new List<List<string>>();
        BattleEvent.OnRoundBegin += Note;
        for (var moment = 0; moment < 100; moment++)
        {
            if (moment % 2 == 0)
            {
                Player.Stop();
                Player.Replay();
            }
            else
            {
                LuaEnvironment.LuaState!.Run("""
                    Client.Engine.Scene.Find("/Battle"):Get(Client.GameLuaBehaviour_3).curLuaTable:Leave()
                    require("screens").open("battle", require("battles").game, 2)
                    """);
                BattleEvent.OnRoundBegin += Note;
                client.Run(0.5f);
            }

            Time.Scale = 5;
            for (var left = 0.16f * moment; left > 0; left -= 0.5f) // 80 seconds are the whole battle
            {
                client.Run(Math.Min(left, 0.5f));
                if (Player.GetPlayingEpisode() is EpisodeSuspend)
                    client.Tap();
            }
        }

        Assert.InRange(beginnings.Count, 75, 100); // the first ones don't get so far
        Assert.All(beginnings, beginning => Assert.Equal(beginnings[0], beginning));
        Assert.Empty(client.Errors);

        void Note(int round)
        {
            if (round == 1)
                beginnings.Add(Describe(Scene.Find(Stage)!));
        }
    }

    private void Open(string name)
    {
        client = new PlayedClient(Stage, "--battle", name);
        Player.RegisterBattleEventHandler(events.Add);
    }

    /// <summary>Everything on the stage, but for the limbs of figures, which never stand still.</summary>
    private static List<string> Describe(SceneObject member, string path = "")
    {
        var place = member.Transform;
        var isFigure = member.Name == "Figure";
        var look = member.FindAll<SpriteRenderer>(isFigure ? In.AllChildren : In.Self).Select(static sprite =>
            $"{sprite.SortingLayer} {sprite.SortingOrder} {sprite.Color} {BoneSpriteAccess.GetColor(sprite)} {(sprite.Material != null ? sprite.Material.Values.GetNumber("_Grayness") : 0)}");
        var size = place is UiRect rect ? rect.SizeDelta : default;
        var lines = new List<string> { $"{path}/{member.Name} {member.Active} {Round(place.LocalPosition)} {Round(place.LocalAngles)} {Round(place.LocalScale)} {size} {string.Join(", ", look.Distinct())}" };
        if (!isFigure)
            lines.AddRange(member.Children.SelectMany(child => Describe(child, $"{path}/{member.Name}")));
        return member.Name is "Snapshots" or "Jumpout" || (member.Name == "FloatText(Clone)" && !member.Active) ? [] : lines; // they keep what they need again

        static Vector3 Round(Vector3 value) => new(MathF.Round(value.X, 2), MathF.Round(value.Y, 2), MathF.Round(value.Z, 2));
    }
}
