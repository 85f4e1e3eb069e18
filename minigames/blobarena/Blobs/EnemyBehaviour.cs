using System.Numerics;
using Engine;

namespace BlobArena;

public enum EAIState { None, RandomMove, FindEmpty, CloseToEnemy, Pursuit }

/// <summary>Wanders, feeds, and hunts whoever is near, as its row of the table says.</summary>
public sealed class EnemyBehaviour : RoleBehaviour
{
    private const float StuckTime = 1;
    private const float StuckDistance = 0.1f;
    private const float FirstPeace = 5; // nobody is hunted before he has looked around

    private int[] chances = [];
    private int[] wanderTime = [];
    private int[] closeTime = [];
    private int[] pursuitTime = [];
    private int warningDistance;
    private int pursuitPlayerCD;
    private Vector2 wanderDir;
    private Drop? targetDrop;
    private RoleBehaviour? targetRole;
    private Vector2 lastPos;
    private float doingTime;
    private float peaceTime;
    private float speed;
    private float stuckTime;

    public EAIState CurState { get; private set; }

    public void InitAI(EAIType type)
    {
        var habits = StaticPool.Get<RobotStatic>().GetByKey((int)type) ?? throw new InvalidDataException($"The table of rivals has no row {(int)type}.");
        (chances, wanderTime) = (StaticItem.Split(habits.Param1), StaticItem.Split(habits.Param2));
        (closeTime, pursuitTime) = (StaticItem.Split(habits.Param3), StaticItem.Split(habits.Param5));
        (warningDistance, pursuitPlayerCD) = (habits.Param4, habits.Param6);
        (CurState, peaceTime, stuckTime) = (EAIState.None, FirstPeace, 0);
    }

    protected override void OnUpdate()
    {
        if (!CanBattle || !IsAlive || Time.Step == 0 || TurnAwayIfStuck()) // nobody thinks during a pause
            return;

        if (peaceTime > 0)
            peaceTime -= Time.Step;
        else if (CurState != EAIState.Pursuit && Hunt())
            return;

        doingTime -= Time.Step;
        switch (CurState)
        {
            case EAIState.None:
                Choose();
                break;
            case EAIState.RandomMove when doingTime > 0:
                mBody.Velocity = wanderDir * speed;
                break;
            case EAIState.FindEmpty when targetDrop != null && WorldManager.Instance.IsEmptyDrop(targetDrop):
                GoTo(targetDrop.Transform.Flat());
                break;
            case EAIState.CloseToEnemy or EAIState.Pursuit when doingTime > 0 && targetRole != null && targetRole.IsAlive:
                GoTo(targetRole.Place);
                break;
            default:
                if (CurState == EAIState.Pursuit && targetRole != null && targetRole.IsPlayer)
                    peaceTime = pursuitPlayerCD;
                CurState = EAIState.None;
                break;
        }
    }

    private static float TimeIn(int[] range) => Chance.Range((float)range[0], range[1]);

    private void GoTo(Vector2 place) => mBody.Velocity = (place - Place).Unit() * speed;

    private bool TurnAwayIfStuck()
    {
        if (CurState == EAIState.None || Vector2.Distance(Place, lastPos) > StuckDistance)
        {
            (stuckTime, lastPos) = (0, Place);
            return false;
        }

        stuckTime += Time.Step;
        if (stuckTime <= StuckTime)
            return false;

        stuckTime = 0;
        Wander(Vector2.Transform(HeadDir, Matrix3x2.CreateRotation(Chance.Range(90, 270) * MathF.PI / 180)));
        return true;
    }

    private bool Hunt()
    {
        var nearest = WorldManager.Instance.GetClosestTargetRole(this);
        if (nearest == null || Vector2.Distance(nearest.Place, Place) > warningDistance)
            return false;

        (targetRole, doingTime, speed, CurState) = (nearest, TimeIn(pursuitTime), NormalMoveSpeed, EAIState.Pursuit);
        return true;
    }

    private void Choose()
    {
        var draw = Chance.Value * 100;
        if (draw <= chances[0])
        {
            Wander(SceneExtension.RandomInDisc().Unit());
        }
        else if (draw <= chances[0] + chances[1])
        {
            targetDrop = WorldManager.Instance.GetRandomDrop();
            if (targetDrop != null)
                (CurState, speed) = (EAIState.FindEmpty, DrawSpeed());
        }
        else if (draw <= chances[0] + chances[1] + chances[2])
        {
            targetRole = WorldManager.Instance.GetClosestTargetRole(this);
            if (targetRole != null)
                (CurState, speed, doingTime) = (EAIState.CloseToEnemy, DrawSpeed(), TimeIn(closeTime));
        }
    }

    private void Wander(Vector2 direction) =>
        (CurState, wanderDir, doingTime, speed) = (EAIState.RandomMove, direction, TimeIn(wanderTime), DrawSpeed());

    private float DrawSpeed() => Chance.Range(BaseSpeed * StaticPool.GetRateListByType(ERateType.Speed)[^1].Rate / 100, NormalMoveSpeed);
}
