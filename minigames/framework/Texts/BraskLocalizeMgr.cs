using Engine;

namespace BraskG;

/// <summary>Knows a game's texts in each language, by their keys.</summary>
[Order(-53)]
public abstract class BraskLocalizeMgr<TGame> : BraskSceneSingleton<TGame, BraskLocalizeMgr<TGame>> where TGame : BraskGame<TGame>
{
    private const string Missing = "Error";

    /// <summary>The table: keys in the first column, then one column for each language. In texts, "^" means a comma.</summary>
    public TextAsset? LanguageCsv;

    /// <summary>Whether a script has loaded the table.</summary>
    [NotStored]
    public bool fromLua;

    private readonly Dictionary<string, Dictionary<string, string>> languageDic = [];
    private Dictionary<string, string>? currentLanguageDic;

    /// <summary>When there are texts, or others.</summary>
    public event Action? onLanguageCsvLoaded;

    internal bool HasTexts => currentLanguageDic != null;

    public string GetTranslate(string key) => Find(key) ?? Missing;

    /// <summary>Puts the arguments in the places of {0}, {1} …; without enough of them, the text stays as it is.</summary>
    public string GetTranslateFormat(string key, List<string> args)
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
    public void ChangeLanguage(string name)
    {
        if (!languageDic.TryGetValue(name, out var texts))
            return;

        currentLanguageDic = texts;
        BraskGame<TGame>.Instance!.Language = name;
        onLanguageCsvLoaded?.Invoke();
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

    /// <summary>The table's name for the player's language.</summary>
    protected virtual string CodeOf(Language language) => language is Engine.Language.Chinese or Engine.Language.ChineseSimplified ? "zh" : "en";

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
            game.Language = CodeOf(Device.Language);
        currentLanguageDic = languageDic.GetValueOrDefault(game.Language);
        onLanguageCsvLoaded?.Invoke();
    }

    private void Load()
    {
        languageDic.Clear();
        var table = DataTable.Read(LanguageCsv != null ? LanguageCsv.Text : "");
        for (var column = 1; column < table.Columns.Length; column++)
            AddLanguage(table, column);
    }

    private void AddLanguage(DataTable table, int column)
    {
        var name = table.Columns[column];
        var texts = new Dictionary<string, string>();
        if (!languageDic.TryAdd(name, texts))
        {
            Log.Error($"add exist language to dic：{name}");
            return;
        }

        foreach (var row in table.Rows)
            if (!texts.TryAdd(row[0], row[column].Replace('^', ',')))
                Log.Warning($"{name} language exist key :{row[0]}");
    }

    private string? Find(string key)
    {
        var text = currentLanguageDic?.GetValueOrDefault(key);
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
    public void SetTextFromCS(string str) => text!.Content = str;

    protected override void OnStart()
    {
        if (text == null)
            text = Get<Text>();
        BraskGame<TGame>.RegisterOnAsyncInited(Join);
    }

    protected override void OnDestroy()
    {
        if (texts != null)
            texts.onLanguageCsvLoaded -= SetTextFromKey;
    }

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
