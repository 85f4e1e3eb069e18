using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>
/// The player's tool, on a rectangle behind all other controls: pulls bars out of points, moves points and deletes bars.
/// A drag beside the points moves the view, two fingers or the wheel change its size.
/// </summary>
public partial class BarCreatorUIMgr : BraskSceneSingleton<BraskGame, BarCreatorUIMgr>, IBeginDrag, IDrag, IEndDrag, IPointerClick
{
    private const float DoubleClickTime = 0.35f;

    /// <summary>How far from a bar a click still means it.</summary>
    private const float ClickRadius = 0.4f;

    /// <summary>What new bars stand below.</summary>
    public SceneObject barParent = null!;

    /// <summary>The lines of the grid.</summary>
    public SpriteRenderer? grid;

    /// <summary>A circle, four units wide, that shows how far a bar reaches.</summary>
    public SpriteRenderer? reach;

    /// <summary>How far before the world's middle the player builds: at the front row of bars.</summary>
    public float depth = -2;

    /// <summary>The kind of bar that the player pulls.</summary>
    [NotStored]
    public BraskReferObject curTemplate = new();

    /// <summary>Whether new points connect with those around them.</summary>
    [NotStored]
    public bool isAutoConnect;

    public readonly List<GridPointView> gridPointViews = [];

    private readonly List<Collider2D> found = [];
    private Supports? clicked;
    private float clickTimer;
    private float initialDistance;
    private float initialScale;
    private Vector2 initPos;

    protected static Camera mainCam => BraskGame.Cameras.camMain;

    /// <summary>The point of the grid that lies below a point of the screen.</summary>
    public Vector2 GetPosByCursorPos(Vector2 screenPoint) => GridMgr.Snap(FindPlace(screenPoint));

    public void OnPointerDownGridPointView(GridPointView view, PointerEvent pointer)
    {
        evtdt = pointer;
        foreach (var other in gridPointViews)
            if (other != view)
                other.Fire("tClickUp");
        view.Fire("tClickDown");
    }

    public void OnPointerUpGridPointView(GridPointView view, PointerEvent pointer)
    {
        evtdt = pointer;
        view.Fire("tClickUp");
    }

    public void OpenViews()
    {
        foreach (var view in gridPointViews)
            view.Object.Active = view.gridPoint != null && view.gridPoint.Object.ActiveInScene;
        ShowGrid(true);
    }

    public void CloseViews()
    {
        foreach (var view in gridPointViews)
            view.Object.Active = false;
        ShowGrid(false);
    }

    public void SetGridOnOff(bool isOn)
    {
        if (grid != null)
            grid.Object.Active = isOn;
    }

    public GridPointView? GetView(GridPoint? point) => point != null ? point.gridPointView : null;

    public void OnBeginDrag(PointerEvent pointer)
    {
    }

    /// <summary>Moves the view against the finger.</summary>
    public virtual void OnDrag(PointerEvent pointer)
    {
        if (Input.AllTouches.Count > 1 || Input.IsHeld(Key.Q))
            return;

        var config = BraskGame.Config.gameConfig;
        var place = mainCam.Transform.Position - new Vector3(pointer.Delta * BraskGame.Cameras.PanWidth / Screen.Width, 0);
        mainCam.Transform.Position = place with { X = Math.Clamp(place.X, -config.maxX, config.maxX), Y = Math.Clamp(place.Y, config.minY, config.maxY) };
    }

    public void OnEndDrag(PointerEvent pointer)
    {
    }

    /// <summary>Two clicks on a bar delete it.</summary>
    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (BraskGame.Flow.curState != "drawing")
            return;

        var support = FindSupport(FindPlace(pointer.Position));
        if (clickTimer <= 0)
        {
            (clicked, clickTimer) = (support, DoubleClickTime);
            if (support != null)
                support.Object.Transform.PunchScale(new Vector3(0, 0.25f, 0), 0.2f, 1, 0);
        }
        else if (support != null && support == clicked)
        {
            clickTimer = 0;
            OnDoubleClickDestroySupport(support);
        }
    }

    /// <summary>Forgets what a finger has begun: nothing is built, and a point that was moved is where it was.</summary>
    protected virtual void CallOff()
    {
        var view = gridPointViews.Find(static view => view.curState != "default");
        if (view == null)
            return;

        EndCreate(view, null, forceEnd: true, changePos: false);
        if (isMoving)
        {
            PutPoint(startMoveGridPos);
            EndMove(view, null, forceEnd: true);
        }

        view.Fire("tCancel");
    }

    protected override void OnTouchCancel() => CallOff();

    protected Vector2 FindPlace(Vector2 screenPoint)
    {
        var ray = mainCam.RayThrough(screenPoint);
        var place = ray.Origin + (ray.Direction * ((depth - ray.Origin.Z) / ray.Direction.Z));
        return new Vector2(place.X, place.Y);
    }

    protected override void OnUpdate()
    {
        if (BraskGame.Flow.curState != "drawing")
            return;

        if (Input.AllTouches.Count > 1)
            CallOff();
        ScaleCamera();
        clickTimer -= Time.Step;
        UpdateBuilding();
    }

    private void ShowGrid(bool isShown)
    {
        if (grid != null)
            grid.Enabled = isShown;
        ShowReach(null);
    }

    /// <summary>The bar or rope nearest to a place.</summary>
    private Supports? FindSupport(Vector2 place)
    {
        Physics2D.FindIn(Area2D.Circle(place, ClickRadius), found);
        var (nearest, shortest) = ((Supports?)null, float.PositiveInfinity);
        foreach (var collider in found)
        {
            var support = collider.Find<Supports>(In.Parents);
            var distance = Vector2.Distance(collider.ClosestPoint(place), place);
            if (support != null && distance < shortest)
                (nearest, shortest) = (support, distance);
        }

        return nearest;
    }

    /// <summary>Two fingers, the wheel, or the mouse with the key Q.</summary>
    private void ScaleCamera()
    {
        var cameras = BraskGame.Cameras;
        var touches = Input.AllTouches;
        if (touches.Count == 2)
        {
            var distance = Vector2.Distance(touches[0].Position, touches[1].Position);
            if (touches[0].Phase == TouchPhase.Began || touches[1].Phase == TouchPhase.Began || initialDistance == 0)
                (initialDistance, initialScale) = (distance, cameras.ViewSize);
            else
                cameras.SetViewSize(initialScale / (((distance / initialDistance) - 1) * cameras.PinchStrength + 1));
            return;
        }

        initialDistance = 0;
        if (Input.Wheel.Y != 0)
            cameras.SetViewSize(cameras.ViewSize * MathF.Pow(0.95f, Input.Wheel.Y));
        if (Input.WasPressed(Key.Q))
            (initPos, initialScale) = (Input.Pointer, cameras.ViewSize);
        else if (Input.IsHeld(Key.Q))
            cameras.SetViewSize((1 + ((initPos.X - Input.Pointer.X) * 0.5f / MathF.Sqrt(Screen.Width * Screen.Height))) * initialScale);
    }
}
