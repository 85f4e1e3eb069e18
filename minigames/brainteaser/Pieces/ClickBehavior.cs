using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Tells when it is tapped: pressed and let go on the same object.</summary>
public sealed class ClickBehavior : Component, IHandled
{
    public int id = -1;

    public Action<SceneObject>? CallBack { get; set; }

    protected override void OnMouseClick()
    {
        if (Enabled)
            CallBack?.Invoke(Object);
    }
}

/// <summary>A button that stands among the things of a scene.</summary>
public sealed class SceneButton : Component, IHandled
{
    public Event Clicked = new();

    public bool Interactable { get; set; } = true;

    protected override void OnMouseClick()
    {
        if (Enabled && Interactable)
            Clicked.Raise();
    }
}
