using System.Numerics;
using Engine;
using Scripting;
using War.UI;

namespace War.Script;

/// <summary>A panel for developers: a list of buttons that call functions of scripts. Hidden, it waits far outside the screen.</summary>
public sealed class DebugAction : Component
{
    public Vector3 orginPos = new(10_000);

    [NotStored]
    public bool showState;

    private readonly Dictionary<string, Action> actions = [];
    private ScrollTable? list;

    public void Register(string name, Action func) => actions[name] = func;

    public void Unregister(string name) => actions.Remove(name);

    /// <param name="data">Records with a "name": what the buttons say, and which action they call.</param>
    public void UpdateList(ScriptTable data)
    {
        if (!showState || list == null)
            return;

        list.data = data;
        list.Refresh(0, -1);
    }

    public void Show() => Switch(on: true, Vector3.Zero);

    public void Close() => Switch(on: false, orginPos);

    protected override void OnCreate()
    {
        Object.GetChild("closeBtn").Get<Button>().Clicked.Add(Close);
        var content = Object.FindChild("Bg/root/List/Viewport/Content");
        if (content == null)
            return;

        list = content.Get<ScrollTable>();
        list.onItemRenderCS = ShowItem;
    }

    protected override void OnEnable()
    {
        if (list != null)
            list.Refresh(0, -1);
    }

    protected override void OnDestroy() => actions.Clear();

    private void ShowItem(ScrollItem item, int index, ScriptTable? data)
    {
        LabelOf(item).Content = data?.Find<string>("name") ?? "";
        item.InvokeFunc = Call;
    }

    private void Call(string name, object item)
    {
        if (name == "onBtnEvent" && actions.TryGetValue(LabelOf((ScrollItem)item).Content, out var action))
            action();
    }

    /// <summary>Who has moved the panel aside finds it there when it is shown once more.</summary>
    private void Switch(bool on, Vector3 place)
    {
        if (showState == on)
            return;

        showState = on;
        Transform.LocalPosition = place;
    }

    private static Text LabelOf(ScrollItem item) => (Text)item.Get("desc")!;
}
