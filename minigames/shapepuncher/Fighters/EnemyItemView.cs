using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ShapePuncher;

/// <summary>Somebody with a soft weapon, who comes nearer once the player has begun to draw.</summary>
public class EnemyItemView : PlayerItemView
{
    internal const float FarSight = 10; // of those who keep their place
    private const float RangedReach = 8;
    private const float Personal = 2.1f; // the room that each has for himself
    private const int Attackers = 3; // at a time: the others wait, so that one sees the boxer
    private const float Waiting = 4.4f; // how far from him
    private const float SameBlow = 0.5f; // a trap meets several of his limbs, one after the other
    private static readonly Color COLOR_DEATH = new(0.74f, 0.74f, 0.74f);

    public float MoveSpeed = 3.2f;
    public bool IsCanMove = true;

    private readonly Cooldown traps = new();
    private float wary = 3; // for how long after a fall only the great blows throw him over again
    private float firmness = 1; // how far blows throw him
    private float lastFall = float.NegativeInfinity;

    /// <summary>He stands on something in the water beyond the ropes, where no fist reaches him.</summary>
    internal bool IsAfloat => Body.Z > Arena.Instance.Half.Y + 1;

    /// <summary>How fast traps carry him off, for each unit of their force.</summary>
    protected virtual float TrapSpeed => 1.7f;

    protected override PlayerItemView? Target => PlayerMgr.Instance.ItemView is var boxer && boxer.IsAlive ? boxer : null;

    public virtual void SetWeapon(EnemyWeaponType type)
    {
        weaponProxy.SetWeapon(type);
        radius = IsRangeATK ? RangedReach : 1;
        if (EnemyMgr.Instance.Paints.TryGetValue(type.ToString(), out var paint))
            controller.Object.Get<Dyed>().Set("paint", paint);
    }

    /// <summary>He strikes harder, and stands more firmly.</summary>
    /// <param name="share">0 for those of the first levels, 1 for those of the last.</param>
    public void Toughen(float share)
    {
        Damage += (int)(Damage * 0.3f * share);
        wary += share;
        firmness = 1 - (0.25f * share);
    }

    /// <param name="blow">The speed at which it carries him off, or for a punch, how hard it is.</param>
    /// <param name="isGreat">One of the boxer's great blows. They mostly tear off his weapon, too.</param>
    public virtual void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        if (!IsAlive)
            return;

        if (isGreat || (by.State == RoleState.DrawMove && Time.Now - lastFall > wary))
        {
            lastFall = Time.Now;
            controller.Fling(blow * firmness);
        }
        else
        {
            controller.Push(blow);
        }

