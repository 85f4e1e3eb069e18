using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class NorthTexts : BraskLocalizeMgr<North>;

public sealed class NorthText : BraskLocalizer<North>;

public sealed class TextTests : EngineTest
{
    private readonly NorthTexts texts;
    private readonly Text label;

    public TextTests()
    {
        Write("texts.csv", "remark\r\nkey,en,en,zh\r\nlevel,Level\u2028{0}^ {1},x,关卡\r\nwin,Won,x,赢\r\nwin,Again,x,x\r\ntoo,few\r\n\r\n");
        Games.Open<North, NorthEntry>();
        texts = Scene.Create("Texts").Add<NorthTexts>();
        texts.LanguageCsv = Assets.Get<TextAsset>("texts.csv");
        label = Scene.Create("Label").Add<Text>();
        label.Add<NorthText>().key = "win";
    }

    [Fact]
    public void Texts_follow_the_language()
    {
        Play.RunFrames(5);
        Assert.Equal("Won", label.Content);
        texts.ChangeLanguage("zh"); // the column that stands twice hasn't moved it
        Assert.Equal("赢", label.Content);
        texts.ChangeLanguage("fr");
        Assert.Equal("zh", North.Instance!.Language);
        Vesk.MiniGameBase.Translations.Refresh(); // the player's is English
        Assert.Equal("Won", label.Content);
        War.Common.GameSchemeProxy.OnGetUseLang = static () => "zh"; // though his device is English
        Vesk.MiniGameBase.Translations.Refresh();
        Assert.Equal("赢", label.Content);

        label.Object.DestroyNow();
        texts.ChangeLanguage("en");
        Assert.Equal("Level\u20281, 2", texts.GetTranslateFormat("level", ["1", "2"]));
        Assert.Equal("Level\u2028{0}, {1}", texts.GetTranslateFormat("level", ["1"]));
        Assert.Equal(["add exist language to dic：en"], Play.Errors);
        Assert.Equal("Error", texts.GetTranslate("too"));
        Assert.Equal("Error", texts.GetTranslate(null));

        North.Instance.Object.DestroyNow();
        texts.AddLanguage("fr");
        texts.AddTextToDic("lost", ["Lost", "输", "Perdu"]);
        texts.ChangeLanguage("fr");
        Assert.Equal("Perdu", texts.GetTranslate("lost"));
    }

    [Fact]
    public void A_text_that_was_just_made_can_be_written()
    {
        var score = Scene.Create("Score").Add<Text>();
        score.Add<NorthText>().SetTextFromCS("12");
        Assert.Equal("12", score.Content);
    }

    [Fact]
    public void Scripts_load_and_change_texts()
    {
        texts.InitFromLua();
        texts.RewriteFromLua("win", "Hooray");
        texts.RewriteFromLua("new", "?");
        Play.RunFrames(5);
        Assert.Equal("Hooray", label.Content);
        texts.ChangeLanguage("en");
        Assert.Equal("Won", label.Content);
        Assert.Contains("no such key to rewrite : new", Play.Errors);
    }
}
