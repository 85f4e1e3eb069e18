using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Tells what each finger does, apart for those that began on the UI, and how two of them pinch and turn.</summary>
public sealed class InputManager : BaseManager<InputManager>
{
    private const int MAX_SUPPORT_FINGERID = 10;
    private const float AlongTheLine = 0.95f;

    /// <summary>Raised twice for each touch: before anybody knows whether it is on the UI, and then with the others.</summary>
    public Event<ClickStatus> onDown = new();
    public Event<ClickStatus> onUp = new();
    public Event<ClickStatus> onDrag = new();
    public Event<ClickStatus> onDownScene = new();
    public Event<ClickStatus> onUpScene = new();
    public Event<ClickStatus> onDragScene = new();
    public Event<ClickStatus> onDownUI = new();
    public Event<ClickStatus> onUpUI = new();
    public Event<ClickStatus> onDragUI = new();

    /// <summary>Whole degrees, to the left.</summary>
    public Event<float> onRotateEvent = new();

    /// <summary>By how many pixels two fingers have gone apart.</summary>
    public Event<float> onWheelEvent = new();

    private bool touchEnabled = true;

    public sealed class ClickStatus(int finger)
    {
        public int Finger => finger;

        public bool IsDown { get; internal set; }

        /// <summary>In this frame.</summary>
        public bool IsMove { get; internal set; }

        /// <summary>It began there.</summary>
        public bool IsOverUI { get; internal set; }

        public Vector2 Position { get; internal set; }

        public Vector2 Delta { get; internal set; }
    }

    public IReadOnlyList<ClickStatus> ClickMap { get; } = [.. Enumerable.Range(0, MAX_SUPPORT_FINGERID).Select(static finger => new ClickStatus(finger))];

    /// <summary>Switches these events, and all touches of the UI.</summary>
    public void SetInputEnabled(bool bTouchEnabled) => touchEnabled = Pointers.Enabled = bTouchEnabled;

    public bool GetInputEnabled() => touchEnabled;

    public static bool IsOverGUI() => Pointers.IsOverUi();

    /// <summary>Whose 2D collider is seen at a point of the screen.</summary>
    public static SceneObject? DetectHit(Vector2 position)
    {
        if (Camera.Main == null)
            return null;

        var place = Camera.Main.ScreenToWorld(position, 0);
        var hit = Physics2D.FindAt(new Vector2(place.X, place.Y));
        return hit != null ? hit.Object : null;
    }

    protected override void OnUpdate()
    {
        if (!touchEnabled)
            return;

        foreach (var touch in Input.AllTouches)
            if (touch.Finger < MAX_SUPPORT_FINGERID)
                Follow(touch, ClickMap[touch.Finger]);
        foreach (var touch in Input.AllTouches) // only now, since who hears of one finger may ask for another
            if (touch.Finger < MAX_SUPPORT_FINGERID)
                Tell(touch.Phase, ClickMap[touch.Finger]);
        Feel(ClickMap[0], ClickMap[1]);
    }

    /// <summary>It meant nothing.</summary>
    protected override void OnTouchCancel()
    {
        foreach (var status in ClickMap)
            status.IsDown = false;
    }

    private void Follow(Touch touch, ClickStatus status)
    {
        (status.Position, status.Delta, status.IsMove) = (touch.Position, touch.Delta, touch.Phase == TouchPhase.Moved);
        if (touch.Phase == TouchPhase.Began)
        {
            status.IsDown = true;
            onDown.Raise(status);
            status.IsOverUI = Pointers.IsOverUi(touch.Finger);
        }
        else if (touch.Phase == TouchPhase.Ended)
        {
            status.IsDown = false;
        }
    }

    private void Tell(TouchPhase phase, ClickStatus status)
    {
        if (phase == TouchPhase.Began)
            Tell(status, onDown, onDownUI, onDownScene);
        else if (phase == TouchPhase.Moved)
            Tell(status, onDrag, onDragUI, onDragScene);
        else if (phase == TouchPhase.Ended)
            Tell(status, onUp, onUpUI, onUpScene);
    }

    private static void Tell(ClickStatus status, Event<ClickStatus> always, Event<ClickStatus> onUi, Event<ClickStatus> onScene)
    {
        always.Raise(status);
        (status.IsOverUI ? onUi : onScene).Raise(status);
    }

    private void Feel(ClickStatus first, ClickStatus second)
    {
        if (!first.IsDown || first.IsOverUI || !second.IsDown || second.IsOverUI || (!first.IsMove && !second.IsMove))
            return;

        var (now, before) = (first.Position - second.Position, first.Position - first.Delta - second.Position + second.Delta);
        var move = Vector2.Normalize(first.IsMove ? first.Delta : second.Delta);
        if (MathF.Abs(Vector2.Dot(Vector2.Normalize(now), move)) > AlongTheLine)
        {
            onWheelEvent.Raise(now.Length() - before.Length());
            return;
        }

        var turn = MathF.IEEERemainder(MathF.Atan2(now.Y, now.X) - MathF.Atan2(before.Y, before.X), MathF.Tau) * 180 / MathF.PI;
        if (MathF.Round(turn) != 0)
            onRotateEvent.Raise(MathF.Round(turn));
    }
}
