using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Somebody with a soft weapon, who comes nearer once the player has begun to draw.</summary>
public class EnemyItemView : PlayerItemView
{
    private const float Raised = 0.6f; // how long he waits before he strikes
    private const float FarSight = 10; // of those who keep their place
    private const float RangedReach = 8;
    private const float Personal = 1.8f; // the room that each has for himself
    private const float Wary = 3; // for how long only the great blows throw him over again
    private static readonly Color COLOR_DEATH = new(0.74f, 0.74f, 0.74f);

    public float MoveSpeed = 2.4f;
    public bool IsCanMove = true;
    public SceneObject Smoke = null!;

    private float lastFall = float.NegativeInfinity;

    protected override PlayerItemView? Target => PlayerMgr.Instance.ItemView is var boxer && boxer.IsAlive ? boxer : null;

    public virtual void SetWeapon(EnemyWeaponType type)
    {
        weaponProxy.SetWeapon(type);
        radius = IsRangeATK ? RangedReach : 1;
    }

    /// <param name="blow">The speed at which it carries him off, or for a punch, how hard it is.</param>
    /// <param name="isGreat">One of the boxer's great blows, which takes his weapon too.</param>
    public virtual void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        if (!IsAlive)
            return;

        if (isGreat || (by.State == RoleState.DrawMove && Time.Now - lastFall > Wary))
        {
            lastFall = Time.Now;
            controller.Fling(blow);
        }
        else
        {
            controller.Push(blow);
        }

        if (isGreat)
            LoseWeapon();
        BeAtk(damage);
    }

    /// <summary>A trap hurts him.</summary>
    public void BeTrapAtk(Vector3 speed, int damage)
    {
        if (!IsAlive)
            return;

        EnemyMgr.Instance.ShowBlow(Body, "hit-hard");
        controller.Fling(speed);
        BeAtk(damage);
    }

    protected virtual void LoseWeapon()
    {
        weaponProxy.ReleaseWeapon();
        radius = 1;
    }

    protected override void Death()
    {
        if (State is RoleState.Idle or RoleState.Die)
            return;

        State = RoleState.Die;
        LoseWeapon();
        Send.SendMsg(SendType.EnemyDeath);
        if (Body.Y <= HIDE_HEIGH)
            return;

        SoundMgr.Instance.Play("pop");
        var dye = controller.Object.Get<Dyed>();
        foreach (var name in (string[])["skin", "shoe", "paint"])
            dye.Set(name, COLOR_DEATH);
        Tweens.CallLater(1.2f, Vanish).For(this);
    }

    protected override void Fight()
    {
        var boxer = Target;
        if (boxer == null)
        {
            Cheer();
            return;
        }

        if (!PlayerMgr.Instance.IsPlayerMove)
        {
            controller.Move(default);
            return;
        }

        var way = (boxer.Body - Body) with { Y = 0 };
        if (!IsCanMove && way.Length() > FarSight)
            return;

        var wasInReach = State == RoleState.ATK;
        State = IsInReach(boxer) ? RoleState.ATK : RoleState.Move;
        controller.Rotate(way);
        controller.Move(State == RoleState.ATK || !IsCanMove ? default : Avoid(Vector3.Normalize(way)) * MoveSpeed);
        if (State == RoleState.ATK && !wasInReach)
            WaitFor(Raised);
        if (State == RoleState.ATK || (IsRangeATK && !IsCanMove))
            Attack(boxer);
    }

    protected virtual void Attack(PlayerItemView boxer)
    {
        if (IsRangeATK)
            ShootAfter(totalAtkTime, boxer);
        else
            TryPunch();
    }

    protected override void Strike()
    {
        var boxer = Target;
        if (!IsAlive || boxer == null || !IsInReach(boxer))
            return;

        EnemyMgr.Instance.ShowBlow(boxer.Body, "hit-soft");
        boxer.BeAtk(controller.Facing * 5, Damage);
    }

    private void Vanish()
    {
        Scene.Create(Smoke, Body with { Y = 1.5f }, Quaternion.Identity, Object.Parent).Destroy(2);
        State = RoleState.None;
        Object.Active = false;
    }

    /// <summary>Nobody walks into another one.</summary>
    private Vector3 Avoid(Vector3 way)
    {
        foreach (var other in EnemyMgr.Instance.EnemyItemViewList)
            if (other != this && other.IsAlive && (Body - other.Body) is var apart && Distance(apart) is > 0.01f and < Personal)
                way += Vector3.Normalize(apart with { Y = 0 }) * 1.2f;
        return way.Length() > 1 ? Vector3.Normalize(way) : way;
    }
}

/// <summary>Nothing reaches him from the front until a great blow takes his shield.</summary>
public sealed class EnemyShieldItemView : EnemyItemView
{
    public override void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        var isBehindShield = weaponType == EnemyWeaponType.Shield && Vector3.Dot(controller.Facing, Vector3.Normalize(by.Body - Body)) > 0.2f;
        if (isGreat || !isBehindShield)
        {
            base.BeHit(by, damage, blow, isGreat);
            return;
        }

        SoundMgr.Instance.Play("shield");
        controller.Push(Vector3.Normalize(blow) * 6);
    }

    /// <summary>He only strikes when he has nothing to hide behind.</summary>
    protected override void Attack(PlayerItemView boxer)
    {
        if (weaponType != EnemyWeaponType.Shield)
            TryPunch();
    }
}

/// <summary>Larger than all others. Blows hardly move him.</summary>
public sealed class EnemyBossItemView : EnemyItemView
{
    public override void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        controller.Push(Vector3.Normalize(blow) * 6);
        BeAtk(damage);
    }
}
