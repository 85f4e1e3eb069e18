using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>Stands for a point on the screen: tells a click, a drag and a long press apart. Where several are near, the nearest is touched.</summary>
public class GridPointView : BraskNode<BraskGame>, IPointerDown, IPointerUp, IPointerClick, IBeginDrag, IDrag, IEndDrag, IRaycastFilter
{
    private const float HoldTime = 0.25f;

    /// <summary>How far above the finger the end of a new bar is, as a part of the screen's height.</summary>
    private const float Lift = 0.01f;

    public Image pointImg = null!;

    /// <summary>Marks a point of the level on which nothing hangs yet.</summary>
    public Image rotateImg = null!;

    [NotStored]
    public GridPoint? gridPoint;

    private NFsm<string, string> fsm = null!;
    private PointerEvent? eventData;
    private float timer;

    public string curState => fsm.State;

    /// <summary>Where something on a canvas has to be to cover a place of the bridge.</summary>
    public static Vector3 FindPlace(Transform view, Vector2 place)
    {
        var creator = BraskGame.Creator;
        var seen = BraskGame.Cameras.camMain.WorldToScreen(new Vector3(place, creator.depth));
        return ((UiRect)view.Object.Parent!.Transform).LocalPoint(new Vector2(seen.X, seen.Y)) is { } point ? new Vector3(point, 0) : view.LocalPosition;
    }

    public virtual void Bind(GridPoint point)
    {
        gridPoint = point;
        pointImg.Enabled = point.notStatic;
        SetRoate(!point.notStatic && point.connectedSupports.Count == 0);
        Follow();
    }

    public void SetRoate(bool isRotate) => rotateImg.Enabled = isRotate;

    public void Fire(string trigger) => fsm.TryFire(trigger);

    public bool Accepts(Vector2 screenPoint)
    {
        var own = DistanceTo(screenPoint);
        foreach (var other in BraskGame.Creator.gridPointViews)
            if (other != this && other.Object.ActiveInScene && other.DistanceTo(screenPoint) < own)
                return false;
        return true;
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        eventData = pointer;
        BraskGame.Creator.OnPointerDownGridPointView(this, pointer);
    }

    public virtual void OnPointerUp(PointerEvent pointer) => BraskGame.Creator.OnPointerUpGridPointView(this, pointer);

    public void OnPointerClick(PointerEvent pointer) => BraskGame.Creator.OnPointerClick(pointer);

    public void OnBeginDrag(PointerEvent pointer) => Fire("tDragBegin");

    public virtual void OnDrag(PointerEvent pointer)
    {
    }

    public void OnEndDrag(PointerEvent pointer)
    {
    }

    protected override void OnCreate()
    {
        fsm = new NFsm<string, string>("default");
        fsm.Configure("default").Permit("tClickDown", "down");
        fsm.Configure("down").Permit("tPress", "pressing").Permit("tDragBegin", "dragging").Permit("tClickUp", "default").Permit("tCancel", "default");
        fsm.Configure("pressing").Permit("tHoldLong", "move").Permit("tClickUp", "default").Permit("tDragBegin", "dragging").Permit("tCancel", "default");
        fsm.Configure("dragging").Permit("tClickUp", "dragEnd").Permit("tCancel", "default");
        fsm.Configure("dragEnd").Permit("tNext", "default");
        fsm.Configure("move").Permit("tClickUp", "moveEnd").Permit("tCancel", "default");
        fsm.Configure("moveEnd").Permit("tNext", "default");
        fsm.Transitioned += OnTran;
        fsm.Activate();
    }

    protected override void OnUpdate()
    {
        if (curState is not ("down" or "pressing"))
            return;

        timer += Time.Step;
        if (curState == "down" && timer > HoldTime)
            Fire("tPress");
        if (curState != "pressing" || gridPoint == null || !gridPoint.notStatic)
            return;

        BraskGame.Creator.UpdatePv(timer, gridPoint);
        if (timer > BarCreatorUIMgr.LongPress)
            Fire("tHoldLong");
    }

    protected override void OnLateUpdate() => Follow();

    private void Follow()
    {
        if (gridPoint != null)
            Transform.LocalPosition = FindPlace(Transform, gridPoint.Place);
    }

    private float DistanceTo(Vector2 screenPoint) => Transform is UiRect rect && rect.LocalPoint(screenPoint) is { } point ? point.LengthSquared() : float.PositiveInfinity;

    private void OnTran(StateChange<string, string> change)
    {
        var creator = BraskGame.Creator;
        switch (change.Destination)
        {
            case "down":
                timer = 0;
                break;
            case "pressing":
                timer = BarCreatorUIMgr.ShortPress;
                break;
            case "dragging":
                creator.UpdatePv(0, gridPoint);
                creator.StartCreate(this, eventData!, Lift);
                break;
            case "move":
                creator.StartMove(this, eventData!, Lift);
                break;
            case "dragEnd":
                creator.EndCreate(this, eventData, forceEnd: false, changePos: true);
                Fire("tNext");
                break;
            case "moveEnd":
                creator.EndMove(this, eventData, forceEnd: false);
                Fire("tNext");
                break;
            case "default":
                creator.UpdatePv(0, gridPoint);
                break;
        }
    }
}
