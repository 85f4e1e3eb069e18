using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.UI;

namespace MiniGames.Tests.BrainTeaser;

public sealed class PanelTests : GameTest
{
    private sealed class Endless : ADSDK;

    private static GameDataMgr Data => GameDataMgr.Instance;

    [Fact]
    public void What_is_bought_or_given_is_kept_at_once()
    {
        using var game = Play<BrainTeaserEnter>();
        Data.Money = 170;
        Preferences.SetInt("LoginYear", 2020); // he isn't new here
        GoTo(game, "Btn_Home");
        game.Save("sign-in"); // the first visit of a day leads there
        Press("Btn_Get");
        Assert.Equal((1, 1, true), (Data.Bulb, Data.SignCount, SignInPanel.SecondsToNext > 0));
        game.Run(2);
        game.Save("signed-in");
        Press("Btn_GetDouble"); // there are no adverts to pay with
        Assert.Equal(1, Data.Bulb);
        Press("Btn_Return");
        game.Run(0.5f);
        game.Save("main");

        Press("Btn_Shop");
        game.Run(0.5f);
        game.Save("shop");
        Press("Btn_GetByMoney3");
        Assert.Equal((10, 4), (Data.Money, Data.Bulb));
        Press("Btn_GetByMoney3"); // too dear
        Press("Btn_GetByAd");
        Assert.Equal((10, 4), (Data.Money, Data.Bulb));
        game.Run(2);
        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
    }

    [Fact]
    public void Levels_and_settings_can_be_chosen()
    {
        using var game = Play<BrainTeaserEnter>(level: 7);
        GoTo(game, "Btn_Home", "Btn_Level");
        game.Save("levels");
        Assert.False(Scene.Find("9")!.Get<Button>().IsInteractable);
        Assert.True(((UiRect)Scene.Find("Content")!.Transform).Rect.Height > 12 * 164); // all rows can be reached
        GoTo(game, "5");
        Assert.Equal((5, 6, "Level5(Clone)"), (Data.LevelIndex, Data.PassedIndex, LevelMgr.Instance.curLevel!.Name));
        Assert.Equal(5, BrainTeaserEnter.Instance.levelId); // which the host asks for

        GoTo(game, "Btn_Home", "Btn_Setting");
        Press("Btn_Spanish");
        Press("Btn_Sound");
        game.Run(0.2f);
        game.Save("settings");
        GoTo(game, "Btn_Close", "Btn_Start");
        Assert.Equal((LanguageType.es_es, false), (ResourceLoad.CurLang, Data.MuteSound));
        Assert.Equal("¿Quién llegó primero?", Scene.Find("Text_Title")!.Get<Text>().Content);
        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
    }

    [Fact]
    public void The_top_bar_of_the_home_screen_never_comes_too_late()
    {
        using var game = Play<BrainTeaserEnter>();
        UIManager.Instance.OpenSafe<TopBarPanel>(UIDefine.TopBarPanel, UILayer.top);
        game.Game.Reset();
        game.Run(1);
        Assert.Null(Scene.Find(UIDefine.TopBarPanel));
    }

    [Fact]
    public void Hints_cost_a_bulb_and_lead_to_skipping()
    {
        using var game = Play<BrainTeaserEnter>(level: 3);
        Press("Btn_Hint"); // it isn't ripe yet
        Assert.Null(Scene.Find("Txt_Hint"));
        Data.Bulb = 1;
        Press("Btn_Hint");
        game.RunFrames();
        game.Save("hint");
        Assert.Equal((0, "Three steps. The first is the door."), (Data.Bulb, Scene.Find("Txt_Hint")!.Get<Text>().Content));
        Assert.Null(Scene.Find("Btn_Skip"));
        game.Run(41);
        Press("Btn_Skip");
        game.RunToEnd(5);
        Assert.Equal((true, 0, 3), (game.Won, Data.Money, Data.PassedIndex));
    }

    /// <summary>A hint there lets things blink for a moment.</summary>
    [Fact]
    public void Who_finds_nothing_for_long_can_skip_as_long_as_he_likes()
    {
        using var game = Play<BrainTeaserEnter>(level: 13);
        game.Run(41);
        Press("Btn_Hint");
        game.Run(5);
        Press("Btn_Skip");
        game.RunToEnd(5);
        Assert.True(game.Won);
    }

    /// <summary>After each miss, the level begins again by itself.</summary>
    [Fact]
    public void Who_goes_on_missing_gets_a_hint_and_keeps_it()
    {
        using var game = Play<BrainTeaserEnter>(level: 16);
        var finger = new Finger(game, level: 16);
        finger.Do("-3,4 3 -3,4 3 -3,4 3 -3,4 3 -3,4 3");
        Press("Btn_Hint");
        Assert.NotNull(Scene.Find("Txt_Hint"));
        finger.Do("-3,4 3");
        Assert.NotNull(Scene.Find("Txt_Hint"));
        game.Game.Reset();
        Assert.Null(Scene.Find("Txt_Hint"));
    }

    [Fact]
    public void Buttons_wait_while_an_answer_is_judged()
    {
        using var game = Play<BrainTeaserEnter>(level: 6);
        Data.Bulb = 1;
        new Finger(game, level: 6).Do("-1,1>-1,-3");
        Press("Btn_Hint");
        Assert.Equal(1, Data.Bulb);
        game.Run(3);
        Press("Btn_Hint");
        Assert.Equal(0, Data.Bulb);
    }

    [Fact]
    public void An_advert_that_ends_after_its_game_rewards_nobody()
    {
        using var game = Play<BrainTeaserEnter>();
        ADCenter.Instance.AddSDK(new Endless());
        Data.Bulb = 1;
        Press("Btn_Hint");
        game.Run(41);
        Press("Btn_Skip");
        game.Game.Close();
        ADCenter.Instance.CallDidGameRewardADEvent(ADCenter.ADEvent.CallFinish, null, isReport: false);
        Assert.Empty(game.Errors);
    }

    private static void GoTo(PlayedLevel game, params ReadOnlySpan<string> buttons)
    {
        foreach (var button in buttons)
        {
            Press(button);
            game.Run(0.5f);
        }
    }

    private static void Press(string button)
    {
        var found = Scene.Find(button);
        if (found != null)
            found.Get<Button>().Clicked.Raise();
    }
}
