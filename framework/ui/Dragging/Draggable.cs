using Engine;

namespace War.UI;

/// <summary>
/// What the player can pick up and drop onto a <see cref="DropZone"/>, or onto another one, with which it changes places if
/// scripts agree. Otherwise it goes back. Only one is dragged at a time.
/// </summary>
public class Draggable : Component, IBeginDrag, IDrag, IEndDrag, IDrop
{
    /// <summary>Where it goes when it is let go, and its place among the children there.</summary>
    [NotStored]
    public Transform? parentToReturnTo;

    [NotStored]
    public int siblingIndex;

    /// <summary>Whether it takes what is dropped on it, by that one's data.</summary>
    [NotStored]
    public OnAcceptEventHandler? onAccept;

    [NotStored]
    public OnBeginDragEventHandler? onBeginDrag;

    [NotStored]
    public OnEndDragEventHandler? onEndDrag;

    /// <summary>Whether it may be dragged now.</summary>
    [NotStored]
    public GetDragEnableEventHandler? getDragEnable;

    /// <summary>What it offers to those on whom it is dropped.</summary>
    [NotStored]
    public GetUserDataEventHandler? getUserData;

    [NotStored]
    public bool m_bDragEnable;

    [NotStored]
    public CanvasGroup? m_CanvasGroup;

    public delegate bool OnAcceptEventHandler(object? userData);

    public delegate void OnBeginDragEventHandler();

    public delegate void OnEndDragEventHandler();

    public delegate bool GetDragEnableEventHandler();

    public delegate object? GetUserDataEventHandler();

    /// <summary>The one that is dragged.</summary>
    public static Draggable? curDraggable { get => Now.Dragged; set => Now.Dragged = value; }

    /// <summary>Whether the present drag was accepted.</summary>
    public bool IsDragEnable() => m_bDragEnable;

    /// <summary>Ends the drag of one, or of whichever is dragged, and puts it back.</summary>
    public static void CancelDragging(Draggable? draggable)
    {
        var dragged = curDraggable;
        if (dragged == null || (draggable != null && draggable != dragged))
            return;

        dragged._CancelDragging();
        dragged.m_bDragEnable = false; // the finger is still down, and nothing may follow it
        curDraggable = null;
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        m_bDragEnable = getDragEnable?.Invoke() != false && curDraggable == null;
        if (!m_bDragEnable)
            return;

        onBeginDrag?.Invoke();
        curDraggable = this;
        AfterBeginDrag(eventData);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (m_bDragEnable)
            AfterDrag(eventData);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (!m_bDragEnable)
            return;

        try
        {
            onEndDrag?.Invoke();
        }
        finally
        {
            if (this != null) // scripts may have destroyed it
                AfterEndDrag(eventData);
            m_bDragEnable = false;
        }
    }

    public void OnDrop(PointerEvent eventData)
    {
        var dropped = eventData.Dragged != null ? eventData.Dragged.Find<Draggable>() : null;
        if (dropped != null && dropped != this && dropped.IsDragEnable() && onAccept?.Invoke(dropped.getUserData?.Invoke()) == true)
            AfterDrop(dropped, eventData);
    }

    protected virtual void AfterBeginDrag(PointerEvent eventData)
    {
        parentToReturnTo = Object.Parent != null ? Object.Parent.Transform : null;
        siblingIndex = Object.SiblingIndex;
        SetRaycastBlocking(false);

        var canvas = Find<Canvas>(In.Parents);
        if (canvas != null)
            Move(canvas.Object);
        Object.MoveToFront();
    }

    protected virtual void AfterDrag(PointerEvent eventData)
    {
        var canvas = Find<Canvas>(In.Parents);
        if (canvas != null && Fingers.PointOn(canvas, eventData.Position) is { } point)
            Transform.Position = point;
    }

    protected virtual void AfterEndDrag(PointerEvent eventData)
    {
        _CancelDragging();
        curDraggable = null;
    }

    /// <summary>Changes places with what was dropped.</summary>
    protected virtual void AfterDrop(Draggable dropObj, PointerEvent eventData)
    {
        var (parent, index) = (Object.Parent, Object.SiblingIndex);
        var (otherParent, otherIndex) = (dropObj.parentToReturnTo, dropObj.siblingIndex);
        dropObj.parentToReturnTo = null;
        if (otherParent == null)
            return;

        dropObj.Put(parent, index);
        Put(otherParent.Object, otherIndex);
    }

    /// <summary>Puts it back, and lets fingers find it again.</summary>
    protected virtual void _CancelDragging()
    {
        if (parentToReturnTo != null)
            Put(parentToReturnTo.Object, siblingIndex);
        parentToReturnTo = null;
        SetRaycastBlocking(true);
    }

    protected override void OnCreate() => m_CanvasGroup = Find<CanvasGroup>();

    protected override void OnDestroy()
    {
        (onAccept, onBeginDrag, onEndDrag, getDragEnable, getUserData) = (null, null, null, null, null);
        if (curDraggable == this)
            curDraggable = null;
    }

    private void Put(SceneObject? parent, int index)
    {
        Move(parent);
        Object.SiblingIndex = index;
        Transform.LocalPosition = default;
    }

    private void Move(SceneObject? parent)
    {
        var scale = Transform.LocalScale;
        Object.SetParent(parent);
        Transform.LocalScale = scale;
    }

    /// <summary>While it is dragged, the finger has to find what lies below it.</summary>
    private void SetRaycastBlocking(bool blocks)
    {
        var graphic = Find<Graphic>();
        if (m_CanvasGroup != null)
            m_CanvasGroup.BlocksRaycasts = blocks;
        else if (graphic != null)
            graphic.RaycastTarget = blocks;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public Draggable? Dragged; }
}
