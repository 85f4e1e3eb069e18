using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum RoleState
{
    None,

    /// <summary>The fight hasn't begun.</summary>
    Idle,
    Move,

    /// <summary>He dashes where the player draws, or makes one of the great blows.</summary>
    DrawMove,

    /// <summary>Somebody is within his reach.</summary>
    ATK,
    Die,
}

public enum DrawType
{
    None,
    Circle,
    Triangle,
    TriangleDown,
}

/// <summary>The boxer, and what all fighters have in common: health, a reach, a weapon.</summary>
public class PlayerItemView : Component
{
    protected const float HIDE_HEIGH = -1;

    private const float DashSpeed = 13;
    private const float DashTime = 0.25f; // after the last bit of a line
    private const float DashReach = 1.7f;
    private const float RangedPause = 2.5f; // times the time between punches
    private const float waitTime = 0.35f; // to aim
    private const float DashBlow = 7; // how fast it carries foes off
    private const float DashLift = 0.3f; // upwards, for each unit sideways
    private const float SkillLift = 0.5f;
    private const float PunchBlow = 6;
    private const float BetweenBlows = 0.25f; // to the same foe

    public RagdollController controller = null!;
    public BloodBar blood = null!;
    public WeaponProxy weaponProxy = null!;
    public int originBlood = 200;
    public int Damage = 10;
    public float totalAtkTime = 0.5f;

    /// <summary>How far he reaches beyond himself.</summary>
    public float radius = 1;

    /// <summary>The great blows, in the order of <see cref="DrawType"/>.</summary>
    public List<Skill> skillList = [];
    public SceneObject? EffectStrong;
    public SceneObject Splash = null!;
    public SceneObject Ring = null!; // to swim in

    private float atkTime;
    private float dashLeft;
    private Vector3 dash;
    private BonusType bonus;
    private bool isSafe;

    public RoleState State { get; protected set; } = RoleState.Idle;

    public int Blood { get; private set; }

    public Vector3 Body => controller.Body;

    public bool IsAlive => State is not (RoleState.None or RoleState.Die);

    public EnemyWeaponType weaponType => weaponProxy.Current;

    /// <summary>When he last took a blow of the boxer.</summary>
    internal float LastBlow { get; set; } = float.NegativeInfinity;

    protected virtual PlayerItemView? Target => EnemyMgr.Instance.GetNearEnemy(Body);

    protected bool IsRangeATK => weaponType is EnemyWeaponType.Gun or EnemyWeaponType.CrossBow or EnemyWeaponType.Cannon;

    private float Reach => radius + 0.9f + (weaponType is EnemyWeaponType.BaseBall or EnemyWeaponType.Plunger ? 0.5f : 0);

    public virtual void StartBattle() => State = RoleState.Move;

    /// <summary>A bit of the line has been drawn: he dashes that way.</summary>
    public void MoveToTarget(Vector3 direction)
    {
        if (!IsAlive || !controller.IsStanding)
            return;

        if (State != RoleState.DrawMove)
            SoundMgr.Instance.Play("swing");
        (State, dash, dashLeft) = (RoleState.DrawMove, direction, DashTime);
        controller.Rotate(direction);
        controller.PunchNotDown(PunchType.Right);
        controller.Move(direction * DashSpeed);
    }

    public void UseSkill(DrawType drawType)
    {
        if (IsAlive && controller.IsStanding)
            StartRoutine(PlaySkill(skillList[(int)drawType - 1]));
    }

    /// <summary>A blow or shot of somebody else. None gets through to him in his great blows, and none when the last foe has fallen.</summary>
    public void BeAtk(Vector3 push, int damage)
    {
        if (isSafe || EnemyMgr.Instance.IsDecided)
            return;

        controller.Push(push);
        BeAtk(damage);
    }

