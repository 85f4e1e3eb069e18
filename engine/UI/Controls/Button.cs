namespace Engine;

/// <summary>Tells when it is clicked.</summary>
public class Button : Control, IPointerClick, ISubmit
{
    public Event Clicked = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsInteractable)
            Clicked.Raise();
    }

    public virtual void OnSubmit(PointerEvent pointer)
    {
        if (!IsInteractable)
            return;

        Flash();
        Clicked.Raise();
    }
}
