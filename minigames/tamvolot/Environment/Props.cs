using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>Something beside the lot that answers when it is tapped.</summary>
public interface IEnvironmentProp
{
    void Tap();
}

/// <summary>Its lamps flicker now and then, and it sways.</summary>
public sealed class TrafficLight : Component, IEnvironmentProp
{
    private const float SecondsToFlicker = 5;
    private const float SecondsToSway = 10;
    private const float SecondsToTap = 2;

    public Animator animator = null!;

    // From top to bottom: the lamps as they shine, and as they are when off.
    public List<SceneObject> coloredLamps = [];
    public List<SceneObject> greyLamps = [];

    private readonly Cooldown taps = new();
    private float lastFlicker;
    private float lastSway;

    public void Tap()
    {
        if (taps.TryStart(SecondsToTap))
            animator.SetTrigger("Tap Rotation Trigger");
    }

    protected override void OnStart() => lastFlicker = lastSway = Time.Now;

    protected override void OnUpdate()
    {
        if (Time.Now - lastFlicker >= SecondsToFlicker && Chance.Value <= 0.5f)
            Flicker(Chance.Value > 0.66f ? 0 : Chance.Value <= 0.33f ? 2 : 1);

        if (Time.Now - lastSway < SecondsToSway || taps.Passed < SecondsToTap)
            return;

        lastSway = Time.Now;
        if (Chance.Value <= 0.5f)
            animator.SetTrigger("Slight Rotation Trigger");
    }

    private void Flicker(int lamp)
    {
        lastFlicker = Time.Now;
        Switch(lamp, false);
        Tweens.CallLater(1, () => Switch(lamp, true)).For(this);
    }

    private void Switch(int lamp, bool shines)
    {
        coloredLamps[lamp].Active = shines;
        greyLamps[lamp].Active = !shines;
    }
}

/// <summary>Its arrows turn: one by itself now and then, the top one further with each tap.</summary>
public sealed class ArrowSign : Component, IEnvironmentProp
{
    private const float SecondsToMove = 30;

    private static readonly string[] tapTriggers =
        ["Top Arrow First Trigger", "Top Arrow Second Trigger", "Top Arrow Third Trigger", "Top Arrow Fourth Trigger"];

    public Animator animator = null!;

    private readonly Cooldown taps = new();
    private float lastMove;
    private int tapStage;

    public void Tap()
    {
        if (!taps.TryStart(tapStage is 0 or 3 ? 2 : 1))
            return;

        animator.SetTrigger(tapTriggers[tapStage]);
        tapStage = (tapStage + 1) % tapTriggers.Length;
    }

    protected override void OnStart() => lastMove = Time.Now;

    protected override void OnUpdate()
    {
        if (Time.Now - lastMove < SecondsToMove)
            return;

        lastMove = Time.Now;
        if (Chance.Value <= 0.5f)
            animator.SetTrigger(Chance.Value <= 0.5f ? "Middle Arrow Trigger" : "Bottom Arrow Trigger");
    }
}

/// <summary>Falls over when it is first tapped, and stays there.</summary>
public sealed class BuildingSign : Component, IEnvironmentProp
{
    public Animator animator = null!;

    private bool hasFallen;

    public void Tap()
    {
        if (hasFallen)
            return;

        hasFallen = true;
        animator.SetTrigger("Has Fallen Trigger");
    }
}

/// <summary>Switches its object off some seconds after it was switched on.</summary>
public sealed class DelayedObjectDisabler : Component
{
    public float delay;

    protected override void OnEnable() => StartRoutine(Disable());

    private IEnumerator<Wait> Disable()
    {
        yield return Wait.Seconds(delay);
        Object.Active = false;
    }
}
