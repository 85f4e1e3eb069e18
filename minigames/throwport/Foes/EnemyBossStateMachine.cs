using Engine;

namespace ThrowPort;

public enum EnemyBossState
{
    Idle,
    Attack,
    Hurt,
    Dead,
}

/// <summary>Decides what a boss does next, and counts the blows.</summary>
public sealed class EnemyBossStateMachine : Component
{
    public int healtlh = 3;

    private readonly Flow<EnemyBossState> fsm = new();
    private float began;

    public EnemyBossState currentState => fsm.Active;

    public bool isDead => healtlh <= 0;

    /// <summary>Not while he still takes the last blow.</summary>
    public bool canHurt { get; internal set; } = true;

    private float Passed => Time.Now - began;

    public void GetHurt()
    {
        if (!canHurt || isDead)
            return;

        canHurt = false;
        healtlh--;
        fsm.Fire(isDead ? "Die" : "Hurt");
        if (isDead)
            GameManager.Instance.EnemyKilled();
    }

    internal void ResetTimer() => began = Time.Now;

    internal void LeaveHurt() => fsm.Leave();

    protected override void OnStart()
    {
        var boss = Get<EnemyBossBase>();
        fsm.Add(EnemyBossState.Idle, new EnemyBossIdle(boss, this));
        fsm.Add(EnemyBossState.Attack, new EnemyBossAttack(boss, this));
        fsm.Add(EnemyBossState.Hurt, new EnemyBossHurt(boss, this));
        fsm.Add(EnemyBossState.Dead, new EnemyBossDead(boss));
        fsm.On("Die", EnemyBossState.Dead);
        fsm.On("Hurt", EnemyBossState.Hurt, EnemyBossState.Idle);
        fsm.On("Hurt", EnemyBossState.Hurt, EnemyBossState.Attack);
        fsm.Join(EnemyBossState.Idle, EnemyBossState.Attack, () => Passed > 0.1f && boss.LongRangeDetectPlayer());
        fsm.Join(EnemyBossState.Attack, EnemyBossState.Idle, () => Passed > 0.2f && boss.CheckCurrentIsBeyondOne("Attack"));
        fsm.Join(EnemyBossState.Hurt, EnemyBossState.Idle, () => boss.CheckCurrentIsBeyondOne("Angry2"));
        fsm.Join(EnemyBossState.Hurt, EnemyBossState.Attack, () => Passed > 0.1f && boss.LongRangeDetectPlayer());
        fsm.Begin(EnemyBossState.Idle);
    }

    protected override void OnUpdate() => fsm.Step();
}

internal sealed class EnemyBossIdle(EnemyBossBase boss, EnemyBossStateMachine machine) : FlowState
{
    public override void Enter()
    {
        machine.ResetTimer();
        machine.canHurt = true;
        boss.IdleState();
    }
}

internal sealed class EnemyBossAttack(EnemyBossBase boss, EnemyBossStateMachine machine) : FlowState
{
    public override void Enter()
    {
        boss.AttackPlayer();
        machine.ResetTimer();
    }
}

internal sealed class EnemyBossDead(EnemyBossBase boss) : FlowState
{
    public override void Enter() => boss.BossDead();
}

/// <summary>He lies limp, appears somewhere else, and is angry.</summary>
internal sealed class EnemyBossHurt(EnemyBossBase boss, EnemyBossStateMachine machine) : FlowState
{
    private const float Limp = 1.5f;
    private const float Duration = 3;

    private float began;
    private bool isFlash;

    public override bool NeedsExitTime => true;

    public override void Enter()
    {
        (began, isFlash) = (Time.Now, false);
        boss.GetHurt();
    }

    public override void Step()
    {
        if (!isFlash && Time.Now - began > Limp)
        {
            isFlash = true;
            boss.FlashToNextPos();
        }

        if (Time.Now - began > Duration)
            machine.LeaveHurt();
    }
}
