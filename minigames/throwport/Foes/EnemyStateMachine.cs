using Engine;

namespace ThrowPort;

public enum EnemyState
{
    Idle,
    Walk,
    Attack,
    Die,
    Ready,
}

/// <summary>Decides what an enemy does next, after its <see cref="EnemyType"/>.</summary>
internal sealed class EnemyStateMachine
{
    private readonly Flow<EnemyState> fsm = new();
    private readonly EnemyBase enemyBase;
    private float began;

    public EnemyStateMachine(EnemyBase enemy)
    {
        enemyBase = enemy;
        fsm.Add(EnemyState.Idle, new EnemyIdle(enemy, this));
        fsm.Add(EnemyState.Attack, new EnemyAttack(enemy, this));
        fsm.Add(EnemyState.Ready, new EnemyReady(this));
        fsm.Add(EnemyState.Walk, new EnemyWalk(enemy, this));
        fsm.Add(EnemyState.Die, new EnemyDead());
        fsm.On("Die", EnemyState.Die);
        JoinStates();
        fsm.Begin(EnemyState.Idle);
    }

    /// <summary>The end of his way to which a walker goes: 0 is the left one.</summary>
    public int currentIndex { get; set; }

    private float Passed => Time.Now - began;

    public void ResetTimer() => began = Time.Now;

    public void EnemyDead() => fsm.Fire("Die");

    public void Step() => fsm.Step();

    private void JoinStates()
    {
        switch (enemyBase.enemyType)
        {
            case EnemyType.knife:
                fsm.Join(EnemyState.Idle, EnemyState.Attack, enemyBase.LongRangeDetectPlayer);
                fsm.Join(EnemyState.Attack, EnemyState.Idle, () => Passed >= 0.1f && HasStruck());
                break;
            case EnemyType.sword or EnemyType.unarmedfight:
                fsm.Join(EnemyState.Idle, EnemyState.Ready, () => Passed >= 0.1f && enemyBase.ShortRangeDetectPlayer());
                fsm.Join(EnemyState.Ready, EnemyState.Attack, () => Passed >= 0.1f);
                fsm.Join(EnemyState.Attack, EnemyState.Idle, () => Passed >= 0.1f && HasStruck());
                break;
            case EnemyType.shielder:
                if (enemyBase.canMove)
                {
                    fsm.Join(EnemyState.Idle, EnemyState.Walk, () => Passed > 2);
                    fsm.Join(EnemyState.Walk, EnemyState.Idle, () => MathF.Abs(enemyBase.Transform.Position.X - enemyBase.xRange[currentIndex]) < 0.1f);
                    fsm.Join(EnemyState.Walk, EnemyState.Attack, enemyBase.ShortRangeDetectPlayer);
                }

                fsm.Join(EnemyState.Idle, EnemyState.Attack, () => Passed >= 1 && enemyBase.ShortRangeDetectPlayer());
                fsm.Join(EnemyState.Attack, EnemyState.Idle, () => Passed >= 0.4f && HasStruck());
                break;
            case EnemyType.rocket:
                fsm.Join(EnemyState.Idle, EnemyState.Attack, () => Passed >= 1 && enemyBase.CheckCurrentIsBeyondOne("Idle") && enemyBase.LongRangeDetectPlayer());
                fsm.Join(EnemyState.Attack, EnemyState.Idle, HasStruck);
                break;
        }
    }

    private bool HasStruck() => enemyBase.CheckCurrentIsBeyondOne("Attack");
}

internal sealed class EnemyIdle(EnemyBase enemy, EnemyStateMachine machine) : FlowState
{
    public override void Enter()
    {
        enemy.CrossFade("Idle");
        machine.ResetTimer();
    }
}

internal sealed class EnemyReady(EnemyStateMachine machine) : FlowState
{
    public override void Enter() => machine.ResetTimer();
}

internal sealed class EnemyAttack(EnemyBase enemy, EnemyStateMachine machine) : FlowState
{
    public override void Enter()
    {
        enemy.CrossFade("Attack");
        machine.ResetTimer();
    }
}

internal sealed class EnemyDead : FlowState;

/// <summary>To one end of his island, and next time to the other.</summary>
internal sealed class EnemyWalk(EnemyBase enemy, EnemyStateMachine machine) : FlowState
{
    private const float speed = 1;

    private readonly Body3D body = enemy.Get<Body3D>();
    private float dir;

    public override void Enter()
    {
        dir = machine.currentIndex == 1 ? 1 : -1;
        enemy.CrossFade("Walk");
        enemy.ChangeDir(left: dir < 0);
    }

    public override void Step() => body.Velocity = body.Velocity with { X = dir * speed };

    public override void Exit()
    {
        body.Velocity = default;
        machine.currentIndex = 1 - machine.currentIndex;
    }
}
