using Engine;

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
    public static void Refresh()
    {
        foreach (var component in Scene.FindAll<Component>())
            if (component is ITranslated words)
                words.Translate();
    }
}
