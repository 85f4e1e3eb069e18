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

/// <summary>Lets corks, plungers and cannon balls fly. They hit whom they are meant for, or nobody.</summary>
public sealed class BulletMgr : Listener
{
    private const float moveTime = 2;
    private const float Thickness = 0.9f;
    private const float TrapSpeed = 14;
    private const float TrapForce = 6.5f;
    private const float Push = 8;

    public SceneObject Gun = null!;
    public SceneObject Arrow = null!;
    public SceneObject Cannon = null!;

    private readonly List<Bullet> bullets = [];
    private readonly Dictionary<BulletType, CopyPool> pools = [];

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers =>
    [
        (SendType.TryCreateBullet, OnTryCreateBullet),
        (SendType.TryCreatePlayerBullet, OnTryCreateBullet),
        (SendType.CreateTrapCannonBullet, OnCreateTrapCannonBullet),
    ];

    protected override void OnCreate()
    {
        base.OnCreate();
        pools[BulletType.Gun] = new CopyPool(Gun, Object);
        pools[BulletType.Arrow] = new CopyPool(Arrow, Object);
        pools[BulletType.Cannon] = new CopyPool(Cannon, Object);
    }

    protected override void OnFixedUpdate()
    {
        for (var i = bullets.Count - 1; i >= 0; i--)
        {
            var bullet = bullets[i];
            bullet.Time += Time.Step;
            bullet.Shown.Transform.Position += bullet.Velocity * Time.Step;
            if (bullet.Time < moveTime && !HasHit(bullet))
                continue;

            if (bullet.Type == BulletType.Cannon)
                ParticleMgr.Instance.CreateParticle(ParticleType.Fx_cannon, bullet.Shown.Transform.Position, Camera.Main!.Transform.Rotation);
            pools[bullet.Type].Return(bullet.Shown);
            bullets.RemoveAt(i);
        }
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
        var shown = pools[type].Take(muzzle.Position, Euler.Look(velocity, Vector3.UnitY));
        bullets.Add(new Bullet(shown, shooter, type, velocity, damage));
        SoundMgr.Instance.Play(type switch { BulletType.Cannon => "cannon", BulletType.Gun => "pop", _ => "arrow" });
    }

    private static bool HasHit(Bullet bullet)
    {
        var place = bullet.Shown.Transform.Position;
        if (bullet.Shooter is EnemyItemView)
            return PlayerMgr.Instance.ItemView is var boxer && IsHit(boxer, place) && Hurt(boxer, bullet);

        foreach (var enemy in EnemyMgr.Instance.EnemyItemViewList)
            if (IsHit(enemy, place))
                return Hurt(enemy, bullet);
        return false;
    }

    private static bool IsHit(PlayerItemView fighter, Vector3 place) => fighter.IsAlive && Vector3.Distance(fighter.Body + new Vector3(0, 0.4f, 0), place) < Thickness;

    private static bool Hurt(PlayerItemView fighter, Bullet bullet)
    {
        var way = Vector3.Normalize(bullet.Velocity);
        if (fighter.weaponType == EnemyWeaponType.Shield && Vector3.Dot(fighter.controller.Facing, way) < -0.2f)
        {
            SoundMgr.Instance.Play("shield");
            return true;
        }

        var struck = fighter.BodyTR.Object;
        if (bullet.Shooter == null)
        {
            Send.SendMsg(SendType.PlayerTrapATK, struck, fighter.Body - way, bullet.Damage, TrapForce);
            return true;
        }

        EnemyMgr.Instance.ShowBlow(fighter.Body, "hit-soft");
        fighter.BePushed(way * Push);
        if (bullet.Shooter is EnemyItemView)
            Send.SendMsg(SendType.EnemyATK, bullet.Damage);
        else
            Send.SendMsg(SendType.PlayerATK, struck, bullet.Damage);
        return true;
    }

    private sealed class Bullet(SceneObject shown, PlayerItemView? shooter, BulletType type, Vector3 velocity, int damage)
    {
        public readonly SceneObject Shown = shown;
        public readonly PlayerItemView? Shooter = shooter;
        public readonly BulletType Type = type;
        public readonly Vector3 Velocity = velocity;
        public readonly int Damage = damage;
        public float Time;
    }
}
