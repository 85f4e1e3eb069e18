using Engine;
using Peers;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;
using Vesk.MiniGameBase;
using War.Base;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>The riddles without the client.</summary>
public sealed class AppTests
{
    private const string Levels = "/Riddles/Levels";
    private const string Update = "/Riddles/Update/Panel/";
    private const string Result = "/MainUI/Mid/ResultPanel/";

    private sealed class Watched : ADSDK
    {
        public override void PlayRewardAD() => ADCenter.Instance.CallDidGameRewardADEvent(ADCenter.ADEvent.CallFinish, null, isReport: false);
    }

    private sealed class Told : AnalysisSDK
    {
        public int Rewards { get; private set; }

        public override void OnCustomEvent(AnalysisType analysisType) => Rewards += analysisType == AnalysisType.LevelGetReward ? 1 : 0;
    }

    [Fact]
    public void An_update_is_fetched_and_riddles_are_played_one_after_another()
    {
        using var server = new RiddleServer { Notice = "More coins for each riddle" };
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        var table = Path.Combine(Folders.Temporary, "new.db");
        DatabaseFile.Write(table, "global_config", [["id", "param1", "param2", "desc"], ["2", "20000", "", ""], ["5", "70", "", ""]]);
        server.Updates["Release/DB/global_config.db"] = File.ReadAllBytes(table);

        Start(server.Address);
        WaitFor(game, Update + "Answer");
        game.Save("app-update");
        game.Tap(Update + "Answer");
        WaitFor(game, Levels);
        game.RunFrames(2);
        game.Save("app-levels");
        game.Tap($"{Levels}/List/Content/Item(Clone)");
        WaitFor(game, "/MainUI/Mid/GamePanel/Btn_Return");
        game.Run(0.5f);
        game.Save("app-riddle");

        new Finger(game, 1).Do("Box>Spot");
        WaitFor(game, "/MainUI/Mid/ResultPanel/Buttons/Btn_Next");
        game.Run(1.5f);
        game.Save("app-result");
        Assert.Equal(70, GameDataMgr.Instance.Money); // as the update has it
        game.Tap("/MainUI/Mid/ResultPanel/Buttons/Btn_Next");
        game.Run(1);
        Assert.Equal(("Level2(Clone)", 2), (LevelMgr.Instance.curLevel!.Name, BrainTeaserEnter.Instance.levelId));

        game.Tap("/MainUI/Mid/GamePanel/Btn_Return");
        game.Run(1);
        game.Save("app-back");
        Assert.True(Scene.Find(Levels) != null && Scene.Find("/GameMgr(Clone)") == null);
        game.Run(5);
        Assert.Contains("201", server.Reports.Select(static report => $"{report["type"]}"));
        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
    }

    [Fact]
    public void Coins_are_doubled_for_an_advert_and_a_skipped_riddle_brings_none()
    {
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        Start("");
        ADCenter.Instance.AddSDK(new Watched());
        var told = new Told();
        AnalysisCenter.Instance.AddSDK(told);
        WaitFor(game, Levels);
        game.RunFrames(2);
        game.Tap($"{Levels}/List/Content/Item(Clone)");
        WaitFor(game, "/MainUI/Mid/GamePanel/Btn_Return");
        game.Run(0.5f);
        new Finger(game, 1).Do("Box>Spot");
        WaitFor(game, Result + "Buttons/Btn_GetDouble");
        var reward = GameDataMgr.Instance.Money;
        Assert.Equal(GameMgr.Reward, reward);
        game.Run(1.5f);
        game.Save("app-double");
        game.Tap(Result + "Buttons/Btn_GetDouble");
        game.Run(1);
        Assert.Equal((2 * reward, $"+{2 * reward}"), (GameDataMgr.Instance.Money, Scene.Find(Result + "Card/Txt_Money")!.Get<Text>().Content));
        Assert.Null(Scene.Find(Result + "Buttons/Btn_GetDouble")); // once is enough
        game.Save("app-doubled");

        game.Tap(Result + "Buttons/Btn_Next");
        game.Run(1);
        GameMgr.Instance.Skip();
        WaitFor(game, Result + "Buttons/Btn_Next");
        Assert.Equal(2, told.Rewards); // the plain one, and what the advert adds
        Assert.Equal((2 * reward, "+0"), (GameDataMgr.Instance.Money, Scene.Find(Result + "Card/Txt_Money")!.Get<Text>().Content));
        Assert.Null(Scene.Find(Result + "Buttons/Btn_GetDouble"));
        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
    }