    public void BeAtk(int damage)
    {
        if (!IsAlive || bonus == BonusType.Invulnerability)
            return;

        Blood = Math.Max(Blood - damage, 0);
        blood.Show((float)Blood / originBlood);
        if (Blood > 0)
            return;

        controller.ActivateRagdoll();
        Death();
    }

    public void SetBonusEffect(BonusType type)
    {
        bonus = type;
        switch (type)
        {
            case BonusType.Invulnerability when EffectStrong != null:
                EffectStrong.Active = true;
                break;
            case BonusType.IncreasingGloves:
                Damage = 20;
                weaponProxy.Gloves(2);
                break;
            case BonusType.RandomWeapon:
                weaponProxy.SetWeapon((EnemyWeaponType)Chance.Range((int)EnemyWeaponType.BaseBall, (int)EnemyWeaponType.Shield + 1));
                break;
        }
    }

    /// <summary>The fight is won.</summary>
    public void Cheer()
    {
        if (controller.IsLocked)
            return;

        StopRoutines();
        State = RoleState.Idle;
        controller.Move(default);
        controller.Rotate(-Vector3.UnitZ);
        controller.animator.CrossFade("Win", 0.2f);
    }

    protected virtual void Death()
    {
        State = RoleState.Die;
        controller.Move(default);
        Send.SendMsg(SendType.PlayerDeath);
    }

    protected override void OnStart()
    {
        Blood = originBlood;
        controller.punchCompleteCallBack += Strike;
    }

    protected override void OnFixedUpdate()
    {
        if (!IsAlive || controller.IsLocked || BattleMgr.Instance.state == BattleState.Wait)
            return;

        if (Body.Y <= HIDE_HEIGH)
        {
            Drown();
            return;
        }

        atkTime += Time.Step;
        if (State != RoleState.Idle && controller.IsStanding)
            Fight();
    }

    /// <summary>What he does by himself: he strikes at whoever is in reach.</summary>
    protected virtual void Fight()
    {
        if (State == RoleState.DrawMove)
        {
            Dash();
            return;
        }

        weaponProxy.PickUp(Body);
        var target = Target;
        State = target != null && IsInReach(target) ? RoleState.ATK : RoleState.Move;
        if (target != null)
            controller.Rotate(target.Body - Body);
        if (IsRangeATK && target != null)
            ShootAfter(RangedPause * totalAtkTime, target);
        else if (!IsRangeATK && State == RoleState.ATK)
            TryPunch();
    }

    protected void TryPunch()
    {
        if (atkTime < totalAtkTime)
            return;

        atkTime = 0;
        controller.Punch(Chance.Range(0, 2) == 0 ? PunchType.Left : PunchType.Right);
    }

    protected void WaitFor(float attack) => atkTime = totalAtkTime - attack;

    protected void ShootAfter(float pause, PlayerItemView target)
    {
        if (atkTime < pause)
            return;

        atkTime = 0;
        controller.PunchNotDown(PunchType.Right);
        Tweens.CallLater(waitTime, () => Fire(target)).For(this);
    }

    protected bool IsInReach(PlayerItemView target) => Distance(target.Body - Body) <= Reach;

    /// <summary>A fist, or what it holds, is at its goal.</summary>
    protected virtual void Strike()
    {
        var target = Target;
        if (!IsAlive || target == null || State == RoleState.DrawMove || !IsInReach(target))
            return;

        EnemyMgr.Instance.ShowBlow(target.Body, "punch");
        ((EnemyItemView)target).BeHit(this, Damage, controller.Facing * PunchBlow, isGreat: false);
    }

    protected static float Distance(Vector3 way) => (way with { Y = 0 }).Length();

    private void Fire(PlayerItemView target)
    {
        controller.PunchDown();
        if (IsAlive && controller.IsStanding && target != null && IsRangeATK)
            BulletMgr.Instance.Create(this, weaponType, weaponProxy.Muzzle, target.Body);
    }

