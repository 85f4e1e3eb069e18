using Engine;
using Vesk.MiniGameBase;

namespace Vesk.Lang;

/// <summary>Texts by key, from a table with a column for each language.</summary>
[OutlivesGame]
public sealed class LanguageMgr
{
    private static readonly string[] known =
        ["English", "Portuguese", "Japanese", "Russian", "Finnish", "German", "French", "Thai", "Indonesian", "Spanish", "Korean"];

    private readonly Dictionary<(string Language, string Key), string> texts = [];
    private readonly List<Action> waiting = [];

    public static LanguageMgr Instance => Statics<LanguageMgr>.Now;

    /// <summary>The language in use, by its English name.</summary>
    public string currentArea { get; private set; } = "";

    public bool IsDone { get; private set; }

    /// <summary>Has each <see cref="LangText"/> filled, as soon as there are texts.</summary>
    public void Init() => LangText.regist_action = text => RegisterCB(() => SetText(text));

    /// <param name="s">Lines of cells between commas: first the languages, then a key with its texts.</param>
    /// <param name="t">The language to use.</param>
    public void Parsing(string s, string t)
    {
        currentArea = t;
        var lines = s.Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries);
        var languages = lines.Length > 0 ? lines[0].Split(',') : [];
        foreach (var line in lines.Skip(1))
        {
            var cells = line.Split(',');
            for (var i = 1; i < Math.Min(cells.Length, languages.Length); i++)
                if (known.Contains(languages[i]))
                    texts.TryAdd((languages[i], cells[0]), cells[i]);
        }

        IsDone = true;
        foreach (var callback in waiting.ToArray())
            callback();
        waiting.Clear();
    }

    public string Lang(string key) => texts.GetValueOrDefault((currentArea, key), "");

    /// <summary>Calls back when there are texts: at once, or later.</summary>
    public void RegisterCB(Action cb)
    {
        if (IsDone)
            cb();
        else
            waiting.Add(cb);
    }

    public void SetText(LangText lt)
    {
        if (lt == null)
            return;

        if (lt.Object.Find<Text>() is var text && text != null)
            text.Content = Lang(lt.key);
        else if (lt.Object.Find<TextMesh>() is var mesh && mesh != null)
            mesh.Content = Lang(lt.key);
    }
}

/// <summary>Fills the text of its object with that of a key.</summary>
public sealed class LangText : Component
{
    public string key = "";

    public static Action<LangText>? regist_action
    {
        get => Statics<State>.Now.Register;
        set => Statics<State>.Now.Register = value;
    }

    protected override void OnCreate()
    {
        if (Object.Find<Text>() == null && Object.Find<TextMesh>() == null)
            Log.Error($"{this}: there is no text to fill.");
        else
            regist_action?.Invoke(this);
    }

    [OutlivesGame]
    private sealed class State
    {
        public Action<LangText>? Register;
    }
}
