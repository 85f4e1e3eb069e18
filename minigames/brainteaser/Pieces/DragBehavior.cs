using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>For what the finger can do more with than tap.</summary>
internal interface IHandled;

/// <summary>Follows the finger.</summary>
public class DragBehavior : Component, IHandled
{
    /// <summary>What is moved; the object itself, if not told.</summary>
    public Transform? owner;
    public int id;

    private Vector2 lastMousePos;
    private Vector2 lastPos;
    private bool onDrag;

    public Action? OnMouseUpCallBack { get; set; }

    public Action? OnMouseDragCallBack { get; set; }

    /// <summary>Gets <see cref="id"/>.</summary>
    public Action<int>? OnMouseUpCallBack_Int { get; set; }

    protected override void OnCreate()
    {
        if (owner == null)
            owner = Transform;
    }

    protected override void OnMouseDown()
    {
        (lastMousePos, lastPos) = (Touch.Pointer, Touch.Flat(owner!.Position));
        var wayBack = Find<MoveToTarget>();
        if (!Enabled || wayBack == null || !wayBack.Enabled)
            return;

        wayBack.StopMove();
        onDrag = true; // it goes on home afterwards, even if the finger doesn't move
    }

    protected override void OnMouseDrag()
    {
        if (!Enabled || (!onDrag && Touch.Pointer == lastMousePos))
            return;

        onDrag = true;
        owner!.Place(Touch.Keep(lastPos + Touch.Pointer - lastMousePos));
        OnMouseDragCallBack?.Invoke();
    }

    protected override void OnMouseUp()
    {
        if (!Enabled || !onDrag)
            return;

        onDrag = false;
        if (Input.IsCanceled)
        {
            owner!.Place(lastPos);
            return;
        }

        OnMouseUpCallBack?.Invoke();
        OnMouseUpCallBack_Int?.Invoke(id);
    }
}