    /// <summary>They are the game's, which isn't open then.</summary>
    [Fact]
    public void Settings_can_be_changed_in_the_list_of_levels()
    {
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        Start("");
        WaitFor(game, Levels);
        game.RunFrames(2);
        for (var round = 0; round < 2; round++) // before and after a game
        {
            game.Tap(Levels + "/Settings");
            WaitFor(game, "/MainUI/Top/SettingPanel");
            game.Run(0.3f);
            game.Save("app-settings");
            var (music, sound) = (SoundManager.Instance.IsBackgroundMute, SoundManager.Instance.Is2dEffectMute);
            game.Tap("/MainUI/Top/SettingPanel/Btn_Music");
            game.Tap("/MainUI/Top/SettingPanel/Btn_Sound");
            Assert.Equal((!music, !sound), (SoundManager.Instance.IsBackgroundMute, SoundManager.Instance.Is2dEffectMute));
            game.Tap("/MainUI/Top/SettingPanel/" + (round == 0 ? "Btn_Chinese" : "Btn_English"));
            Assert.Equal(round == 0 ? "鸭子的谜题" : "The Duck's Riddles", Scene.Find(Levels + "/Title")!.Get<Text>().Content);
            game.Tap("/MainUI/Top/SettingPanel/Btn_Close");

            game.Tap($"{Levels}/List/Content/Item(Clone)");
            WaitFor(game, "/MainUI/Mid/GamePanel/Btn_Return");
            game.Run(0.5f);
            Assert.Equal((!music, !sound), (SoundManager.Instance.IsBackgroundMute, GameMgr.Instance.Sound.Mute));
            game.Tap("/MainUI/Mid/GamePanel/Btn_Return");
            game.Run(1);
        }

        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
    }

    [Fact]
    public void Escape_leads_out_of_what_is_open()
    {
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        Start("");
        WaitFor(game, Levels);
        game.RunFrames(2);
        game.Tap($"{Levels}/List/Content/Item(Clone)");
        WaitFor(game, "/MainUI/Mid/GamePanel/Btn_Home");
        game.Run(0.5f);
        GameMgr.Instance.IsJudging = true;
        Escape(); // waits for that, as the buttons do
        GameMgr.Instance.IsJudging = false;
        game.Tap("/MainUI/Mid/GamePanel/Btn_Home");
        WaitFor(game, "/MainUI/Mid/MainPanel/Btn_SignIn");
        game.Run(0.5f);
        game.Tap("/MainUI/Mid/MainPanel/Btn_SignIn");
        WaitFor(game, "/MainUI/Mid/SignInPanel/Btn_Return");
        Escape();
        game.Tap("/MainUI/Mid/MainPanel/Btn_Setting");
        WaitFor(game, "/MainUI/Top/SettingPanel");
        Escape();
        Assert.Null(Scene.Find("/MainUI/Top/SettingPanel"));
        Assert.NotNull(Scene.Find("/MainUI/Mid/MainPanel"));
        Escape();
        Assert.NotNull(Scene.Find(Levels));

        Scene.Find(Levels + "/List/Content")!.Children[10].Get<Button>().Clicked.Raise();
        WaitFor(game, "/MainUI/Mid/GamePanel/Btn_Home");
        game.Run(0.5f);
        new Finger(game, 11).Do("Typing/Input");
        Escape(); // ends the typing
        Assert.Null(Scene.Find(Levels));
        Escape();
        Assert.NotNull(Scene.Find(Levels));

        void Escape()
        {
            game.Run(0.5f);
            Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
            Input.Post(new InputEvent(InputKind.KeyUp, Key: Key.Escape));
            game.Run(0.5f);
        }
    }

    [Theory]
    [InlineData("Release/DB")]
    [InlineData("Release/DB/store.db/x")]
    public void A_file_or_folder_in_the_place_of_the_tables_does_not_keep_riddles_from_opening(string name)
    {
        using var server = new RiddleServer();
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        server.Updates[name] = [1, 2, 3];
        Start(server.Address);
        WaitFor(game, Update + "Answer");
        game.Tap(Update + "Answer");
        WaitFor(game, Levels);
        game.RunFrames(2);
        game.Tap($"{Levels}/List/Content/Item(Clone)");
        WaitFor(game, "/MainUI/Mid/GamePanel/Btn_Return");
    }

