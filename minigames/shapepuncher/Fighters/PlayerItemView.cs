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
    private const float FirstPush = 0.1f; // of the dash
    private const float MoreTime = 0.15f; // if the finger is still down then
    private const float DashReach = 1.7f;
    private const float RangedPause = 2.5f; // times the time between punches
    private const float waitTime = 0.35f; // to aim
    private const float waitDown = 0.5f; // until he lowers his arm again
    private const float DashBlow = 7; // how fast it carries foes off
    private const float DashLift = 0.3f; // upwards, for each unit sideways
    private const float BetweenBlows = 0.25f; // to the same foe
    private const float ReboundPush = 6;
    private const float ReboundTime = 0.35f;
    private const int Dizziest = 2; // times as dizzy as after the first whirl
    private const float ClearHead = 3; // after so long, he isn't dizzier than the first time

    public RagdollController controller = null!;
    public BloodBar blood = null!;
    public WeaponProxy weaponProxy = null!;
    public int originBlood = 200;
    public int Damage = 10;
    public float totalAtkTime = 0.5f;

    /// <summary>How hard his punches push.</summary>
    public float defaultForce = 6;

    /// <summary>How far he reaches beyond himself.</summary>
    public float radius = 1;

    /// <summary>Only the boxer's.</summary>
    public SkillProxy skillProxy = null!;
    public SceneObject Splash = null!;
    public SceneObject Ring = null!; // to swim in

    private float atkTime;
    private bool isPunch; // his fist is out, and has met nobody yet
    private float dashLeft;
    private Vector3 dash;
    private BonusType curBonusType;
    private bool isSafe; // in his great blows
    private bool isInSkill; // until he isn't dizzy any more
    private int whirls; // in a row
    private float lastDizzy = float.NegativeInfinity;
    private float lastRebound = float.NegativeInfinity;

    public RoleState State { get; protected set; } = RoleState.Idle;

    public int Blood { get; private set; }

    public Vector3 Body => controller.Body;

    /// <summary>His trunk, which <see cref="Send"/> tells of when he is struck.</summary>
    public Transform BodyTR => controller.ragdoll.Bodies[0].Transform;

    public bool IsAlive => State is not (RoleState.None or RoleState.Die);

    public EnemyWeaponType weaponType => weaponProxy.Current;

    /// <summary>When he last took a blow of the boxer.</summary>
    internal float LastBlow { get; set; } = float.NegativeInfinity;

    /// <summary>None gets through to him in his great blows, and none when the last foe has fallen.</summary>
    private bool IsUnhurt => isSafe || EnemyMgr.Instance.IsDecided;

    protected virtual PlayerItemView? Target => EnemyMgr.Instance.GetNearEnemy(Body);

    protected bool IsRangeATK => weaponType is EnemyWeaponType.Gun or EnemyWeaponType.CrossBow or EnemyWeaponType.Cannon;

    private float WeaponLength => weaponType is EnemyWeaponType.BaseBall or EnemyWeaponType.Plunger or EnemyWeaponType.DoubleAxe ? 0.5f : 0;

    private float Reach => radius + 0.7f + WeaponLength;

    public virtual void StartBattle()
    {
        State = RoleState.Move;
        weaponProxy.Hold(controller.WeaponArm);
    }

    /// <summary>A bit of the line has been drawn: he dashes that way.</summary>
    public void MoveToTarget(Vector3 direction)
    {
        if (!IsAlive || !controller.IsStanding || Time.Now - lastRebound < ReboundTime)
            return;

        if (State != RoleState.DrawMove)
            SoundMgr.Instance.Play("swing");
        (State, dash, dashLeft) = (RoleState.DrawMove, direction, DashTime);
        skillProxy.ShowBoxEffect();
        controller.Rotate(direction);
        controller.PunchNotDown(PunchType.Right);
        controller.Move(direction * DashSpeed);
    }

    /// <summary>The finger rests at the end of the line: the dash takes him a bit farther.</summary>
    public void MoveContinus()
    {
        if (State == RoleState.DrawMove)
            dashLeft += MoreTime;
    }

    public void UseSkill(DrawType drawType)
    {
        if (IsAlive && controller.IsStanding)
            StartRoutine(PlaySkill(skillProxy.skillList[(int)drawType - 1]));
    }

    /// <summary>A shield stops his dash. What is left of the line takes him nowhere.</summary>
    public void Rebound()
    {
        if (State != RoleState.DrawMove || isInSkill)
            return;

        lastRebound = Time.Now;
        PutDown();
        controller.Push(dash * -ReboundPush);
    }

    /// <summary>Somebody else's blow or shot makes him stagger.</summary>
    /// <param name="isHeavy">It drives him back, too.</param>
    public void BePushed(Vector3 push, bool isHeavy = false)
    {
        if (IsUnhurt)
            return;

        controller.Push(push);
        if (isHeavy)
            controller.Knock(push);
    }

    public void BeAtk(int damage)
    {
        if (!IsAlive || IsUnhurt || curBonusType == BonusType.Invulnerability)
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
        curBonusType = type;
        switch (type)
        {
            case BonusType.Invulnerability:
                skillProxy.EffectStrong.Active = true;
                controller.Object.Get<Dyed>().Set("paint", skillProxy.matStrong);
                break;
            case BonusType.IncreasingGloves:
                Damage = 20;
                weaponProxy.SetBoxSize(2);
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
        if (skillProxy != null) // a great blow may not be over
        {
            skillProxy.HideBoxEffect();
            skillProxy.Stars.Active = false;
        }

        State = RoleState.Idle;
        controller.Move(default);
        controller.Rotate(-Vector3.UnitZ);
        controller.animator.CrossFade("Win", 0.2f);
    }

    protected virtual void Death()
    {
        State = RoleState.Die;
        skillProxy.HideBoxEffect();
        skillProxy.Stars.Active = !controller.IsLocked; // in the lake he has a clear head
        controller.Move(default);
        Send.SendMsg(SendType.PlayerDeath);
    }

    /// <summary>What he held has been torn off, or is taken from him.</summary>
    protected virtual void OnBreakWeapon() => weaponProxy.ReleaseWeapon();

    protected override void OnStart()
    {
        Blood = originBlood;
        weaponProxy.BreakWeapon += OnBreakWeapon;
        controller.punchStartCallBack += () => isPunch = true;
        controller.punchCompleteCallBack += () => isPunch = false;
    }

    protected override void OnFixedUpdate()
    {
        if (controller.IsLocked || BattleMgr.Instance.state == BattleState.Wait)
            return;

        if (Body.Y <= HIDE_HEIGH && (IsAlive || this is not EnemyItemView)) // beaten foes are gone soon
        {
            Drown();
            return;
        }

        if (!IsAlive || State == RoleState.Idle || !controller.IsStanding)
            return;

        atkTime += Time.Step;
        Fight();
        if (isPunch && Target is var target && target != null && controller.IsTouching(target.controller.ragdoll.Bodies, WeaponLength))
        {
            isPunch = false;
            Strike(target);
        }
    }

    /// <summary>What he does by himself: he strikes at whoever is in reach.</summary>
    protected virtual void Fight()
    {
        if (State == RoleState.DrawMove)
        {
            if (!isInSkill)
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
        if (!IsTime(totalAtkTime))
            return;

        controller.Punch(Chance.Range(0, 2) == 0 ? PunchType.Left : PunchType.Right);
    }

    protected void ShootAfter(float pause, PlayerItemView target)
    {
        if (!IsTime(pause))
            return;

        controller.PunchNotDown(PunchType.Right);
        Tweens.CallLater(waitTime, () => Fire(target)).For(this);
    }

    protected bool IsInReach(PlayerItemView target) => Distance(target.Body - Body) <= Reach;

    /// <summary>His fist, or what it holds, has met somebody.</summary>
    protected virtual void Strike(PlayerItemView target)
    {
        if (State == RoleState.DrawMove)
            return;

        EnemyMgr.Instance.ShowBlow(target.Body, "punch");
        ((EnemyItemView)target).BeHit(this, Damage, controller.Facing * defaultForce, isGreat: false);
    }

    protected static float Distance(Vector3 way) => (way with { Y = 0 }).Length();

    /// <summary>A shot leaves each muzzle of what he holds.</summary>
    protected virtual void CreateBullet(BulletType type, Vector3 direction, Transform muzzle) =>
        Send.SendMsg(SendType.TryCreatePlayerBullet, type, direction, muzzle, this);

    private bool IsTime(float pause)
    {
        if (atkTime < pause)
            return false;

        atkTime = 0;
        return true;
    }

    private void Fire(PlayerItemView target)
    {
        Tweens.CallLater(waitDown, PutWeaponDown).For(this);
        if (!IsAlive || !controller.IsStanding || target == null || !IsRangeATK)
            return;

        foreach (var muzzle in weaponProxy.Muzzles)
            CreateBullet(GetBulletType(), Vector3.Normalize(target.Body - muzzle.Position), muzzle);
    }

    private void PutWeaponDown()
    {
        if (IsAlive && State != RoleState.DrawMove && controller.IsStanding)
            controller.PunchDown();
    }

    private BulletType GetBulletType() => weaponType switch
    {
        EnemyWeaponType.Gun => BulletType.Gun,
        EnemyWeaponType.CrossBow => BulletType.Arrow,
        EnemyWeaponType.Cannon => BulletType.Cannon,
        _ => BulletType.None,
    };

    private void Dash()
    {
        EnemyMgr.Instance.ForEachNear(Body + dash, DashReach, HitInDash);
        var wasPushed = dashLeft <= DashTime - FirstPush;
        dashLeft -= Time.Step;
        if (!wasPushed && dashLeft <= DashTime - FirstPush)
            Send.SendMsg(SendType.PlayerMoveComplete);
        if (dashLeft <= 0)
            PutDown();
    }

    private void PutDown()
    {
        controller.PunchDown();
        controller.Move(default);
        skillProxy.HideBoxEffect();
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
        (State, isSafe, isInSkill) = (RoleState.DrawMove, true, true);
        controller.Move(default);
        if (skill.Ahead > 0 && EnemyMgr.Instance.FindShooter(Body) is var shooter && shooter != null)
            controller.Rotate(shooter.Body - Body);
        controller.animator.CrossFade(skill.Movement, 0.05f);
        SoundMgr.Instance.Play("magic");
        skillProxy.ShowBoxEffect();
        yield return Wait.Seconds(skill.Delay);

        skillProxy.ShowSkill(skill);
        yield return Wait.Seconds(skill.Duration - skill.Delay);

        isSafe = false;
        skillProxy.HideBoxEffect();
        controller.PunchDown();
        if (skill.Dizzy > 0 && IsAlive)
        {
            whirls = Time.Now - lastDizzy > ClearHead ? 1 : Math.Min(whirls + 1, Dizziest);
            skillProxy.Stars.Active = true;
            yield return Wait.Seconds(skill.Dizzy * whirls);
            lastDizzy = Time.Now;
            skillProxy.Stars.Active = !IsAlive && !controller.IsLocked;
        }

        isInSkill = false;
        if (IsAlive)
            State = RoleState.Move;
        Send.SendMsg(SendType.SkillComplete);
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
        if (!IsAlive)
        {
            skillProxy.Stars.Active = false;
            return;
        }

        if (EnemyMgr.Instance.IsDecided && this is not EnemyItemView)
        {
            State = RoleState.Idle; // he has won all the same
            return;
        }

        Blood = 0;
        Death();
    }
}
