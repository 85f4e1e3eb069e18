using Engine;

namespace War.UI;

/// <summary>Tells single clicks, a moment later, from double ones.</summary>
public class DoubleClickButton : Control, IPointerClick, ISubmit
{
    private const float Patience = 0.25f;

    public ButtonClickedEvent m_OnClick = new();
    public ButtonClickedEvent m_OnDoubleClick = new();

    public ButtonClickedEvent onClick { get => m_OnClick; set => m_OnClick = value; }

    public ButtonClickedEvent onDoubleClick { get => m_OnDoubleClick; set => m_OnDoubleClick = value; }

    public void OnPointerClick(PointerEvent eventData)
    {
        if (!IsInteractable)
            return;

        if (eventData.ClickCount == 1)
            CallLater(nameof(SingleClick), Patience);
        if (eventData.ClickCount != 2)
            return;

        CancelCalls(nameof(SingleClick));
        m_OnDoubleClick.Raise();
    }

    /// <summary>Only looks pressed for a moment.</summary>
    public void OnSubmit(PointerEvent eventData)
    {
        if (IsInteractable)
            Flash();
    }

    private void SingleClick() => m_OnClick.Raise();

    public sealed class ButtonClickedEvent : Event;
}

/// <summary>Tells when it is pressed, and when it is let go.</summary>
public class PressButton : Control, ISubmit
{
    public PressEvent m_OnPress = new();
    public ExitEvent m_OnExit = new();

    public PressEvent onPress { get => m_OnPress; set => m_OnPress = value; }

    public ExitEvent onExit { get => m_OnExit; set => m_OnExit = value; }

    public override void OnPointerDown(PointerEvent eventData)
    {
        if (!IsInteractable)
            return;

        base.OnPointerDown(eventData);
        m_OnPress.Raise();
    }

    public override void OnPointerUp(PointerEvent eventData)
    {
        var wasInteractable = IsInteractable;
        base.OnPointerUp(eventData); // even then, or it would look pressed when it can be used again
        if (wasInteractable)
            m_OnExit.Raise();
    }

    /// <summary>Only looks pressed for a moment.</summary>
    public void OnSubmit(PointerEvent eventData)
    {
        if (IsInteractable)
            Flash();
    }

    public sealed class PressEvent : Event;

    public sealed class ExitEvent : Event;
}