    [Fact]
    public void A_table_that_an_update_brings_while_a_riddle_opens_stays()
    {
        using var game = new PlayedLevel("brainteaser", 1).Load();
        var late = new List<Action>();
        LoadMgr.Instance.Create((path, done) => late.Add(() => done(Assets.Get<TextAsset>(path))));
        Databases.Install(static () => { });
        var (folder, name) = (ResourceLoad.GetUpdateResPath(), Databases.PathOf("sign"));
        ResourceLoad.SaveFile([1, 2, 3], Path.Combine(folder, name));
        ResourceLoad.SaveJson(new AssetTotalInfo { needReleaseAsset = [new AssetInfo { bundleName = name }] }, Path.Combine(folder, PathConst.ASSET_INFO_FILE_NAME));
        late.ForEach(static load => load());
        Assert.Equal([1, 2, 3], File.ReadAllBytes(Path.Combine(folder, name)));
    }

    [Fact]
    public void A_notice_is_no_longer_than_a_player_would_read()
    {
        using var server = new RiddleServer { Notice = new string('w', 100_000) }; // to show millions of letters takes minutes
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        server.Updates["Release/table"] = [1, 2, 3];
        Start(server.Address);
        WaitFor(game, Update + "Answer");
        Assert.InRange(Scene.Find(Update + "Caption")!.Get<Text>().Content.Length, 100, 1000);
    }

    [Fact]
    public void Nobody_is_asked_about_an_update_without_files()
    {
        using var server = new RiddleServer();
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        Start(server.Address);
        WaitFor(game, Levels);
    }

    [Fact]
    public void Without_a_server_it_starts_at_once()
    {
        using var game = new PlayedLevel("brainteaser", 1, opens: false);
        Start("");
        game.RunFrames(10);
        Assert.NotNull(Scene.Find(Levels));
        Assert.Equal($"{GameCard.Get("brainteaser").Levels}", Scene.Find(Levels)!.FindAll<Button>(In.Children)[^1].Object.Children[1].Get<Text>().Content);
    }

    [Theory]
    [InlineData("silent")]
    [InlineData("lying")]
    [InlineData("gone")]
    public void With_a_bad_server_it_starts_with_what_is_installed(string manner)
    {
        using var server = new ResourceServer();
        server.Manners["silent"] = new Manner { LateMs = 100_000 };
        server.Manners["lying"] = new Manner { Lie = "<html>Welcome to the hotel's network</html>"u8.ToArray() };
        server.Manners["gone"] = new Manner { Status = 404 };
        using var game = new PlayedGame { WaitsForWork = false };
        Assets.Folder = Content.Packed;
        Start(server.Address + manner);
        for (var frame = 0; Scene.Find(Levels) == null; frame++)
        {
            Assert.True(frame < 1200, "It hasn't started after twenty seconds.");
            game.RunFrames();
            Thread.Sleep(1); // so that the server can answer
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void The_clients_switch_for_music_holds_here_too(int isOn)
    {
        using var game = new PlayedGame();
        Assets.Folder = Content.Packed;
        Preferences.SetInt("Music", isOn);
        Start("");
        game.RunFrames(10);
        Assert.Equal(isOn == 1, game.Record(1).Max(MathF.Abs) > 0);
    }

    [Fact]
    public void It_speaks_the_language_of_the_clients_settings()
    {
        using var game = new PlayedGame();
        Assets.Folder = Content.Packed;
        Preferences.SetText("Language", "zh");
        Start("");
        game.RunFrames(10);
        Assert.Equal("鸭子的谜题", Scene.Find(Levels + "/Title")!.Get<Text>().Content);
    }

    private static void Start(string server)
    {
        Folders.Package = Content.Packed + ".package";
        AssetsUpdator.OtherServer = server;
        Scene.Create(Assets.Get<SceneObject>("casualgame/brainteaser/app/app.template")).Name = "Riddles";
    }

    private static void WaitFor(PlayedLevel game, string path)
    {
        for (var frame = 0; Scene.Find(path) == null; frame++)
        {
            Assert.True(frame < 900, $"There is no \"{path}\". Errors: {string.Join('\n', game.Errors)}");
            game.RunFrames();
        }
    }
}
