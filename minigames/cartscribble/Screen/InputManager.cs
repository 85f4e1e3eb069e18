using Engine;

namespace CartScribble;

/// <summary>The pedal: the whole screen, in the race.</summary>
public sealed class InputManager : Component, IPointerDown, IPointerUp
{
    public static InputManager instance => UIGame.instance.Pedal;

    public bool IsHeld { get; private set; }

    public void OnPointerDown(PointerEvent pointer)
    {
        IsHeld = true;
        EventManager.instance.EmitEvent(Events.INPUT_POINTER_DOWN);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        IsHeld = false;
        EventManager.instance.EmitEvent(Events.INPUT_POINTER_UP);
    }
}
