using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Tells scripts where the finger is that drags it, or drops something on it.</summary>
public class Drag : Component, IBeginDrag, IDrag, IEndDrag, IDrop
{
    [NotStored]
    public OnBeginDragCall? onBeginDrag;

    [NotStored]
    public OnDragCall? onDrag;

    [NotStored]
    public OnEndDragCall? onEndDrag;

    [NotStored]
    public OnDropCall? onDrop;

    public delegate void OnBeginDragCall(Vector2 vtPos);

    public delegate void OnDragCall(Vector2 vtPos);

    public delegate void OnEndDragCall(Vector2 vtPos);

    public delegate void OnDropCall(Vector2 vtPos);

    public void OnBeginDrag(PointerEvent eventData) => onBeginDrag?.Invoke(eventData.Position);

    public void OnDrag(PointerEvent eventData) => onDrag?.Invoke(eventData.Position);

    public void OnEndDrag(PointerEvent eventData) => onEndDrag?.Invoke(eventData.Position);

    public void OnDrop(PointerEvent eventData) => onDrop?.Invoke(eventData.Position);

    protected override void OnDestroy() => (onBeginDrag, onDrag, onEndDrag, onDrop) = (null, null, null, null);
}

/// <summary>Tells all about the pointer that drags it. A press counts as a drag, and a release as its end.</summary>
public class DragInforTransmit : Component, IBeginDrag, IDrag, IEndDrag, IPointerDown, IPointerUp
{
    public DragEvent m_OnBeginDrag = new();
    public DragEvent m_OnDrag = new();
    public DragEvent m_OnEndDrag = new();

    public DragEvent onBeginDrag { get => m_OnBeginDrag; set => m_OnBeginDrag = value; }

    public DragEvent onDrag { get => m_OnDrag; set => m_OnDrag = value; }

    public DragEvent onEndDrag { get => m_OnEndDrag; set => m_OnEndDrag = value; }

    public void OnPointerDown(PointerEvent eventData) => m_OnDrag.Raise(eventData);

    public void OnBeginDrag(PointerEvent eventData) => m_OnBeginDrag.Raise(eventData);

    public void OnDrag(PointerEvent eventData) => m_OnDrag.Raise(eventData);

    public void OnPointerUp(PointerEvent eventData) => m_OnEndDrag.Raise(eventData);

    public void OnEndDrag(PointerEvent eventData) => m_OnEndDrag.Raise(eventData);

    public sealed class DragEvent : Event<PointerEvent>;
}
