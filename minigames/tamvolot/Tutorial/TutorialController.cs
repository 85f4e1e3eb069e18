using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>A hand that shows which car to swipe where; only that one can be moved meanwhile.</summary>
public sealed class TutorialController : Component
{
    public TutorialDatabase database = null!;
    public Canvas tutorialCanvas = null!;
    public UiRect tutorialCanvasRect = null!;
    public Image pointerImage = null!;

    private static TutorialController instance = null!;
    private static Tween? pointerCase;

    public static List<TutorialStep> steps { get; } = [];

    public static TutorialInfo? tutorial { get; private set; }

    public static bool Active { get; private set; }

    /// <summary>-1 if there is none.</summary>
    public static int CurrentStepId { get; private set; } = -1;

    public static void Init(Level level)
    {
        tutorial = instance.database.tutorials.Find(info => info.level == level);
        Active = tutorial != null;
        CurrentStepId = -1;
        steps.Clear();
        instance.StopRoutines();
        instance.tutorialCanvas.Enabled = Active;
        if (tutorial == null)
        {
            LevelObjectsSpawner.ResetInteractables();
            return;
        }

        foreach (var step in tutorial.steps)
            steps.Add(new TutorialStep(LevelObjectsSpawner.GetCar(step.carId), step.direction));
        CurrentStepId = 0;
        SetInteractables();
        UIController.SetReplayButtonVisibility(false);
        UIController.SetSkipButtonVisibility(false);
    }

    /// <summary>Whether a swipe is the one that is shown.</summary>
    /// <param name="swipe">Back from the finger to where it was pressed.</param>
    public static bool Approve(Vector2 swipe)
    {
        var direction = MathF.Abs(swipe.X) > MathF.Abs(swipe.Y)
            ? (swipe.X > 0 ? SwipeDirection.Left : SwipeDirection.Right)
            : (swipe.Y > 0 ? SwipeDirection.Down : SwipeDirection.Top);
        return CurrentStepId < steps.Count && direction == steps[CurrentStepId].direction;
    }

    public static void NextStep()
    {
        CurrentStepId++;
        instance.StopRoutines();
        pointerCase?.Kill();
        Tweens.Kill(instance.pointerImage);
        pointerCase = instance.pointerImage.FadeTo(0, 0.5f).OnComplete(CurrentStepId < steps.Count ? SetInteractables : End);
    }

    protected override void OnCreate()
    {
        instance = this;
        (Active, CurrentStepId, tutorial) = (false, -1, null);
        steps.Clear();
    }

    /// <summary>The hand forgets what it was doing while the game is out of sight.</summary>
    protected override void OnEnable()
    {
        if (Active && CurrentStepId < steps.Count)
            StartRoutine(Point());
    }

    private static void SetInteractables()
    {
        LevelObjectsSpawner.SetInteractables(steps[CurrentStepId].movable);
        instance.StartRoutine(instance.Point());
    }

    private static void End()
    {
        Active = false;
        instance.tutorialCanvas.Enabled = false;
        LevelObjectsSpawner.ResetInteractables();
        UIController.SetSkipButtonVisibility(true);
    }

    private IEnumerator<Wait> Point()
    {
        var hand = pointerImage.Get<UiRect>();
        yield return Wait.Frame; // after a break, the camera wakes later than this
        while (true)
        {
            var (start, end) = FindWay(steps[CurrentStepId]);
            pointerImage.Color = pointerImage.Color with { A = 0 };
            hand.AnchorOffset = start;
            pointerCase = pointerImage.FadeTo(1, 0.5f);
            yield return Wait.Seconds(0.5f);
            pointerCase = hand.MoveAnchorTo(end, 1.5f).Ease(Ease.InOutSine);
            yield return Wait.Seconds(1.5f);
            pointerCase = pointerImage.FadeTo(0, 0.5f);
            yield return Wait.Seconds(2);
        }
    }

    /// <summary>From one end of the car to the other, as the swipe goes.</summary>
    private (Vector2 Start, Vector2 End) FindWay(TutorialStep step)
    {
        var car = step.movable.Transform;
        var half = car.Forward * (step.movable.Length / 2);
        var front = FindOnCanvas(car.Position + half);
        var back = FindOnCanvas(car.Position - half);
        var endsInFront = step.direction switch
        {
            SwipeDirection.Left => front.X < back.X,
            SwipeDirection.Right => front.X > back.X,
            SwipeDirection.Top => front.Y > back.Y,
            _ => front.Y < back.Y,
        };
        return endsInFront ? (back, front) : (front, back);
    }

    private Vector2 FindOnCanvas(Vector3 point) => Camera.Main!.WorldToCanvas(point + Vector3.UnitY, tutorialCanvasRect) ?? Vector2.Zero;

    /// <summary>A step of the running tutorial.</summary>
    public readonly record struct TutorialStep(MovableController movable, SwipeDirection direction);
}
