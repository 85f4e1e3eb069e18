using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>The game's texts: a line for each key, a column for each language.</summary>
public sealed class LanguageConfig : BaseConfig
{
    private Dictionary<string, Dictionary<Language, string>>? keyDic;

    /// <summary>Null if there is no such text. Of several equal keys, and of several equal columns, the first counts.</summary>
    public string? GetString(string key, Language language)
    {
        if (keyDic == null)
            Import();
        return keyDic!.TryGetValue(key, out var texts) && texts.TryGetValue(language, out var text) ? text : null;
    }

    public override void ReSet(List<string> headContents, List<List<string>> data)
    {
        keyDic = [];
        var languages = headContents.Skip(1).Select(Enum.Parse<Language>).ToArray();
        foreach (var cells in data)
        {
            if (keyDic.ContainsKey(cells[0]))
                continue;

            var texts = keyDic[cells[0]] = [];
            for (var i = 0; i < Math.Min(languages.Length, cells.Count - 1); i++)
                texts.TryAdd(languages[i], cells[i + 1]);
        }
    }
}

/// <summary>Speaks the player's language.</summary>
public sealed class LocalizationManager : Component
{
    public LanguageConfig languageConfig = null!;

    public static LocalizationManager Instance => Scene.Get<LocalizationManager>();

    public string GetString(string key) => languageConfig.GetString(key, AppData.Instance.systemLanguage) ?? key;
}

/// <summary>Fills the text on its object, again whenever the language changes.</summary>
public sealed class LocalizationText : Component, ITranslated
{
    public string keyStr = "";

    public void SetText(string key)
    {
        keyStr = key;
        Translate();
    }

    public void Translate() => Get<Text>().Content = LocalizationManager.Instance.GetString(keyStr);

    protected override void OnEnable() => Translate(); // what was hidden has missed the change
}
