using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>One stand for both: each goal turns its cup over to the other side. Who has none before him any more is through.</summary>
public sealed class BossHoopStand : BasePart
{
    private List<BossHoopStandPart> parts = [];

    public override void OnCheckPass(GoalTrigger trigger)
    {
        trigger.Get<BossHoopStandPart>(In.Parents).OnGoalTrigger();
        if (!parts.Exists(static part => part.mState == BossHoopStandPartState.Right))
            CurLevelEnter.MoveToNext(false, mIndex);
        if (!parts.Exists(static part => part.mState == BossHoopStandPartState.Left))
            CurLevelEnter.MoveToNext(true, mIndex);
    }

    /// <summary>The cup before the rival.</summary>
    public override GoalTrigger? FindNext() => FindBefore(isAI: true);

    /// <summary>A cup before one of the lanes.</summary>
    public GoalTrigger? FindBefore(bool isAI)
    {
        foreach (var part in parts)
            if (part.mState == BossHoopStandPartState.Left == isAI)
                return part.Get<GoalTrigger>(In.AllChildren);
        return null;
    }

    public override void OnReSet()
    {
        base.OnReSet();
        foreach (var part in parts)
            part.OnReSet();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        parts = FindAll<BossHoopStandPart>(In.AllChildren);
    }
}

public enum BossHoopStandPartState
{
    /// <summary>Before the rival.</summary>
    Left,

    /// <summary>Before the player.</summary>
    Right,
}

public sealed class BossHoopStandPart : Component
{
    private const float Tilt = 30;
    private const float TurnTime = 0.5f;

    public BossHoopStandPartState mState;
    public Transform Cup = null!;

    private BossHoopStandPartState initState;

    private Vector3 Turn => new(0, mState == BossHoopStandPartState.Right ? 180 : 0, 0);

    /// <summary>Towards those who throw.</summary>
    private Vector3 CupTurn => new(mState == BossHoopStandPartState.Right ? -Tilt : Tilt, 0, 0);

    public void OnGoalTrigger()
    {
        mState = mState == BossHoopStandPartState.Left ? BossHoopStandPartState.Right : BossHoopStandPartState.Left;
        Cup.TurnLocalTo(CupTurn, TurnTime);
        Transform.TurnTo(Turn, TurnTime).OnComplete(Empty);
    }

    public void OnReSet()
    {
        Tweens.Kill(Transform);
        Tweens.Kill(Cup);
        mState = initState;
        (Transform.Angles, Cup.LocalAngles) = (Turn, CupTurn);
        Empty();
    }

    protected override void OnCreate() => initState = mState;

    protected override void OnStart() => OnReSet();

    /// <summary>It can be scored again.</summary>
    private void Empty()
    {
        Get<GoalTrigger>(In.AllChildren).Reset();
        Cup.Get<Cup>().OnReSet();
    }
}
