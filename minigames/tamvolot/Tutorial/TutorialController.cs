using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>A hand that shows which car to swipe where; only that one can be moved meanwhile.</summary>
public sealed class TutorialController : Component
{
    private const float Reach = 0.35f; // of the car, from its middle: a finger that begins there surely touches it

    public TutorialDatabase database = null!;
    public Canvas tutorialCanvas = null!;
    public UiRect tutorialCanvasRect = null!;
    public Image pointerImage = null!;

    public static List<TutorialStep> steps => Now.Steps;

    public static TutorialInfo? tutorial { get => Now.Tutorial; private set => Now.Tutorial = value; }

    public static bool Active { get => Now.Active; private set => Now.Active = value; }

    /// <summary>-1 if there is none.</summary>
    public static int CurrentStepId { get => Now.CurrentStepId; private set => Now.CurrentStepId = value; }

    public static void Init(Level level)
    {
        tutorial = Now.Instance.database.tutorials.Find(info => info.level == level);
        Active = tutorial != null;
        CurrentStepId = -1;
        steps.Clear();
        Now.Instance.StopRoutines();
        Now.Instance.tutorialCanvas.Enabled = Active;
        if (tutorial == null)
        {
            LevelObjectsSpawner.ResetInteractables();
            return;
        }

        foreach (var step in tutorial.steps)
            steps.Add(new TutorialStep(LevelObjectsSpawner.GetCar(step.carId), step.direction));
        CurrentStepId = 0;
        SetInteractables();
        BeginToPoint();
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
        Now.Instance.StopRoutines();
        Now.PointerCase?.Kill();
        Tweens.Kill(Now.Instance.pointerImage);
        if (CurrentStepId == steps.Count)
        {
            End();
            return;
        }

        SetInteractables(); // whoever knows needn't wait for the hand
        Now.PointerCase = Now.Instance.pointerImage.FadeTo(0, 0.5f).OnComplete(BeginToPoint);
    }

    /// <summary>Tells whoever taps a car that it wants to be pushed, to either side. Where the hand is at work already, it goes on with that.</summary>
    public static void ShowPush(MovableController car)
    {
        if (!Active)
            Now.Instance.StartRoutine(Now.Instance.Push(car));
    }

    protected override void OnCreate()
    {
        Now.Instance = this;
        (Active, CurrentStepId, tutorial) = (false, -1, null);
        steps.Clear();
    }

    /// <summary>The hand forgets what it was doing while the game is out of sight.</summary>
    protected override void OnEnable()
    {
        tutorialCanvas.Enabled = Active;
        if (Active && CurrentStepId < steps.Count)
            StartRoutine(Point());
    }

    private static void SetInteractables() => LevelObjectsSpawner.SetInteractables(steps[CurrentStepId].movable);

    private static void BeginToPoint() => Now.Instance.StartRoutine(Now.Instance.Point());

    private static void End()
    {
        Active = false;
        Now.Instance.tutorialCanvas.Enabled = false;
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
            Now.PointerCase = pointerImage.FadeTo(1, 0.5f);
            yield return Wait.Seconds(0.5f);
            Now.PointerCase = hand.MoveAnchorTo(end, 1.5f).Ease(Ease.InOutSine);
            yield return Wait.Seconds(1.5f);
            Now.PointerCase = pointerImage.FadeTo(0, 0.5f);
            yield return Wait.Seconds(2);
        }
    }

    /// <summary>To one end of the car, to the other, and back, unless the player goes on.</summary>
    private IEnumerator<Wait> Push(MovableController car)
    {
        const float duration = 1.6f;
        yield return Wait.Frame; // the finger that tapped is gone
        var hand = pointerImage.Get<UiRect>();
        var (left, right) = FindWay(new TutorialStep(car, car.Data.angle % 180 != 0 ? SwipeDirection.Right : SwipeDirection.Top));
        tutorialCanvas.Enabled = true;
        for (var time = 0f; time < duration && Input.Touches.Count == 0; time += Time.Step)
        {
            pointerImage.Color = pointerImage.Color with { A = Math.Clamp(MathF.Min(time, duration - time) / 0.15f, 0, 1) };
            hand.AnchorOffset = Vector2.Lerp(left, right, (1 + MathF.Sin(time / duration * MathF.Tau)) / 2);
            yield return Wait.Frame;
        }

        tutorialCanvas.Enabled = false;
    }

    /// <summary>From one end of the car to the other, as the swipe goes.</summary>
    private (Vector2 Start, Vector2 End) FindWay(TutorialStep step)
    {
        var car = step.movable.Transform;
        var half = car.Forward * (step.movable.Length * Reach);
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

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public TutorialController Instance = null!;
        public Tween? PointerCase;
        public readonly List<TutorialStep> Steps = [];
        public TutorialInfo? Tutorial;
        public bool Active;
        public int CurrentStepId = -1;
    }
}
