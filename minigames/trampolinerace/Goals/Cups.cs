using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>Keeps the ball that falls into it.</summary>
public sealed class Cup : Goal
{
    /// <summary>The ball that lies in it.</summary>
    public SceneObject Kept = null!;

    private Vector3 size;

    public bool isFull { get; private set; }

    public void OnGoalTrigger(Ball ball)
    {
        ball.Object.Destroy();
        isFull = true;
        Kept.Active = true;
        ShowGoal();
        Transform.PunchScale(size * 0.25f, 0.5f, 3, 0.5f);
    }

    public void OnReSet()
    {
        Tweens.Kill(Transform);
        Transform.LocalScale = size;
        isFull = false;
        Kept.Active = false;
        Fx_Goal.Active = false;
    }

    protected override void OnCreate() => size = Transform.LocalScale;
}

/// <summary>Cups in a row.</summary>
public sealed class GroupCup : BasePart;

/// <summary>Cups that slide to and fro.</summary>
public sealed class GroupLiftCup : BasePart
{
    public override void OnReSet()
    {
        base.OnReSet();
        foreach (var cup in FindAll<LiftofCup>(In.AllChildren))
            cup.OnReSet();
    }
}

/// <summary>Cups on lifts.</summary>
public sealed class GroupLifts : BasePart
{
    public override void OnReSet()
    {
        base.OnReSet();
        foreach (var lift in FindAll<Lifting>(In.AllChildren))
            lift.OnReSet();
    }
}

/// <summary>A table that turns the next cup to the front after each goal.</summary>
public sealed class Turntable : BasePart
{
    private const float Turn = 120;
    private const float TurnTime = 0.5f;

    private List<Cup> cups = [];
    private float angle;

    /// <summary>The next cup comes to the front, where each can be scored.</summary>
    public void OnGoalTrigger()
    {
        angle += Turn;
        Transform.TurnTo(new Vector3(0, angle, 0), TurnTime);
        foreach (var goal in triggers)
            goal.Reset();
    }

    public override void OnCheckPass(GoalTrigger trigger)
    {
        OnGoalTrigger();
        if (cups.TrueForAll(static cup => cup.isFull))
            CurLevelEnter.MoveToNext(isAI, mIndex);
    }

    public override int getCompNum()
    {
        var full = 0;
        foreach (var cup in cups)
            if (cup.isFull)
                full++;
        return full;
    }

    public override GoalTrigger? FindNext() => FindNearest(triggers, static goal => !goal.Get<Cup>().isFull);

    public override void OnReSet()
    {
        base.OnReSet();
        angle = 0;
        Transform.Angles = Vector3.Zero;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        cups = FindAll<Cup>(In.AllChildren);
    }
}
