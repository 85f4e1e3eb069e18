using Engine;
using Vesk.MiniGameBase;
using War.Common;

namespace CrowdRope;

public sealed class Word
{
    public string EN = "";
    public string CN = "";
}

/// <summary>Fills the text of its object in the player's language.</summary>
public sealed class Language : Component, ITranslated
{
    public Word word = new();

    public void Translate()
    {
        var isChinese = GameSchemeProxy.Lang.GetUseLang() is { } chosen
            ? chosen == "zh"
            : Device.Language is Engine.Language.Chinese or Engine.Language.ChineseSimplified or Engine.Language.ChineseTraditional;
        Get<Text>().Content = isChinese ? word.CN : word.EN;
    }

    protected override void OnStart() => Translate();
}
