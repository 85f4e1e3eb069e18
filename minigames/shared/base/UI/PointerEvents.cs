using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Tells what a pointer does to its object. Templates wire what follows from it.</summary>
public abstract class PointerEvents : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick, IMove
{
    public Event PointerEnter = new();
    public Event PointerExit = new();
    public Event PointerDown = new();
    public Event PointerUp = new();
    public Event PointerClick = new();
    public Event PointerClickDouble = new();

    /// <summary>An arrow key, while it is chosen.</summary>
    public Event PointerMove = new();

    public void OnPointerEnter(PointerEvent pointer) => PointerEnter.Raise();

    public void OnPointerExit(PointerEvent pointer) => PointerExit.Raise();

    public void OnPointerDown(PointerEvent pointer) => PointerDown.Raise();

    public void OnPointerUp(PointerEvent pointer) => PointerUp.Raise();

    public void OnMove(PointerEvent pointer) => PointerMove.Raise();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        PointerClick.Raise();
        if (pointer.ClickCount == 2)
            PointerClickDouble.Raise();
    }
}
