using System.Numerics;
using Engine;
using MiniGames.Tests;
using Peers;
using Vesk;
using Vesk.MiniGameBase;
using War.Script;
using MusicController = War.Script.MusicController;

namespace Client.Tests;

public sealed class LobbyTests : IDisposable
{
    private readonly PlayedClient client = new();

    public void Dispose() => client.Dispose();

    [Fact]
    public void A_game_is_paused_won_lost_and_left()
    {
        client.Save("lobby");
        Assert.Equal("1", MusicController.AS!.Clip!.Name);
        client.TapText("Coin Picker");
        client.WaitFor("/Levels");
        client.Save("levels");

        client.TapText("1");
        client.WaitFor("/Board(Clone)");
        client.Save("game");
        client.Run(3);
        Assert.Equal("2", MusicController.AS.Clip!.Name);
        client.Tap("/Playing/Header/Again"); // presses on the header are no presses on the world
        client.Run(2);
        client.Tap("/Playing/Pause");
        client.Save("press");
        client.WaitFor("/Menu");
        client.Save("pause");
        Assert.Equal(0, Time.Scale);
        var effects = MusicController.mixer!.FindGroups("Master/SFX/BGS")[0];
        Assert.True(effects.IsHeld);
        client.TapText("Continue");
        client.Run(0.5f);
        Assert.Equal(1, Time.Scale);
        Assert.False(effects.IsHeld);
        Input.Post(new InputEvent(InputKind.FocusLost));
        client.WaitFor("/Menu");
        client.TapText("Continue");
        client.Run(0.5f);

        client.Tap("/Board(Clone)/Coin(Clone)");
        client.WaitFor("/Result");
        client.Save("won");
        client.TapText("Next");
        client.Run(1);
        client.Tap("/Board(Clone)/Bomb");
        client.WaitFor("/Result");
        client.Save("lost");
        client.TapText("Try again");
        client.Run(1);

        client.Press(Key.Escape);
        client.WaitFor("/Menu");
        client.Tap("/Menu/Dialog/Buttons/Home");
        client.WaitFor("/Lobby");
        client.Run(1);
        Assert.False(PlayedClient.Shows("/Board(Clone)"));
        Assert.Equal("1", MusicController.AS.Clip!.Name);
        client.TapText("1 of 3"); // levels are done
        client.WaitFor("/Levels");
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_level_that_ends_just_as_the_menu_opens_shows_only_its_result()
    {
        LuaEnvironment.LuaState!.Run("require('screens').open('playing', require('games').find('sample'), 1)");
        client.WaitFor("/Board(Clone)");
        client.Run(1);
        client.Press(Key.Escape);
        CoinPicker.CoinPickerEnter.Instance.Success();
        client.WaitFor("/Result");
        Assert.False(PlayedClient.Shows("/Menu"));
        client.TapText("Next");
        client.Run(1);
        Assert.True(PlayedClient.Shows("/Board(Clone)"));
        Assert.Equal(1, Time.Scale);
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_level_that_is_lost_just_as_it_starts_over_has_no_result()
    {
        LuaEnvironment.LuaState!.Run("local game = require('games').find('sample') game.card.ShowsLoss = true require('screens').open('playing', game, 1)");
        client.WaitFor("/Board(Clone)");
        client.Run(1);
        client.Tap("/Playing/Header/Again");
        CoinPicker.CoinPickerEnter.Instance.Fail();
        client.Run(1);
        Assert.False(PlayedClient.Shows("/Result"));
        Assert.Equal(Vesk.GAME_STATE.PLAYING, CoinPicker.CoinPickerEnter.Instance.State());
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void A_finger_that_still_taps_in_the_game_chooses_nothing_in_its_result()
    {
        LuaEnvironment.LuaState!.Run("require('screens').open('playing', require('games').find('sample'), 1)");
        client.WaitFor("/Board(Clone)");
        client.Tap("/Board(Clone)/Coin(Clone)");
        client.RunUntil(() => PlayedClient.Shows("/Result"));
        var taps = 0;
        for (; PlayedClient.Shows("/Result") && taps < 20; taps++)
        {
            client.Tap("/Result/Panel/Main");
            client.Run(0.25f);
        }

        Assert.InRange(taps, 4, 7); // who means it goes on, however fast he taps
    }

    [Theory]
    [InlineData("drawprotecta")] // which itself waits
    [InlineData("drawprotectb")]
    public void A_loss_is_seen_for_a_second_and_a_half(string game)
    {
        LuaEnvironment.LuaState!.Run($"require('screens').open('playing', require('games').find('{game}'), 1)");
        client.WaitFor("/Playing");
        client.Run(2);
        DrawProtect.ProtectLevel.Ins.GameFail();
        client.Run(1.4f);
        Assert.False(PlayedClient.Shows("/Result"));
        client.Run(0.3f);
        Assert.True(PlayedClient.Shows("/Result"));
    }

    [Theory]
    [InlineData("", 99)]
    [InlineData("game.card.Entry = 'Nobody'", 1)]
    public void A_level_that_isnt_there_isnt_lost(string change, int level)
    {
        LuaEnvironment.LuaState!.Run($"local game = require('games').find('roperescue') {change} require('screens').open('playing', game, {level})");
        client.WaitFor("/Result");
        client.Save("missing");
        client.TapText("All games");
        client.WaitFor("/Lobby");
        Assert.NotEmpty(client.Errors); // which say what is missing
    }

    [Fact]
    public void A_dialog_takes_the_finger_off_the_game_and_keeps_it_off()
    {
        client.TapText("Coin Picker");
        client.WaitFor("/Levels");
        client.TapText("1");
        client.WaitFor("/Board(Clone)");
        Assert.True(Reaches(InputKind.Down, 200));
        client.Press(Key.Escape);
        client.WaitFor("/Menu");
        Assert.False(Reaches(InputKind.Move, 210));
        Assert.False(Reaches(InputKind.Up, 210));
        Assert.False(Reaches(InputKind.Down, 20)); // beside the dialog
        Reaches(InputKind.Up, 20);

        client.TapText("Continue");
        Assert.True(Reaches(InputKind.Down, 200)); // at once
        Assert.Empty(client.Errors);

        bool Reaches(InputKind kind, float y)
        {
            Input.Post(new InputEvent(kind, new Vector2(20, y)));
            client.Run(0.05f);
            return Input.Touches.Count > 0 || Input.IsHeld(Key.MouseLeft);
        }
    }

    [Fact]
    public void Templates_find_classes_that_nothing_has_loaded_yet()
    {
        var folder = Directory.CreateTempSubdirectory();
        Assets.Folder = folder.FullName;
        File.WriteAllText(Path.Combine(folder.FullName, "card.template"), """{ "namespace": "War.Battle", "CardConfig": {} }""");
        Assert.Equal("CardConfig", Assets.Get<SceneObject>("card.template").Components[^1].GetType().Name);
        folder.Delete(recursive: true);
    }

    [Fact]
    public void The_return_key_does_what_a_dialog_suggests_and_nothing_below_it()
    {
        client.Press(Key.Return);
        client.Run(0.5f);
        Assert.False(PlayedClient.Shows("/Question"));

        client.Tap("/Lobby/Settings");
        client.WaitFor("/Menu");
        client.Press(Key.Down);
        client.Run(0.5f);
        Assert.True(PlayedClient.Shows("/Presses(Clone)/Frame")); // round the first switch
        client.Save("chosen");
        client.Press(Key.Up);
        Return("/Menu", then: "/Lobby");
        Assert.Equal((false, false), (PlayedClient.Shows("/Menu"), PlayedClient.Shows("/Presses(Clone)/Frame")));

        client.TapText("Coin Picker");
        Return("/Levels", then: "/Board(Clone)");
        client.Run(1);
        client.Tap("/Playing/Pause");
        Return("/Menu", then: "/Playing");
        Assert.Equal((false, 1), (PlayedClient.Shows("/Menu"), Time.Scale));

        client.Tap("/Board(Clone)/Coin(Clone)");
        Return("/Result", then: "/Board(Clone)/Bomb"); // in the next level
        client.Tap("/Board(Clone)/Bomb");
        Return("/Result", then: "/Board(Clone)/Bomb");
        Assert.Empty(client.Errors);

        void Return(string dialog, string then)
        {
            client.WaitFor(dialog);
            client.Run(0.5f);
            client.Press(Key.Return);
            client.Run(1);
            client.WaitFor(then);
        }
    }

    [Fact]
    public void Arrow_keys_lead_to_games_and_levels_that_only_a_scroll_would_show()
    {
        for (var row = 0; row < 6; row++) // from the battles on
            Press(Key.Down);
        var chosen = Pointers.Selected!;
        Press(Key.Return);
        client.WaitFor("/Levels");
        Assert.Equal(chosen.FindChild("Title")!.Get<Text>().Content, Scene.Find("/Levels/Dialog/Title")!.Get<Text>().Content);

        var card = Scene.Find("/Lobby/List/Content")!.Transform.Position.Y;
        client.Press(Key.Escape);
        client.Run(0.5f);
        Assert.Null(Pointers.Selected);
        Press(Key.Left); // goes on where the player was
        Assert.Equal(chosen, Pointers.Selected);
        Assert.Equal(card, Scene.Find("/Lobby/List/Content")!.Transform.Position.Y, 1f);
        Assert.Empty(client.Errors);

        void Press(Key key)
        {
            client.Press(key);
            client.Run(0.3f);
        }
    }

    [Fact]
    public void The_back_key_closes_what_is_on_top_and_asks_at_the_end()
    {
        client.Tap("/Lobby/Settings");
        client.WaitFor("/Menu");
        client.Tap("/Menu/Dialog/Rows/Language/Dropdown");
        client.Run(0.5f);
        client.TapText("中文");
        client.Run(0.5f);
        client.Save("settings");
        client.Press(Key.Escape);
        client.Run(0.5f);
        Assert.False(PlayedClient.Shows("/Menu"));

        client.Press(Key.Escape);
        client.WaitFor("/Question");
        client.Save("question");
        client.TapText("再玩会儿");
        client.Run(0.5f);
        Assert.False(PlayedClient.Shows("/Question"));

        client.Press(Key.Escape);
        client.WaitFor("/Question");
        client.TapText("退出");
        Assert.Empty(client.Errors);
    }

    [Fact]
    public void The_settings_connect_to_a_game_server()
    {
        using var server = new GameServer();
        LuaEnvironment.LuaState!.Run($"require('tables').get('servers').Home.port = {server.Port}");
        client.Tap("/Lobby/Settings");
        client.Press(Key.Escape);
        client.Tap("/Lobby/Settings"); // while the first ones fade
        client.WaitFor("/Menu");
        client.Save("offline");
        client.Tap("/Menu/Dialog/Rows/Server/Switch");
        var label = Scene.Find("/Menu/Dialog/Rows/Server/Label")!.Get<Text>();
        client.RunUntil(() => label.Content.StartsWith("Online, "));
        client.Save("online");
        Assert.Equal("Player", server.Players.Single().Name);

        client.Run(3);
        server.Players[0].Drop();
        client.RunUntil(() => label.Content == "No server found");
        LuaEnvironment.LuaState.Run("require('server').start()"); // as at the next start
        client.RunUntil(() => label.Content.StartsWith("Online, "));
        client.Tap("/Menu/Dialog/Rows/Server/Switch");
        Assert.Equal("Game server", label.Content);
        client.RunUntil(() => server.Players.Length == 0);
    }

    /// <summary>From bundles, as players have them; the games' own tests read loose files.</summary>
    [Fact]
    public void Every_game_can_be_opened_and_left_and_is_silent_if_the_player_wants_that()
    {
        Assert.NotEqual(0, client.Listen(1));
        client.Tap("/Lobby/Settings");
        client.Silence();
        foreach (var game in Content.Games)
        {
            LuaEnvironment.LuaState!.Run($"""
                for _, game in ipairs(require("games").all) do
                    if game.name == "{game}" then require("screens").open("playing", game, 1) end
                end
                """);
            var loudness = client.Listen(2);
            client.Save("game-" + game);
            Assert.True(Scene.FindAll<SoundSource>().Count(source => source.IsPlaying && !source.Mute && source.Group?.Path == "Master/BGM") == 1, game + " has no music, or too much");
            Assert.DoesNotContain(Scene.FindAll<Button>(), button => button.Object.Path != "/Playing/Pause" && client.IsUnder("/Playing/Pause", button));
            Refusal.Show(Scene.Find("/Playing/Pause")!);
            foreach (var source in Scene.FindAll<SoundSource>()) // also what would be heard later
                source.Play();
            Assert.True(Math.Max(loudness, client.Listen(0.2f)) == 0, game + " can be heard");
            client.Press(Key.Escape);
            client.WaitFor("/Menu");
            client.Tap("/Menu/Dialog/Buttons/Home");
            client.WaitFor("/Lobby");
            Assert.True(client.Errors.Count == 0, $"{game}: {string.Join('\n', client.Errors)}");
        }
    }

    [Fact]
    public void Every_game_leads_on_after_a_win_and_starts_over_after_a_loss()
    {
        foreach (var name in Content.Games)
        {
            var card = Content.CardOf(name);
            if (card.FindEntry() is not MiniGameEntry game)
                continue;

            LuaEnvironment.LuaState!.Run($"require('screens').open('playing', require('games').find('{name}'), 1)");
            WaitForLevel(1);
            End(game.Success);
            client.Tap("/Result/Panel/" + (card.Levels > 1 ? "Main" : "Again"));
            WaitForLevel(Math.Min(2, card.Levels));
            End(game.Fail);
            client.Tap("/Result/Panel/Main");
            WaitForLevel(Math.Min(2, card.Levels));
            client.Press(Key.Escape);
            client.WaitFor("/Menu");
            client.Tap("/Menu/Dialog/Buttons/Home");
            client.WaitFor("/Lobby");
            Assert.True(client.Errors.Count == 0, $"{name}: {string.Join('\n', client.Errors)}");

            void End(Action end)
            {
                end();
                client.WaitFor("/Result");
            }

            void WaitForLevel(int level)
            {
                client.RunUntil(() => game.State() == GAME_STATE.PLAYING);
                client.Run(0.5f); // the cover goes
                Assert.Equal((name, level), (name, game.levelId));
            }
        }
    }
}