        BeAtk(damage);
    }

    /// <summary>A trap hurts him.</summary>
    /// <param name="from">Where the blow comes from; zero for one from below.</param>
    public void BeTrapAtk(Vector3 from, int damage, float force)
    {
        if (!traps.TryStart(SameBlow))
            return;

        EnemyMgr.Instance.ShowBlow(Body, "hit-hard");
        var way = from == default ? Vector3.UnitY : Vector3.Normalize((Body - from) with { Y = 0 }) + new Vector3(0, 0.5f, 0);
        controller.Fling(way * force * TrapSpeed);
        BeAtk(damage);
    }

    /// <summary>The ground shakes below him.</summary>
    public virtual void BeShaken()
    {
    }

    /// <summary>Whether something that was struck is a part of him.</summary>
    public bool IsContains(SceneObject part)
    {
        foreach (var body in controller.ragdoll.Bodies)
            if (body.Object == part)
                return true;
        return false;
    }

    /// <summary>From now on he has to come close, even if he had a place to keep.</summary>
    protected override void OnBreakWeapon()
    {
        base.OnBreakWeapon();
        (radius, IsCanMove) = (1, !IsAfloat);
    }

    /// <summary>What else goes with him.</summary>
    protected virtual void DeathEffect()
    {
    }

    protected override void Death()
    {
        if (State is RoleState.Idle or RoleState.Die)
            return;

        State = RoleState.Die;
        OnBreakWeapon();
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

        State = IsInReach(boxer) ? RoleState.ATK : RoleState.Move;
        controller.Rotate(way);
        controller.Move(IsCanMove ? Avoid(State == RoleState.ATK || MustWait(boxer, way.Length()) ? default : Vector3.Normalize(way)) * MoveSpeed : default);
        if ((State == RoleState.ATK || (IsRangeATK && !IsCanMove)) && boxer.controller.IsStanding) // nobody hits a man who is down
            Attack(boxer);
    }

    protected virtual void Attack(PlayerItemView boxer)
    {
        if (IsRangeATK)
            ShootAfter(totalAtkTime, boxer);
        else
            TryPunch();
    }

    protected override void Strike(PlayerItemView boxer)
    {
        if (!boxer.controller.IsStanding)
            return;

        EnemyMgr.Instance.ShowBlow(boxer.Body, "hit-soft");
        boxer.BePushed(controller.Facing * defaultForce, isHeavy: weaponType is EnemyWeaponType.BaseBall or EnemyWeaponType.DoubleAxe);
        Send.SendMsg(SendType.EnemyATK, Damage);
    }

    protected override void CreateBullet(BulletType type, Vector3 direction, Transform muzzle) =>
        Send.SendMsg(SendType.TryCreateBullet, type, direction, muzzle, this);

    private bool MustWait(PlayerItemView boxer, float distance)
    {
        if (distance > Waiting || IsRangeATK)
            return false;

        var nearer = 0;
        foreach (var other in EnemyMgr.Instance.EnemyItemViewList)
            if (other.IsAlive && !other.IsRangeATK && Distance(boxer.Body - other.Body) < distance)
                nearer++;
        return nearer >= Attackers;
    }

    private void Vanish()
    {
        ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, Body with { Y = 1.5f });
        DeathEffect();
        State = RoleState.None;
        Object.Active = false;
    }

    /// <summary>Nobody walks into another one, and those who strike make room for each other: their arms would throw them over.</summary>
    private Vector3 Avoid(Vector3 way)
    {
        foreach (var other in EnemyMgr.Instance.EnemyItemViewList)
            if (other != this && other.IsAlive && (Body - other.Body) is var apart && Distance(apart) is > 0.01f and < Personal)
                way += Vector3.Normalize(apart with { Y = 0 }) * 1.2f;
        return way.Length() > 1 ? Vector3.Normalize(way) : way;
    }
}

/// <summary>Nothing reaches him from the front until the ground shakes, and he drops his shield.</summary>
public sealed class EnemyShieldItemView : EnemyItemView
{
    public override void BeShaken() => OnBreakWeapon();

    public override void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        var isBehindShield = weaponType == EnemyWeaponType.Shield && Vector3.Dot(controller.Facing, Vector3.Normalize(by.Body - Body)) > 0.2f;
        if (!isBehindShield)
        {
            base.BeHit(by, damage, blow, isGreat);
            return;
        }

        SoundMgr.Instance.Play("shield");
        weaponProxy.Transform.PunchRotation(new Vector3(0, 0, 25), 0.3f);
        by.Rebound();
    }

    /// <summary>He only strikes when he has nothing to hide behind.</summary>
    protected override void Attack(PlayerItemView boxer)
    {
        if (weaponType != EnemyWeaponType.Shield)
            TryPunch();
    }
}

/// <summary>Larger than all others. Blows hardly move him, and his own come in pairs.</summary>
public sealed class EnemyBossItemView : EnemyItemView
{
    private bool isSecond;

    protected override float TrapSpeed => 0.5f; // he falls, but stays in the ring

    public override void SetWeapon(EnemyWeaponType type)
    {
        base.SetWeapon(type);
        radius = 2;
    }

    public override void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        controller.Push(Vector3.Normalize(blow) * 6);
        BeAtk(isGreat ? damage / 4 : damage); // only traps fell him quickly
    }

    /// <summary>His axe stays in his hand, even when he falls.</summary>
    protected override void OnBreakWeapon() => weaponProxy.Forget();

    protected override void Strike(PlayerItemView boxer)
    {
        base.Strike(boxer);
        isSecond = !isSecond;
        if (isSecond)
            controller.Punch(PunchType.Left);
    }
}
