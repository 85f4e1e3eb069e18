using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>What stands before a trampoline. Its man moves on when all its goals are scored.</summary>
public abstract class BasePart : Component
{
    /// <summary>It belongs to both lanes.</summary>
    public bool isBossHoopStand;

    /// <summary>Whose lane it belongs to.</summary>
    public bool isAI;

    public List<GoalTrigger> triggers { get; private set; } = [];

    public Vector3 Init_Pos { get; private set; }

    public Vector3 Init_Rot { get; private set; }

    /// <summary>Its place in the lane.</summary>
    public int mIndex { get; private set; }

    /// <summary>Whether boxes carry its goal, which sinks when they are knocked away.</summary>
    public virtual bool HasBoxes => false;

    protected static LevelEnter CurLevelEnter => TrampolineRaceEnter.Instance.curLevelEnter;

    /// <summary>Remembers where it stands.</summary>
    public void init() => (Init_Pos, Init_Rot) = (Transform.Position, Transform.Angles);

    public void initIndex(int index) => mIndex = index;

    /// <summary>One of its goals has been scored.</summary>
    public virtual void OnCheckPass(GoalTrigger trigger)
    {
        if (triggers.TrueForAll(static goal => goal.isTriggered))
            CurLevelEnter.MoveToNext(isAI, mIndex);
    }

    /// <summary>Where the goal is that comes next.</summary>
    public Vector3 getTigPos() => FindNext() is var next && next != null ? next.PlaceIn(0) : Vector3.Zero;

    /// <summary>The nearest goal that is left.</summary>
    public virtual GoalTrigger? FindNext() => FindNearest(triggers, static goal => !goal.isTriggered);

    /// <summary>How many goals are scored.</summary>
    public virtual int getCompNum()
    {
        var scored = 0;
        foreach (var goal in triggers)
            if (goal.isTriggered)
                scored++;
        return scored;
    }

    public virtual void OnReSet()
    {
        foreach (var goal in triggers)
            goal.Reset();
        Tweens.Kill(Transform);
        (Transform.Position, Transform.Angles) = (Init_Pos, Init_Rot);
        foreach (var cup in FindAll<Cup>(In.AllChildren))
            cup.OnReSet();
    }

    protected override void OnCreate() => triggers = FindAll<GoalTrigger>(In.AllChildren);

    protected static GoalTrigger? FindNearest(List<GoalTrigger> goals, Predicate<GoalTrigger> isLeft)
    {
        GoalTrigger? nearest = null;
        foreach (var goal in goals)
            if (isLeft(goal) && (nearest == null || goal.Transform.Position.Z >= nearest.Transform.Position.Z))
                nearest = goal;
        return nearest;
    }
}
