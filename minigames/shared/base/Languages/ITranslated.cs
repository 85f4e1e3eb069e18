using Engine;
using War.Base;
using War.Common;

namespace Vesk.MiniGameBase;

/// <summary>Shows words in the player's language.</summary>
public interface ITranslated
{
    /// <summary>Fills in the words, at the start and whenever the language changes.</summary>
    void Translate();
}

/// <summary>Lets the words of an open game follow the player's language.</summary>
public static class Translations
{
    /// <summary>Whether the player reads Chinese: by his choice, or else by his device's language.</summary>
    public static bool AreChinese => GameSchemeProxy.Lang.GetUseLang() is { } chosen ? chosen == "zh" : AssetsUpdator.isCn();

    public static void Refresh()
    {
        foreach (var component in Scene.FindAll<Component>())
            if (component is ITranslated words)
                words.Translate();
    }
}
