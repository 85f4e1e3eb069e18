using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>Turns swipes into drives, and taps on what stands around into small surprises.</summary>
public sealed class UITouchHandler : Component
{
    private const float ShortestSwipe = 50;
    private const float Reach = 200;

    private static readonly LayerSet cars = LayerSet.Of(12);
    private static readonly LayerSet props = LayerSet.Of(14);

    private bool isMouseDown;
    private DragData dragData;

    /// <summary>Whether the player may touch anything.</summary>
    public static new bool Enabled { get => Now.Enabled; set => Now.Enabled = value; }

    /// <summary>There is something to replay.</summary>
    public static bool CanReplay { get => Now.CanReplay; set => Now.CanReplay = value; }

    protected override void OnUpdate()
    {
        if (Input.Touches.Count == 0 || Time.Scale == 0)
            return;

        var touch = Input.Touches[0];
        if (touch.Phase == TouchPhase.Began)
            Press(touch.Position);
        else
            Drag(touch.Position);
        if (touch.Phase == TouchPhase.Ended && isMouseDown)
            Answer(dragData.Movable);
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Canceled)
            Release(touch.Position);
    }

    /// <summary>What is seen at a point of the screen, if it is of that kind.</summary>
    private static T? FindAt<T>(Vector2 point, LayerSet layers) where T : class
    {
        var ray = Camera.Main!.RayThrough(point);
        return Physics3D.CastRay(ray.Origin, ray.Direction, Reach, layers) is { } hit ? hit.Collider.Find<T>(In.Parents) : null;
    }

    private void Press(Vector2 point)
    {
        isMouseDown = false;
        if (!Enabled || Pointers.IsOverUi())
            return;

        var car = FindAt<MovableController>(point, cars);
        if (car == null)
            return;

        if (!car.IsInteractable)
        {
            Refuse(car);
            return;
        }

        isMouseDown = true;
        dragData = new DragData(car, point);
    }

    private void Drag(Vector2 point)
    {
        var swipe = (dragData.Position - point) * (720f / Engine.Screen.Width);
        if (!isMouseDown || swipe.Length() <= ShortestSwipe)
            return;

        isMouseDown = false;
        if (!Enabled)
            return;

        if (!TutorialController.Active)
        {
            dragData.Movable.TryMove(swipe);
            CanReplay = true;
            UIController.SetReplayButtonVisibility(true);
        }
        else if (TutorialController.Approve(swipe))
        {
            dragData.Movable.TryMove(swipe);
            CanReplay = true;
            TutorialController.NextStep();
        }
        else
            Refuse(dragData.Movable);
    }

    /// <summary>The hand shows another car, or another way.</summary>
    private static void Refuse(MovableController car) => Refusal.Show(car.collidablePart.Object);

    /// <summary>It was tapped, not pushed.</summary>
    private static void Answer(MovableController car)
    {
        if (Enabled && !car.isMoving && !car.IsFinishing)
            TutorialController.ShowPush(car);
    }

    private void Release(Vector2 point)
    {
        isMouseDown = false;
        if (!Pointers.IsOverUi())
            FindAt<IEnvironmentProp>(point, props)?.Tap();
    }

    private readonly record struct DragData(MovableController Movable, Vector2 Position);

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public bool Enabled;
        public bool CanReplay;
    }
}
