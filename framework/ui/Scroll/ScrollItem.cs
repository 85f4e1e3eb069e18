using Engine;

namespace War.UI;

/// <summary>Parts of an object, or assets, by names: how scripts reach into a template. Also an item of a <see cref="ScrollTable"/>.</summary>
public class ScrollItem : Component
{
    public List<string> names = [];
    public EngineObject?[] nodes = [];
    public SceneObject[] refers = [];
    public UiRect? uiRect;

    /// <summary>For scripts to keep what they like.</summary>
    [NotStored]
    public object? data;
    public float fdata;

    /// <summary>Hears what is delivered, and from which item.</summary>
    [NotStored]
    public Action<string, object>? InvokeFunc;

    public int Length => nodes.Length;

    /// <summary>What has that name, or null.</summary>
    public EngineObject? Get(string name) => Get(names.IndexOf(name) + 1);

    /// <param name="index">Counts from 1.</param>
    public EngineObject? Get(int index) => index > 0 && index <= nodes.Length ? nodes[index - 1] : null;

    /// <summary>For the buttons of the template, as in <c>"Clicked": [{ "target": "/", "method": "Deliver", "argument": "onBtnEvent" }]</c>.</summary>
    public void Deliver(string eName) => InvokeFunc?.Invoke(eName, this);

    protected override void OnCreate()
    {
        if (uiRect == null)
            uiRect = Transform as UiRect;
    }

    protected override void OnDestroy() => (InvokeFunc, data) = (null, null);
}
