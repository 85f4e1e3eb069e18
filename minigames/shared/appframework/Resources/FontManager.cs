using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>With which materials texts are drawn in each language.</summary>
public sealed class FontManager : DataAsset
{
    public List<FontGroup> _fontList = [];

    public sealed class FontGroup
    {
        public string key = "";
        public List<FontLanguageItem> languageItems = [];

        /// <summary>Null if this language has none of its own.</summary>
        public FontLanguageItem? Find(LanguageType language) => languageItems.Find(item => item.languageType == language);
    }

    public sealed class FontLanguageItem
    {
        public LanguageType languageType;
        public List<Material> fontMats = [];
    }

    public static FontManager Instance => Statics<State>.Now.Fonts;

    public static void Load(FontManager fonts) => Statics<State>.Now.Fonts = fonts;

    public FontGroup? Find(string key) => _fontList.Find(group => group.key == key);

    [OutlivesGame]
    private sealed class State
    {
        public FontManager Fonts = new();
    }
}
