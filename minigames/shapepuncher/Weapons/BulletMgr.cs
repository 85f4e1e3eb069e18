using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Lets corks, plungers and cannon balls fly. They hit whom they are meant for, or nobody.</summary>
public sealed class BulletMgr : Component
{
    private const float moveTime = 2;
    private const float Thickness = 0.9f;
    private const int CannonDamage = 20;

    public SceneObject Gun = null!;
    public SceneObject Arrow = null!;
    public SceneObject Cannon = null!;
    public SceneObject Explosion = null!;

    private readonly List<Bullet> bullets = [];
    private readonly Dictionary<EnemyWeaponType, CopyPool> pools = [];

    public static BulletMgr Instance => Scene.Get<BulletMgr>();

    public void Create(PlayerItemView shooter, EnemyWeaponType weapon, Vector3 muzzle, Vector3 goal)
    {
        var speed = weapon switch { EnemyWeaponType.Cannon => 10, EnemyWeaponType.Gun => 13, _ => 17 };
        Launch(shooter, weapon, muzzle, Vector3.Normalize(goal - muzzle) * speed, weapon == EnemyWeaponType.Cannon ? CannonDamage : shooter.Damage);
    }

    /// <summary>A trap shoots, which only hurts enemies.</summary>
    public void CreateOfTrap(Transform muzzle, int damage) => Launch(null, EnemyWeaponType.Cannon, muzzle.Position, muzzle.Forward * 14, damage);

    protected override void OnCreate()
    {
        pools[EnemyWeaponType.Gun] = new CopyPool(Gun, Object);
        pools[EnemyWeaponType.CrossBow] = new CopyPool(Arrow, Object);
        pools[EnemyWeaponType.Cannon] = new CopyPool(Cannon, Object);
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

            if (bullet.Weapon == EnemyWeaponType.Cannon)
                Scene.Create(Explosion, bullet.Shown.Transform.Position, Camera.Main!.Transform.Rotation, Object).Destroy(1);
            pools[bullet.Weapon].Return(bullet.Shown);
            bullets.RemoveAt(i);
        }
    }

    private void Launch(PlayerItemView? shooter, EnemyWeaponType weapon, Vector3 from, Vector3 velocity, int damage)
    {
        var shown = pools[weapon].Take(from, Euler.Look(velocity, Vector3.UnitY));
        bullets.Add(new Bullet(shown, shooter, weapon, velocity, damage));
        SoundMgr.Instance.Play(weapon switch { EnemyWeaponType.Cannon => "cannon", EnemyWeaponType.Gun => "pop", _ => "arrow" });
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

        EnemyMgr.Instance.ShowBlow(fighter.Body, "hit-soft");
        if (bullet.Shooter == null)
            ((EnemyItemView)fighter).BeTrapAtk((way * 9) + new Vector3(0, 5, 0), bullet.Damage);
        else
            fighter.BeAtk(way * 8, bullet.Damage);
        return true;
    }

    private sealed class Bullet(SceneObject shown, PlayerItemView? shooter, EnemyWeaponType weapon, Vector3 velocity, int damage)
    {
        public readonly SceneObject Shown = shown;
        public readonly PlayerItemView? Shooter = shooter;
        public readonly EnemyWeaponType Weapon = weapon;
        public readonly Vector3 Velocity = velocity;
        public readonly int Damage = damage;
        public float Time;
    }
}
