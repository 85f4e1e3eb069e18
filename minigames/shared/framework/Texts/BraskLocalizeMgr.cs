using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>Knows a game's texts in each language, by their keys.</summary>
[Order(-53)]
public abstract class BraskLocalizeMgr<TGame> : BraskSceneSingleton<TGame, BraskLocalizeMgr<TGame>>, ITranslated where TGame : BraskGame<TGame>
{
    private const string Missing = "Error";

    /// <summary>The table: keys in the first column, then one column for each language. In texts, "^" means a comma.</summary>
    public TextAsset? LanguageCsv;

    /// <summary>Whether a script has loaded the table.</summary>
    [NotStored]
    public bool fromLua;

    /// <summary>The texts by their keys, in each language.</summary>
    public readonly Dictionary<string, Dictionary<string, string>> languageDic = [];

    /// <summary>Those that are shown now; null without any.</summary>
    [NotStored]
    public Dictionary<string, string>? currentLanguageDic;

    /// <summary>When there are texts, or others.</summary>
    public event Action? onLanguageCsvLoaded;

    internal bool HasTexts => currentLanguageDic != null;

    /// <summary>The table's name for it.</summary>
    protected virtual string PlayersLanguage => Translations.AreChinese ? "zh" : "en";

    public string GetTranslate(string? key) => Find(key) ?? Missing;

    /// <summary>Puts the arguments in the places of {0}, {1} …; without enough of them, the text stays as it is.</summary>
    public string GetTranslateFormat(string? key, List<string> args)
    {
        var text = Find(key);
        try
        {
            return text != null ? string.Format(text, [.. args]) : Missing;
        }
        catch (FormatException)
        {
            return text!;
        }
    }

    /// <summary>A language that the table doesn't have changes nothing.</summary>
    public void ChangeLanguage(string? name)
    {
        if (name == null || !languageDic.TryGetValue(name, out var texts))
            return;

        currentLanguageDic = texts;
        if (BraskGame<TGame>.Instance != null)
            BraskGame<TGame>.Instance.Language = name;
        onLanguageCsvLoaded?.Invoke();
    }

    /// <summary>Follows the player, who has chosen another language.</summary>
    public void Translate() => ChangeLanguage(PlayersLanguage);

    /// <summary>Adds a language without texts; one that is there already stays as it is.</summary>
    public void AddLanguage(string lan)
    {
        if (!languageDic.TryAdd(lan, []))
            Log.Error($"add exist language to dic：{lan}");
    }

    /// <param name="tex">A text for each language, in the order in which they were added.</param>
    public void AddTextToDic(string key, List<string> tex)
    {
        foreach (var ((language, texts), text) in languageDic.Zip(tex))
            if (!texts.TryAdd(key, text))
                Log.Warning($"{language} language exist key :{key}");
        if (tex.Count > languageDic.Count)
            Log.Warning("csv数据与字典不匹配,语言数据数量大于字典数量");
    }

    /// <summary>Loads the table before its time, in its first language.</summary>
    public void InitFromLua()
    {
        fromLua = true;
        Load();
        currentLanguageDic = languageDic.Count > 0 ? new(languageDic.Values.First()) : null;
    }

    /// <summary>Replaces a text until the language changes.</summary>
    public void RewriteFromLua(string key, string text)
    {
        if (currentLanguageDic?.ContainsKey(key) == true)
            currentLanguageDic[key] = text;
        else
            Log.Error($"no such key to rewrite : {key}");
    }

    /// <summary>The table's text, for games that keep it elsewhere than in <see cref="LanguageCsv"/>.</summary>
    protected virtual string ReadTable() => LanguageCsv != null ? LanguageCsv.Text : "";

    /// <summary>A cell as it is shown.</summary>
    protected virtual string Clean(string text) => text.Replace('^', ',');

    protected override void OnStart() => BraskGame<TGame>.RegisterOnAsyncInited(() =>
    {
        if (!fromLua)
            Begin();
        SetAysncInitBool(true);
    });

    private void Begin()
    {
        Load();
        var game = BraskGame<TGame>.Instance!;
        if (game.Language == "")
            game.Language = PlayersLanguage;
        currentLanguageDic = languageDic.GetValueOrDefault(game.Language);
        onLanguageCsvLoaded?.Invoke();
    }

    /// <summary>A column with the name of an earlier one is left out with its texts.</summary>
    private void Load()
    {
        languageDic.Clear();
        var table = DataTable.Read(ReadTable());
        var columns = new List<int>();
        for (var column = 1; column < table.Columns.Length; column++)
        {
            if (!languageDic.ContainsKey(table.Columns[column]))
                columns.Add(column);
            AddLanguage(table.Columns[column]);
        }

        foreach (var row in table.Rows)
            AddTextToDic(row[0], columns.ConvertAll(column => Clean(row[column])));
    }

    private string? Find(string? key)
    {
        var text = key != null ? currentLanguageDic?.GetValueOrDefault(key) : null;
        if (text == null)
            Log.Error(currentLanguageDic == null ? "current dic is null :" : $"get not exist key :{key}");
        return text;
    }
}

/// <summary>Shows a text of the table, in whichever language it is.</summary>
public abstract class BraskLocalizer<TGame> : Component where TGame : BraskGame<TGame>
{
    public string key = "";

    /// <summary>Where to show it; without one, on this object.</summary>
    public Text? text;

    private BraskLocalizeMgr<TGame>? texts;

    public void SetTextFromKey()
    {
        if (key != "" && texts != null)
            SetTextFromCS(texts.GetTranslate(key));
    }

    /// <summary>Shows a text that isn't in the table.</summary>
    public void SetTextFromCS(string str) => FindText().Content = str;

    protected override void OnStart()
    {
        FindText();
        BraskGame<TGame>.RegisterOnAsyncInited(Join);
    }

    protected override void OnDestroy()
    {
        if (texts != null)
            texts.onLanguageCsvLoaded -= SetTextFromKey;
    }

    private Text FindText() => text != null ? text : text = Get<Text>();

    private void Join()
    {
        if (IsDestroyed)
            return;

        texts = BraskGame<TGame>.GetMgr<BraskLocalizeMgr<TGame>>();
        if (texts == null)
            return;

        texts.onLanguageCsvLoaded += SetTextFromKey;
        if (texts.HasTexts)
            SetTextFromKey();
    }
}
