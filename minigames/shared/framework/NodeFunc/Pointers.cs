using Engine;

namespace BraskG.NodeFunc;

/// <summary>As <see cref="BraskFunc{T}"/>, for what a pointer does.</summary>
public abstract class BraskFunc_Pointer : BraskFunc<PointerEvent>
{
    /// <summary>The pointer that the last callback without an argument was about.</summary>
    public PointerEvent? eventData => other;
}

public sealed class BraskFunc_PointerClick : BraskFunc_Pointer, IPointerDown, IPointerUp, IPointerClick
{
    public Action<PointerEvent>? onPointerDown;
    public Action<PointerEvent>? onPointerUp;
    public Action<PointerEvent>? onPointerClick;
    public Action? onPointerDown2;
    public Action? onPointerUp2;
    public Action? onPointerClick2;

    public void OnPointerDown(PointerEvent pointer) => Tell(pointer, onPointerDown, onPointerDown2);

    public void OnPointerUp(PointerEvent pointer) => Tell(pointer, onPointerUp, onPointerUp2);

    public void OnPointerClick(PointerEvent pointer) => Tell(pointer, onPointerClick, onPointerClick2);
}

public sealed class BraskFunc_PointerMove : BraskFunc_Pointer, IPointerEnter, IPointerExit
{
    public Action<PointerEvent>? onPointerEnter;
    public Action<PointerEvent>? onPointerExit;
    public Action? onPointerEnter2;
    public Action? onPointerExit2;

    public void OnPointerEnter(PointerEvent pointer) => Tell(pointer, onPointerEnter, onPointerEnter2);

    public void OnPointerExit(PointerEvent pointer) => Tell(pointer, onPointerExit, onPointerExit2);
}

public sealed class BraskFunc_Drag : BraskFunc_Pointer, IBeginDrag, IDrag, IEndDrag
{
    public Action<PointerEvent>? onDrag;
    public Action<PointerEvent>? onBeginDrag;
    public Action<PointerEvent>? onEndDrag;
    public Action? onDrag2;
    public Action? onBeginDrag2;
    public Action? onEndDrag2;

    public void OnBeginDrag(PointerEvent pointer) => Tell(pointer, onBeginDrag, onBeginDrag2);

    public void OnDrag(PointerEvent pointer) => Tell(pointer, onDrag, onDrag2);

    public void OnEndDrag(PointerEvent pointer) => Tell(pointer, onEndDrag, onEndDrag2);
}
