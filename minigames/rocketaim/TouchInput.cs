using Engine;

namespace RocketAim;

/// <summary>All of the screen that isn't a button. One finger aims; others are ignored meanwhile.</summary>
public sealed class TouchInput : Component, IPointerDown, IDrag, IPointerUp
{
    private int? finger;

    public event Action<PointerEvent>? BeginDragEvt;

    public event Action<PointerEvent>? DragEvt;

    public event Action<PointerEvent>? EndDragEvt;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (finger != null)
            return;

        finger = pointer.Id;
        BeginDragEvt?.Invoke(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (finger == pointer.Id)
            DragEvt?.Invoke(pointer);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (finger != pointer.Id)
            return;

        finger = null;
        EndDragEvt?.Invoke(pointer);
    }
}
