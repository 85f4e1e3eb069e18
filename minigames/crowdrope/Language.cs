using Engine;
using Vesk.MiniGameBase;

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

    public void Translate() => Get<Text>().Content = Translations.AreChinese ? word.CN : word.EN;

    protected override void OnStart() => Translate();
}
