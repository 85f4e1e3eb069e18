using System.Numerics;
using Engine;

namespace VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;

/// <summary>A screen, or a part of one, whose controls the code finds by the names of their objects.</summary>
public abstract class BasePanel : Component
{
    private readonly Dictionary<string, List<Component>> controllers = [];
    private bool autoReFresh;

    /// <summary>The button that leads out of it. In the app, Escape presses that too.</summary>
    internal virtual string? WayOut => null;

    public abstract void InitComponents();

    public virtual void ReFresh()
    {
    }

    public virtual void Open(object? info) => Show(null);

    public virtual void Close(object? info)
    {
        Hide(null);
        Object.Destroy();
    }

    public virtual void Show(object? info)
    {
    }

    public virtual void Hide(object? info)
    {
    }

    public virtual void OnButtonClick(string name)
    {
    }

    public void AutoReFresh(bool on) => autoReFresh = on;

    /// <summary>Gets to know all components of a kind. Of buttons, the first of each name tells when it is clicked.</summary>
    public void FindComponent<T>() where T : Component => FindComponent<T>(Object);

    /// <inheritdoc cref="FindComponent{T}()"/>
    public void FindComponent<T>(SceneObject owner) where T : Component
    {
        foreach (var component in owner.FindAll<T>(In.AllChildren))
        {
            var name = component.Object.Name;
            var isNew = !controllers.TryGetValue(name, out var known);
            if (isNew)
                controllers[name] = known = [];
            if (isNew && component is Button button)
                button.Clicked.Add(() => OnButtonClick(name));
            known!.Add(component);
        }
    }

    /// <returns>The last one found under that name, or null.</returns>
    public T? GetUIComponent<T>(string name) where T : Component => controllers.GetValueOrDefault(name)?.FindLast(static known => known is T) as T;

    /// <returns>One for each component under that name, null for those of other kinds.</returns>
    public List<T?>? GetUIComponents<T>(string name) where T : Component => controllers.GetValueOrDefault(name)?.ConvertAll(static known => known as T);

    /// <summary>Shows or hides the object of a name, if there is one.</summary>
    protected void Switch(string name, bool on)
    {
        if (controllers.GetValueOrDefault(name) is [var first, ..])
            first.Object.Active = on;
    }

    protected void Write(string name, string words)
    {
        var text = GetUIComponent<Text>(name);
        if (text != null)
            text.Content = words;
    }

    /// <summary>Lets a counter jump, since something has come to it.</summary>
    protected static void Jump(Image counter)
    {
        if (!Tweens.IsRunning(counter))
            counter.Transform.PunchScale(new Vector3(0.2f), 0.3f, 2).Id(counter);
    }

    protected override void OnUpdate()
    {
        if (autoReFresh)
            ReFresh();
    }
}
