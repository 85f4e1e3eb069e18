using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

public sealed class LocalizationItem
{
    public string key = "";
    public string zh_cn = "";
    public string zh_tw = "";
    public string en_us = "";
    public string es_es = "";
    public string pt_pt = "";
    public string ja_jp = "";
    public string hi_in = "";
}

/// <summary>The framework's own texts.</summary>
public sealed class Localization : DataAsset
{
    public List<LocalizationItem> configs = [];

    private static Localization All => Statics<State>.Now.Texts;

    public static void Load(Localization texts)
    {
        foreach (var (number, item) in texts.configs.Index())
            if (texts.configs.FindIndex(other => other.key == item.key) < number)
                Log.Error($"already has key: {item.key} at line {number}");
        Statics<State>.Now.Texts = texts;
    }

    public static int GetCount() => All.configs.Count;

    public static LocalizationItem GetByIndex(int index) => All.configs[index];

    /// <summary>A text in the current language; "" if nobody knows it.</summary>
    public static string GetByKey(string key)
    {
        var item = All.configs.Find(item => item.key == key);
        return item == null ? "" : ResourceLoad.CurLang switch
        {
            LanguageType.zh_cn => item.zh_cn,
            LanguageType.en_us => item.en_us,
            LanguageType.es_es => item.es_es,
            LanguageType.pt_pt => item.pt_pt,
            LanguageType.ja_jp => item.ja_jp,
            LanguageType.zh_tw => item.zh_tw,
            LanguageType.hi_in => item.hi_in,
            _ => item.zh_cn != "" ? item.zh_cn : item.en_us,
        };
    }

    public static string GetByKey(string key, params object[] args) => string.Format(CultureInfo.InvariantCulture, GetByKey(key), args);

    public static void ClearInstance() => Statics<State>.Now.Texts = new Localization();

    [OutlivesGame]
    private sealed class State
    {
        public Localization Texts = new();
    }
}
