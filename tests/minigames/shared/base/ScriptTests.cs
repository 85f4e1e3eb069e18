using ElasticRings;
using Engine;
using Engine.Tests;
using Scripting;
using TinyStaticData;
using TowerMerge;
using Vesk;
using Vesk.MiniGameBase;
using War.Base;
using War.Script;

namespace MiniGames.Tests.Base;

/// <summary>Scripts and mini-games, as the client has them: with the content in its bundles.</summary>
public sealed class ScriptTests : EngineTest
{
    private readonly ScriptState scripts;

    public ScriptTests()
    {
        Assets.Folder = Folders.Package = Content.Packed + ".package";
        AssetBundleManager.s_IsLocalRWing = true;
        Scene.Create("Loader").Add<AssetLoader>();
        scripts = LuaEnvironment.LuaState!;
        scripts.Loaders.Add(name => File.ReadAllBytes($"{Content.Packed}/scripts/minigames/{name}.lua"));
        while (!AssetLoader.IsReady)
            Play.RunFrames();
    }

    [Fact]
    public void A_script_opens_a_game_and_hears_how_it_ends()
    {
        scripts.Run("""
            local MiniGame = require "mini_game"
            said = {}
            hasSample = table.concat(MiniGame.names(), " "):find("sample") ~= nil
            MiniGame.card("sample", function(card)
                said[#said + 1] = card.Title
                game = MiniGame.open(card, 2,
                    function(won, result) said[#said + 1] = (won and "won " or "lost ") .. result[1] end,
                    function() said[#said + 1] = "closed" end)
            end)
            """);
        Play.Run(seconds: 1);
        Assert.Equal(true, scripts.Run("return hasSample")[0]);
        Assert.Equal((double)GAME_STATE.PLAYING, Convert.ToDouble(scripts.Run("return game:State()")[0]));

        Play.Tap("Coin(Clone)");
        Play.Tap("Coin(Clone)");
        scripts.Run("game:Fail() game:Close() game:Close()");
        Assert.Equal("Coin Picker, won 51, closed", scripts.Run("""return (table.concat(said, ", "):gsub("%.0", ""))""")[0]);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_game_gets_back_what_it_has_kept()
    {
        const string Begin = """require "mini_game".card("towermerge", function(card) game = require "mini_game".open(card, 1, function() end, function() end) end)""";
        scripts.Run(Begin);
        Play.Run(seconds: 2);
        Tower_Setting.Instance.Gem = 700;
        scripts.Run("game:Fail() game:Reset()");
        Play.Run(seconds: 2);
        Assert.Equal(700, Tower_Setting.Instance.Gem);
        Tower_Setting.Instance.Gem = 600;
        scripts.Run("game:Fail() game:Close()");
        scripts.Run(Begin);
        Play.Run(seconds: 2);
        Assert.Equal(600, Tower_Setting.Instance.Gem);
        scripts.Run("game:Close()");
        Assert.Empty(Play.Errors);
    }

    /// <summary>The host says once how it keeps texts, for all levels to come.</summary>
    [Theory]
    [InlineData("nil", 100)]
    [InlineData("'{\"gold\":7}'", 7)]
    public void A_game_asks_for_what_the_host_has_kept_at_each_level(string kept, long gold)
    {
        scripts.Run($"""
            asked = 0
            game = Client.ElasticRings.ElasticRingsEnter.Instance
            game:SetupNetAPI(nil, function(key, done) asked = asked + 1 done({kept}) end)
            """);
        for (var level = 1; level <= 2; level++)
        {
            scripts.Run($"""
                game:Open({level}, function(path, done) Client.War.Base.AssetLoader.LoadAssetAsync(path, nil, done) end, function() end)
                """);
            Play.Run(seconds: 1);
            Assert.Equal((GAME_STATE.PLAYING, gold), (ElasticRingsEnter.Instance.State(), ElasticRingsEnter.Instance.originData.gold));
            scripts.Run("game:Close()");
        }

        Assert.Equal(2.0, Convert.ToDouble(scripts.Run("return asked")[0]));
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData("VeskExtremeHole.VeskExtremeHoleEnter.fbgmVolume")]
    [InlineData("WheelScribble.WheelScribbleLevelEnter.guideHint_1")]
    [InlineData("Bridges.SpanSfxMgr.bgmVolume")]
    [InlineData("DrawProtectA.DrawProtectAEnter.Ftimes")]
    [InlineData("RopeRescue.RopeRescueEnter.Tips")]
    [InlineData("ThrowPort.ThrowPortEnter.bgmVolume")]
    [InlineData("CrowdRope.CrowdRopeEnter.Instance.promptStr1")]
    public void A_script_sets_how_loud_the_music_is_and_what_a_game_says(string name) =>
        Assert.Equal("0.5", $"{scripts.Run($"Client.{name} = 0.5 return Client.{name}")[0]}");

    [Theory]
    [InlineData("CartScribble.CartScribbleEnter", "25")]
    [InlineData("TowerMerge.TowerMergeEnter", "128")]
    public void A_script_finds_the_type_of_a_game(string entry, string type) =>
        Assert.Equal(type, scripts.Run($"return Client.{entry}.Instance.gameType")[0]);

    [Theory]
    [InlineData("BlobArena.BlobArenaEnter.Instance.promptStr1")]
    [InlineData("CrowdRope.CrowdRopeEnter.Instance.promptStr1")]
    [InlineData("RubberClimber.RubberClimberEnter.Instance.promptStr1")]
    [InlineData("CatchThief.CatchThiefEnter.Instance.strstr")]
    public void What_a_script_has_no_words_for_keeps_its_own(string name)
    {
        Assert.NotEqual("", scripts.Run($"return Client.{name}")[0]);
        Assert.Equal("Drag!", scripts.Run($"Client.{name} = \"Drag!\" Client.{name} = nil return Client.{name}")[0]);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_script_finds_what_a_game_says_by_itself() =>
        Assert.Equal("点击屏幕开始", scripts.Run("return Client.HookDemolition.HookDemolitionEnter.TapToStart")[0]);

    [Theory]
    [InlineData("""require("game_kit").words({ place = "levels.csv(3)", cars = "car -99" }, "cars", { car = true })""", "levels.csv(3): there is no \"-99\"")]
    [InlineData("""require("game_kit").words({ place = "levels.csv(4)", cars = "" }, "cars", { car = true })""", "levels.csv(4): there are no cars")]
    [InlineData("""require("game_kit").Rows({ found = { ["a.csv"] = "here/a.csv" }, Asset = function() return { Text = "level:int32\n1" } end }, "a", 2)""", "here/a.csv has no level 2")]
    [InlineData("""require("game_kit").Rows({ found = { ["a.csv"] = "here/a.csv" }, Asset = function() return { Text = "level:int32,time:float\n1" } end }, "a")""", "here/a.csv(2): there are 1 cells for 2 columns")]
    public void What_a_table_names_and_nobody_knows_is_told_with_file_and_line(string call, string problem) =>
        Assert.Contains(problem, Assert.Throws<ScriptException>(() => scripts.Run(call)).Message);

    [Fact]
    public void The_level_of_a_game_in_Lua_can_be_part_of_a_name()
    {
        scripts.Run("""
            local kit = require("game_kit").new("sample")
            kit:Need("%s.template", "coin")
            local game = kit:Game(function(level) name = "level" .. level end)
            require("mini_game").open({ FindEntry = function() return game end }, 2, print, print)
            """);
        Play.Run(seconds: 1);
        Assert.Equal("level2", scripts.Run("return name")[0]);
    }

    [Fact]
    public void A_table_of_a_script_can_be_a_game()
    {
        scripts.Run("""
            game = { state = 0 }
            function game:Open(level, load, tell)
                self.state, self.tell = 1, tell
                load("casualgame/sample/coin.template", function(template) self.state, self.name = 2, template.Name end)
            end
            function game:State() return self.state end
            function game:Fail() self.tell("Finish", { false, 51 }) end
            function game:Close() self.tell("Close", nil) end
            """);
        Assets.Folder = Content.Packed;
        var game = scripts.Globals.Find<IFGame>("game")!;
        var host = new GameHost(game);

        host.Open(1);
        Play.RunFrames(5);
        Assert.Equal(GAME_STATE.PLAYING, game.State());
        game.Fail();
        game.Close();
        Assert.Equal("False 51", string.Join(' ', Assert.Single(host.Results)));
        Assert.Equal(1, host.Closes);
    }

    [Fact]
    public void A_game_whose_texts_are_missing_is_played_without_them()
    {
        Assets.Folder = Content.Packed;
        scripts.Run("require \"tiny_data_mid\"");
        var game = TowerMergeEnter.Instance;
        scripts.Run("Client.TowerMerge.TowerMergeEnter.Instance.GetServerDataStr = nil"); // nor is there a record
        game.Open(1, static (path, done) => done(path.EndsWith("lang.csv", StringComparison.Ordinal) ? null : Assets.Find<EngineObject>(path)), static (_, _) => { });
        Play.Run(seconds: 1);
        Assert.Equal(GAME_STATE.PLAYING, game.State());
        Assert.Contains("towermerge/tablecsv/lang.csv", Assert.Single(Play.Errors));
        game.Close();
    }

    [Fact]
    public void A_script_hears_of_each_game_and_a_game_only_of_itself()
    {
        var heard = 0;
        using (var gone = new ScriptState())
            gone.Run("local events = Client.Vesk.MiniGameBase.EventMessager events.Instance:Register(7, error) events.RegisterEvent(7, { OnExcute = error })");
        scripts.Run("heard = 0 Client.Vesk.MiniGameBase.EventMessager.Instance:Register(7, function() heard = heard + 1 end)");
        EventMessager.Instance.Register(7, (_, _) => heard++);
        for (var game = 0; game < 2; game++)
        {
            EntryTests.OtherEnter.Instance.Open(1, (_, _) => { }, (_, _) => { });
            EventMessager.SendEvent(7, null);
            EntryTests.OtherEnter.Instance.Close();
        }

        Assert.Equal((2.0, 1), (Convert.ToDouble(scripts.Run("return heard")[0]), heard));
    }

    [Fact]
    public void Games_have_texts_in_the_language_in_use()
    {
        Assert.Equal("", TinyLang.Get(1));
        Assert.Single(Play.Errors);
        scripts.Run("require 'tiny_data_mid'");
        TinyLang.Init();
        TinyLang.ParserLangText("id,en,zh\r\n1,\"Tap, then \"\"drag\"\"\",点击\r\n20,Win,\r\n");
        Assert.True(TinyLang.LangCompleted);
        Assert.Equal("Tap, then \"drag\"", TinyLang.Get(1));
        Assert.Equal("", TinyLang.Get(3));

        War.Common.GameSchemeProxy.OnGetUseLang = () => "zh";
        Assert.Equal("点击", TinyLang.Get(1));
        Assert.Equal("Win", TinyLang.Get(20));

        var label = Scene.Create("Label").Add<Text>();
        label.Object.Add<TinyLocalizationText>().id = 20;
        Play.RunFrames();
        Assert.Equal("Win", label.Content);

        label.Object.Get<TinyLocalizationText>().id = 1;
        Assert.Equal("点击", label.Content);
        label.Object.Active = false;
        War.Common.GameSchemeProxy.OnGetUseLang = () => "en";
        label.Object.Active = true;
        Assert.Equal("Tap, then \"drag\"", label.Content);
        label.Object.Active = false;
        label.Object.Get<TinyLocalizationText>().id = 20;
        label.Object.Active = true;
        Assert.Equal("Win", label.Content);

        TinyLang.font = Font.Default;
        EntryTests.OtherEnter.Instance.Open(1, (_, _) => { }, (_, _) => { });
        EntryTests.OtherEnter.Instance.Close();
        Assert.False(TinyLang.LangCompleted); // the next game waits for its own
        Assert.Same(Font.Default, TinyLang.font); // but looks as the host wants it
    }

    [Fact]
    public void Games_can_have_a_script_state_of_their_own()
    {
        var manager = ScriptEnvManager.Instance!;
        using (var gone = new ScriptState())
            manager.SetCustomLuaState(gone);
        Assert.Null(manager.SafeDoString("return 1"));
        manager.SetCustomLuaState(scripts);
        manager.SafeDoString("Level = { Next = function(level) return level + 1 end }");
        Assert.Equal(8.0, ScriptCall.Call("Level.Next", 7)![0]);
        Assert.Throws<InvalidOperationException>(() => ScriptCall.Call("Level.Last"));
        Assert.Null(manager.SafeDoString("error('no')"));

        Scene.Create("Main").Add<LuaManager>();
        while (LuaManager.Instance!.luaState == null)
            Play.RunFrames();
        manager.Restart();
        Assert.True(manager.isSelfLuaState);
        Assert.False(scripts.IsDisposed);
        Assert.Equal(true, manager.SafeDoString("return Tiny_Data_Mid ~= nil")![0]);

        var own = manager.GetLuaState()!;
        manager.Object.DestroyNow();
        Assert.True(own.IsDisposed);
    }
}
