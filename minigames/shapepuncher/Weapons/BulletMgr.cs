using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum BulletType
{
    None,
    Gun,
    Arrow,
    Cannon,
}

/// <summary>A cork, a plunger or a cannon ball. It is a body that meets fighters of one side, and pushes whom it hits.</summary>
public sealed class BulletItemView : Component
{
    private const float moveTime = 2;

    private bool isHit;
    private float curTime;

    public BulletType Type;

    /// <summary>Null for that of a trap.</summary>
    public PlayerItemView? Shooter { get; private set; }

    public int Damage { get; private set; }

    public void Launch(PlayerItemView? shooter, Vector3 velocity, int damage)
    {
        (Shooter, Damage, isHit, curTime) = (shooter, damage, false, 0);
        Object.Layer = shooter is EnemyItemView ? ShapePuncherEnter.EnemyShots : ShapePuncherEnter.Shots;
        Get<Body3D>().Velocity = velocity;
        Get<Body3D>().AngularVelocity = default;
    }

    protected override void OnFixedUpdate()
    {
        curTime += Time.Step;
        if (curTime >= moveTime || isHit)
            BulletMgr.Instance.Take(this);
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (isHit)
            return;

        isHit = true; // once; it is gone after the step
        BulletMgr.Instance.Hit(this, contact.Other.Object, Vector3.Normalize(contact.Other.Object.Transform.Position - Transform.Position));
    }
}

/// <summary>Lets shots fly, and tells whom they hurt.</summary>
public sealed class BulletMgr : Listener
{
    private const float TrapSpeed = 14;
    private const float TrapForce = 6.5f;

    public SceneObject Gun = null!;
    public SceneObject Arrow = null!;
    public SceneObject Cannon = null!;

    private readonly Dictionary<BulletType, CopyPool> pools = [];

    public static BulletMgr Instance => Scene.Get<BulletMgr>();

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers =>
    [
        (SendType.TryCreateBullet, OnTryCreateBullet),
        (SendType.TryCreatePlayerBullet, OnTryCreateBullet),
        (SendType.CreateTrapCannonBullet, OnCreateTrapCannonBullet),
    ];

    /// <summary>Its time is over.</summary>
    public void Take(BulletItemView bullet)
    {
        if (bullet.Type == BulletType.Cannon)
            ParticleMgr.Instance.CreateParticle(ParticleType.Fx_cannon, bullet.Transform.Position, Camera.Main!.Transform.Rotation);
        pools[bullet.Type].Return(bullet.Object);
    }

    /// <param name="part">Of a fighter.</param>
    public void Hit(BulletItemView bullet, SceneObject part, Vector3 way)
    {
        PlayerItemView? fighter = bullet.Shooter is EnemyItemView ? PlayerMgr.Instance.ItemView : EnemyMgr.Instance.FindEnemy(part);
        if (fighter == null || !fighter.IsAlive)
            return;

        if (fighter.weaponType == EnemyWeaponType.Shield && Vector3.Dot(fighter.controller.Facing, way) < -0.2f)
        {
            SoundMgr.Instance.Play("shield");
            return;
        }

        if (bullet.Shooter == null)
        {
            Send.SendMsg(SendType.PlayerTrapATK, part, bullet.Transform.Position, bullet.Damage, TrapForce);
            return;
        }

        EnemyMgr.Instance.ShowBlow(fighter.Body, "hit-soft");
        if (bullet.Shooter is EnemyItemView)
            Send.SendMsg(SendType.EnemyATK, bullet.Damage);
        else
            Send.SendMsg(SendType.PlayerATK, part, bullet.Damage);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        pools[BulletType.Gun] = new CopyPool(Gun, Object);
        pools[BulletType.Arrow] = new CopyPool(Arrow, Object);
        pools[BulletType.Cannon] = new CopyPool(Cannon, Object);
    }

    private void OnTryCreateBullet(object[] objs)
    {
        var (type, shooter) = ((BulletType)objs[0], (PlayerItemView)objs[3]);
        var speed = type switch { BulletType.Cannon => 10, BulletType.Gun => 13, _ => 17 };
        Launch(shooter, type, (Transform)objs[2], (Vector3)objs[1] * speed, shooter.Damage);
    }

    private void OnCreateTrapCannonBullet(object[] objs)
    {
        var muzzle = (Transform)objs[1];
        Launch(null, (BulletType)objs[0], muzzle, muzzle.Forward * TrapSpeed, (int)objs[2]);
    }

    private void Launch(PlayerItemView? shooter, BulletType type, Transform muzzle, Vector3 velocity, int damage)
    {
        pools[type].Take(muzzle.Position, Euler.Look(velocity, Vector3.UnitY)).Get<BulletItemView>().Launch(shooter, velocity, damage);
        SoundMgr.Instance.Play(type switch { BulletType.Cannon => "cannon", BulletType.Gun => "pop", _ => "arrow" });
    }
}
