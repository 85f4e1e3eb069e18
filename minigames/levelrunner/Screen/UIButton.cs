using Engine;

namespace LevelRunner;

/// <summary>Tells templates of all that a pointer does to its object.</summary>
public sealed class UIButton : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick
{
    public Event PointerEnter = new();
    public Event PointerExit = new();
    public Event PointerDown = new();
    public Event PointerUp = new();
    public Event PointerClick = new();
    public Event PointerClickDouble = new();

    public void OnPointerEnter(PointerEvent pointer) => PointerEnter.Raise();

    public void OnPointerExit(PointerEvent pointer) => PointerExit.Raise();

    public void OnPointerDown(PointerEvent pointer) => PointerDown.Raise();

    public void OnPointerUp(PointerEvent pointer) => PointerUp.Raise();

    public void OnPointerClick(PointerEvent pointer)
    {
        PointerClick.Raise();
        if (pointer.ClickCount == 2)
            PointerClickDouble.Raise();
    }
}
