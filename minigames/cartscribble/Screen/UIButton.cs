using Engine;

namespace CartScribble;

/// <summary>Tells what the pointer does to it. How it looks when it is pressed is up to the <see cref="Button"/> beside it.</summary>
public sealed class UIButton : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick, IMove
{
    public Event PointerEnter = new();
    public Event PointerExit = new();
    public Event PointerDown = new();
    public Event PointerUp = new();
    public Event PointerClick = new();
    public Event PointerClickDouble = new();

    /// <summary>An arrow key, while it is chosen.</summary>
    public Event PointerMove = new();

    /// <summary>What the <see cref="EventManager"/> tells after a click, if anything.</summary>
    public string eventName = "";

    public void OnPointerEnter(PointerEvent pointer) => PointerEnter.Raise();

    public void OnPointerExit(PointerEvent pointer) => PointerExit.Raise();

    public void OnPointerDown(PointerEvent pointer) => PointerDown.Raise();

    public void OnPointerUp(PointerEvent pointer) => PointerUp.Raise();

    public void OnMove(PointerEvent pointer) => PointerMove.Raise();

    public void OnPointerClick(PointerEvent pointer)
    {
        PointerClick.Raise();
        if (eventName != "")
            EventManager.instance.EmitEvent(eventName);
        if (pointer.ClickCount == 2)
            PointerClickDouble.Raise();
    }
}
