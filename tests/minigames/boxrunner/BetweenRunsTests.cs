using System.Text;
using BoxRunner;
using Engine;
using Peers;
using App = BoxRunner.App;
using Box = BoxRunner.Box;

namespace MiniGames.Tests.BoxRunner;

/// <summary>What there is to do between runs, where it is offered: the merge board, looks, gifts and red packets.</summary>
public sealed class BetweenRunsTests : GameTest, IDisposable
{
    private static AppData Data => AppData.Instance;

    private static List<Box> Boxes => AirportManager.Instance.layoutBox.boxes;

    public void Dispose()
    {
        Preferences.DeleteAll(); // the next test begins as a new player
        Preferences.Save();
    }

    [Fact]
    public void Equal_pieces_merge_and_give_a_brick()
    {
        using var game = PlayWith(merge: true);
        game.Tap("BuyTankBtn");
        game.Run(0.5f);
        var (first, second) = (Boxes.Find(box => !box.IsEmpty)!, Boxes.FindLast(box => !box.IsEmpty)!);
        Drag(game, second, first);
        Assert.Equal((2, true), (first.GetId(), second.IsEmpty));
        Assert.Equal((2, 1, 19ul), (Data.curMaxTankLevel, Data.curTankCount, TimeMergeManager.Ins.timeMergeData.curCreateCount));
        Assert.Equal(Boxes.Select(box => box.GetId()), Data.airIds);

        game.Tap("StartBtn");
        game.Tap("StartBtn"); // once is enough
        game.Run(1);
        Assert.Equal(1, PlayerControl.instance.showCount);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Pieces_move_change_places_and_are_thrown_away()
    {
        using var game = PlayWith(merge: true);
        Data.airIds = [1, 2, .. Enumerable.Repeat(AppData.EmptySlot, 10)];
        AirportManager.Instance.LoadAirportInfo();
        game.Run(0.5f);

        Drag(game, Boxes[0], Boxes[5]);
        Assert.Equal([AppData.EmptySlot, 2, 1], [Boxes[0].GetId(), Boxes[1].GetId(), Boxes[5].GetId()]);
        Drag(game, Boxes[5], Boxes[1]);
        Assert.Equal([1, 2], [Boxes[1].GetId(), Boxes[5].GetId()]);
        game.Drag(Boxes[5].Piece!.Object.Path, "DelArea");
        game.Drag(Boxes[1].Piece!.Object.Path, "Money"); // not a place for it
        game.RunFrames(2);
        Assert.Equal([1], Data.airIds.FindAll(id => id != AppData.EmptySlot));
        Assert.False(Boxes[1].IsEmpty);

        Data.airIds = [.. Enumerable.Repeat(3, 12)];
        AirportManager.Instance.LoadAirportInfo();
        game.Tap("BuyTankBtn");
        game.RunFrames(2);
        Assert.NotNull(Scene.Find("TipDlg")); // there is no room
        Assert.Equal(20ul, TimeMergeManager.Ins.timeMergeData.curCreateCount);
    }

    [Theory]
    [InlineData(3, 13, 65, 6, 2)] // seven seconds were left
    [InlineData(0, 0, 19, 0, 1)]
    [InlineData(18, 5, 1000, 20, 0)]
    [InlineData(3, 13, -500, 3, 20)] // somebody has set the clock back
    public void Charges_come_back_while_nobody_plays(int charges, int begunBefore, int away, int then, int left)
    {
        using var game = PlayWith(merge: true);
        var timer = TimeMergeManager.Ins;
        timer.timeMergeData.curCreateCount = (ulong)charges;
        timer.timeMergeData.startMergeRecoveryTime = (ulong)(1_000_000 - begunBefore);
        timer.CheckTime((ulong)(1_000_000 + away));
        Assert.Equal(((ulong)then, (ulong)left), (timer.timeMergeData.curCreateCount, timer.curTimeCount));
    }

    [Theory]
    [InlineData(250, 0, false)]
    [InlineData(350, 50, true)]
    public void Looks_are_bought_with_coins(double coins, double left, bool owns)
    {
        using var game = PlayWith(redPackets: true);
        Data.moneyNum = coins;
        game.Tap("BtnSkin");
        game.Run(0.5f);
        game.Tap("skinBtn2");
        game.Tap("BtnMoney");
        Assert.Equal((owns ? left : coins, owns, owns ? 2 : 0), (Data.moneyNum, Data.lockPlayerBool[2], Data.nowPlayerId));

        game.Tap("ClostBtn");
        game.Run(0.5f);
        Assert.Equal(owns, PlayerControl.instance.playerList[2].Active);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_look_that_the_player_has_is_put_on_again()
    {
        using var game = PlayWith(redPackets: true);
        (Data.lockPlayerBool[2], Data.nowPlayerId) = (true, 2);
        game.Tap("BtnSkin");
        game.Run(0.5f);
        game.Tap("skinBtn0");
        Assert.Equal(2, Data.nowPlayerId); // only tried on
        game.Tap("BtnPutOn");
        Assert.Equal(0, Data.nowPlayerId);
        Assert.Null(Scene.Find("BtnPutOn"));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Each_day_brings_one_gift()
    {
        using var game = PlayWith(redPackets: true);
        foreach (var (coins, hasKnight) in new[] { (200, false), (200, true), (700, true), (900, true) })
        {
            game.Tap("SignInBtn");
            game.Run(0.5f);
            game.Tap("GetBtn");
            game.RunFrames();
            Assert.Null(Scene.Find("GetBtn"));
            Assert.Equal((coins, hasKnight), (Data.moneyNum, Data.lockPlayerBool[3]));
            game.Run(2); // the coins fly
            game.Tap("ClostBtn");
            game.Run(0.5f);
            Data.myTime = "yesterday";
        }

        Assert.Equal("900", TopMoney.instance.moneyNum.Content);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Adverts_double_coins_but_no_figure()
    {
        using var game = PlayWith(redPackets: true);
        App.Instance.isShowAdverts = true;
        foreach (var coins in new[] { 400, 400, 1400 })
        {
            game.Tap("SignInBtn");
            game.Run(0.5f);
            game.Save($"gift-{coins}");
            game.Tap(Scene.Find("AdGetBtn") != null ? "AdGetBtn" : "GetBtn");
            Assert.Equal(coins, Data.moneyNum);
            UIManager.Instance.GetDlg<SignInDlg>()!.AdBack(success: true); // it has been taken
            Assert.Equal(coins, Data.moneyNum);
            game.Run(2);
            game.Tap("ClostBtn");
            game.Run(0.5f);
            Data.myTime = "yesterday";
        }

        Assert.True(Data.lockPlayerBool[3]);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Red_packets_are_counted_and_have_a_worth()
    {
        using var game = PlayWith(redPackets: true);
        game.Tap("BtnCDPacket");
        game.Run(0.5f);
        game.Save("packets");
        game.Tap("BtnExit");
        game.Run(0.5f);
        game.Tap("BtnCDPacket"); // too early
        game.Run(2);
        Assert.Equal(10, Data.redPacketNum);
        Data.redPacketNum = 12345;
        game.Tap("BtnTixian");
        game.Run(0.5f);
        var dialog = UIManager.Instance.GetDlg<TixianDlg>()!;
        Assert.Equal("About 1.23 yuan", dialog.lPrice.Content);
        game.Tap("BtnTab1"); // where nothing is chosen yet
        game.Tap(dialog.BtnTixian.Object.Path);
        game.RunFrames(2);
        Assert.Equal("Please choose an amount.", UIManager.Instance.GetDlg<TipDlg>()!.tip.Content);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_way_back_leads_to_the_board()
    {
        using var game = Play<BoxRunnerEnter>();
        Assert.True(PlayerControl.instance.gameStart); // the first run begins by itself
        game.Tap("SetBtn");
        game.Run(0.5f);
        Assert.False(PlayerControl.instance.gameStart);
        game.Tap("ClostBtn");
        game.Run(0.5f);
        Assert.True(PlayerControl.instance.gameStart);
        game.Tap("SetBtn");
        game.Run(0.5f);
        RunDlg.instance.AddScore(); // he comes upon a brick as he stops
        game.Tap("BtnToMain");
        game.Run(1);
        Assert.Equal((false, true), (PlayerControl.instance.gameStart, MainLayer.instance.Object.Active));
        game.Tap("StartBtn");
        game.Run(1);
        Assert.True(PlayerControl.instance.gameStart);
        game.Tap("SetBtn");
        game.Run(0.5f);
        game.Tap("BtnToMain");
        game.Run(1);
        game.Tap(MainLayer.instance.Object.Path + "/SetBtn");
        game.Run(0.5f);
        game.Tap("BtnQuit");
        Assert.Equal(1, game.Closes);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(200, true, "")]
    [InlineData(404, false, "")]
    [InlineData(0, true, "refused")]
    public void Statistics_are_posted(int status, bool answers, string error)
    {
        using var server = new ResourceServer { Manners = { [""] = new Manner { Status = status == 404 ? 404 : null } } };
        using var game = PlayWith();
        var sender = HTTP.Instance;
        sender.url = status == 0 ? "http://127.0.0.1:9/api/Statical/index" : server.Address + "api/Statical/index";
        LevelResponse? answer = null;
        sender.Send<LevelResponse>(RPC.RPCLevel, new LevelRequest { startLevel = "4" }, given => answer = given); // what is posted comes back
        game.Run(1);
        Assert.Equal(answers, answer != null);
        Assert.Equal(error.Length > 0, answer?.error.Length > 0);
        Assert.Equal(status == 0 ? [] : ["api/Statical/index"], server.Asked);
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("{\"moneyNum\":7}", 7)]
    [InlineData("{\"moneyNum\":7,\"nowPlayerId\":9}", 0)]
    [InlineData("{\"moneyNum\":7,\"airIds\":[0,1,1,1,1,1,1,1,1,1,1,1]}", 0)]
    [InlineData("{\"moneyNum\":7", 0)]
    public void Damaged_records_begin_anew(string stored, double coins)
    {
        using var game = new PlayedLevel("boxrunner", 1, opens: false);
        Preferences.SetText("AppData", stored);
        game.Open();
        game.Load();
        Assert.Equal((coins, 111, 12), (Data.moneyNum, Data.maxLv, Data.airIds.Count));
    }

    [Theory]
    [InlineData(999.9, "999")]
    [InlineData(1000, "1K")]
    [InlineData(1234, "1.2K")]
    [InlineData(1_999_999, "1.9M")]
    [InlineData(1_999_999_999, "1.9B")]
    [InlineData(1e30, "")]
    public void Large_numbers_are_short(double number, string text) => Assert.Equal(text, UIManager.SetNumGUI(number));

    [Fact]
    public void Tables_begin_again_and_take_the_first_of_equals()
    {
        var levels = new LevelInfoConfig { Table = new TextAsset("id,map\n1,\"3,x,1;2,1,2\",1,2,3,4\n2,\"0,1,0\",1,1,1,1"u8.ToArray()) };
        Assert.Equal([1, 2, 1], new[] { 1, 2, 3 }.Select(id => levels.GetInfo(id)!.id));
        Assert.Equal([new(MapCellType.Pattern_Easy, "x", true), new(MapCellType._Pattern_Start, "1", false)], levels.GetInfo(1)!.mapStrs);

        var texts = new LanguageConfig { Table = new TextAsset(Encoding.UTF8.GetBytes("Key,English,English\nYes,Yes,Aye\nYes,Sure,")) };
        Assert.Equal("Yes", texts.GetString("Yes", Language.English));
        Assert.Null(texts.GetString("Yes", Language.ChineseSimplified));
    }

    private static PlayedLevel PlayWith(bool merge = false, bool redPackets = false)
    {
        var game = new PlayedLevel("boxrunner", 1, opens: false);
        var offer = Assets.Get<SceneObject>("casualgame/boxrunner/template/br1.template").Get<App>(In.AllChildren);
        (offer.isShowMerge, offer.isShowRedPacket, offer.startsAtOnce) = (merge, redPackets, false);
        game.Open();
        game.Load();
        game.Run(1);
        return game;
    }

    private static void Drag(PlayedLevel game, Box from, Box to)
    {
        game.Drag(from.Piece!.Object.Path, to.Object.Path);
        game.Run(0.7f);
    }
}
