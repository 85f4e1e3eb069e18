using Engine;

namespace VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;

public enum UILayer
{
    bot,
    mid,
    top,
}

/// <summary>Opens the game's panels on one canvas, and closes them.</summary>
public sealed class UIManager : BaseManager<UIManager>
{
    private readonly Dictionary<string, BasePanel> panels = [];
    private readonly Dictionary<string, Action<BasePanel>> arriving = []; // what each panel on its way does when it is there
    private readonly List<Action> waiting = []; // until there is a canvas
    private SceneObject? canvas;
    private bool isOver;

    public UIManager() => ResMgr.Instance.LoadAsync<SceneObject>("UI/MainUI", Begin);

    public void Init() => EventManager.Instance.AddListener("ReFreshUI", ReFreshAll);

    /// <summary>Opens a panel; one of that name goes first.</summary>
    public void Open<T>(string name, UILayer layer, object? info = null) where T : BasePanel
    {
        Close(name);
        LoadAsync<T>(name, layer, panel =>
        {
            panel.Object.Active = true;
            panel.Open(info);
        });
    }

    /// <summary>Shows a panel that is there, or opens it.</summary>
    public void OpenSafe<T>(string name, UILayer layer, object? info = null) where T : BasePanel
    {
        if (!Show(name))
            Open<T>(name, layer, info);
    }

    /// <summary>The same as <see cref="Open{T}"/>: the host decides how soon a template is there.</summary>
    public void OpenImmediately<T>(string name, UILayer layer, object? info = null) where T : BasePanel => Open<T>(name, layer, info);

    public void OpenSafeImmediately<T>(string name, UILayer layer, object? info = null) where T : BasePanel => OpenSafe<T>(name, layer, info);

    /// <summary>Makes a panel without showing it.</summary>
    public void LoadAsync<T>(string name, UILayer layer, Action<T>? callback = null) where T : BasePanel
    {
        var isAsked = arriving.ContainsKey(name);
        arriving[name] = panel => callback?.Invoke((T)panel);
        if (!isAsked)
            WithCanvas(() => ResMgr.Instance.LoadAsync<SceneObject>("UI/" + name, template => Arrive<T>(name, layer, template)));
    }

    public bool Show(string name)
    {
        if (!panels.TryGetValue(name, out var panel))
            return false;

        panel.Object.Active = true;
        panel.Show(null);
        return true;
    }

    /// <summary>One that is still on its way doesn't come.</summary>
    public void Hide(string name)
    {
        arriving.Remove(name);
        if (!panels.TryGetValue(name, out var panel))
            return;

        panel.Object.Active = false;
        panel.Hide(null);
    }

    /// <summary>Destroys a panel. One that is still on its way doesn't come.</summary>
    public void Close(string name, object? info = null)
    {
        arriving.Remove(name);
        if (panels.Remove(name, out var panel))
            panel.Close(info);
    }

    public void Close(IEnumerable<string> names)
    {
        foreach (var name in names)
            Close(name);
    }

    public bool ReFresh(string name)
    {
        if (!panels.TryGetValue(name, out var panel))
            return false;

        panel.ReFresh();
        return true;
    }

    public bool AutoFresh(string name, bool on)
    {
        if (!panels.TryGetValue(name, out var panel))
            return false;

        panel.AutoReFresh(on);
        return true;
    }

    public void ReFreshAll()
    {
        foreach (var panel in panels.Values.ToList())
            panel.ReFresh();
    }

    public T? GetPanel<T>(string name) where T : BasePanel => panels.GetValueOrDefault(name) as T;

    public SceneObject? GetLayer(UILayer layer) => canvas != null ? canvas.FindChild(layer switch
    {
        UILayer.bot => "Bot",
        UILayer.mid => "Mid",
        UILayer.top => "Top",
        _ => "",
    }) : null;

    /// <summary>Takes something that is no panel out of the pool.</summary>
    public void Create(string name, UILayer layer, Action<SceneObject?> callBack) =>
        WithCanvas(() => Pool.Instance.Get("UI/", name, loadable: true, GetLayer(layer), callBack));

    public void Destory(SceneObject? uiObject) => Pool.Instance.Push(uiObject);

    public void OnDestroy()
    {
        isOver = true;
        panels.Clear();
        if (canvas != null)
            canvas.DestroyNow();
        Instance = null;
    }

    private void Begin(SceneObject? template)
    {
        if (template == null || isOver)
            return;

        canvas = Scene.Create(template);
        canvas.Name = "MainUI";
        Scene.Keep(canvas);
        waiting.ForEach(static action => action());
        waiting.Clear();
    }

    private void WithCanvas(Action action)
    {
        if (canvas != null)
            action();
        else
            waiting.Add(action);
    }

    private void Arrive<T>(string name, UILayer layer, SceneObject? template) where T : BasePanel
    {
        if (isOver || !arriving.Remove(name, out var callback) || template == null)
            return;

        Close(name);
        var made = Scene.Create(template, GetLayer(layer));
        made.Name = name;
        var panel = made.Get<T>();
        made.Active = false;
        panels[name] = panel;
        panel.InitComponents();
        panel.ReFresh();
        callback(panel);
    }
}