    private void Dash()
    {
        EnemyMgr.Instance.ForEachNear(Body + dash, DashReach, HitInDash);
        dashLeft -= Time.Step;
        if (dashLeft > 0)
            return;

        controller.PunchDown();
        controller.Move(default);
        State = RoleState.Move;
    }

    private void HitInDash(EnemyItemView enemy)
    {
        if (Time.Now - enemy.LastBlow < BetweenBlows)
            return;

        enemy.LastBlow = Time.Now;
        EnemyMgr.Instance.ShowBlow(enemy.Body, "punch");
        enemy.BeHit(this, Damage, DashBlow * Vector3.Normalize(dash + (0.3f * Vector3.Normalize(enemy.Body - Body)) + new Vector3(0, DashLift, 0)), isGreat: false);
    }

    private IEnumerator<Wait> PlaySkill(Skill skill)
    {
        Send.SendMsg(SendType.SkillStart);
        (State, dashLeft, isSafe) = (RoleState.DrawMove, skill.Duration + 1, true);
        dash = default;
        controller.Move(default);
        controller.animator.CrossFade(skill.Movement, 0.05f);
        SoundMgr.Instance.Play("magic");
        yield return Wait.Seconds(skill.Delay);

        var center = Body + (controller.Facing * skill.Ahead);
        var shown = Scene.Create(skill.Effect, Object.Parent);
        shown.Transform.Position = center with { Y = 0.12f };
        shown.Transform.LocalScale = new Vector3(skill.Reach * 2);
        shown.Destroy(1);
        EnemyMgr.Instance.ForEachNear(center, skill.Reach + 0.6f, enemy => HitBySkill(enemy, center, skill));
        yield return Wait.Seconds(skill.Duration - skill.Delay);

        isSafe = false;
        if (IsAlive)
            State = RoleState.Move;
        controller.PunchDown();
        Send.SendMsg(SendType.SkillComplete);
    }

    private void HitBySkill(EnemyItemView enemy, Vector3 center, Skill skill)
    {
        var away = (enemy.Body - center) with { Y = 0 };
        away = skill.Ahead > 0 || away.Length() < 0.1f ? controller.Facing : Vector3.Normalize(away);
        EnemyMgr.Instance.ShowBlow(enemy.Body, "hit-hard");
        enemy.BeHit(this, (int)MathF.Round(Damage * 1.25f), (away * skill.Speed) + new Vector3(0, skill.Speed * SkillLift, 0), isGreat: true);
    }

    /// <summary>He comes up again in a swimming ring, and stays out of the fight.</summary>
    private void Drown()
    {
        var place = Body;
        controller.Lock();
        Scene.Create(Splash, place with { Y = 0 }, Quaternion.Identity, Object.Parent).Destroy(2);
        Transform.Position = place with { Y = -2.1f };
        Transform.Rotation = Euler.Look(new Vector3(0, 0, -1), Vector3.UnitY);
        controller.animator.CrossFade("Swim", 0.1f);
        var ring = Scene.Create(Ring, Object).Transform;
        ring.LocalPosition = new Vector3(0, 0.45f, 0);
        Transform.MoveYTo(-1.85f, 1).Ease(Ease.InOutSine).Loops(-1, Loop.BackAndForth).For(this);
        if (EnemyMgr.Instance.IsDecided && this is not EnemyItemView)
        {
            State = RoleState.Idle; // he has won all the same
            return;
        }

        Blood = 0;
        Death();
    }
}

/// <summary>One of the boxer's great blows.</summary>
public sealed class Skill
{
    /// <summary>The state of his movements.</summary>
    public string Movement = "";
    public SceneObject Effect = null!;

    /// <summary>Seconds until it strikes, and until it is over.</summary>
    public float Delay = 0.3f;
    public float Duration = 0.9f;
    public float Reach = 2.8f;

    /// <summary>How far before him its middle is.</summary>
    public float Ahead;

    /// <summary>How fast it carries foes off.</summary>
    public float Speed = 10;
}
