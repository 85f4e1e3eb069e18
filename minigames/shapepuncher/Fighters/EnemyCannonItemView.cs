using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>A gunner with a cannon that never leaves its place. When he is beaten, it falls to pieces.</summary>
public sealed class EnemyCannonItemView : EnemyItemView
{
    private const float Burst = 4;

    public List<SceneObject> breakList = [];

    public override void SetWeapon(EnemyWeaponType type)
    {
        weaponProxy.SetWeapon(type);
        (radius, IsCanMove) = (15, false);
    }

    /// <summary>He holds on to his cannon.</summary>
    public override void BeHit(PlayerItemView by, int damage, Vector3 blow, bool isGreat)
    {
        weaponProxy.Transform.PunchRotation(new Vector3(0, 0, 10), 0.3f);
        BeAtk(damage);
    }

    protected override void OnBreakWeapon()
    {
        weaponProxy.Forget();
        (radius, IsCanMove) = (1, !IsAfloat);
        foreach (var part in breakList)
        {
            part.SetParent(Object.Parent);
            part.Layer = ShapePuncherEnter.Weapons; // it throws nobody over
            part.Add<SphereCollider3D>().Radius = 0.3f;
            part.Add<Body3D>().Velocity = new Vector3(Chance.Range(-Burst, Burst), Burst, Chance.Range(-Burst, Burst));
        }
    }

    protected override void DeathEffect()
    {
        foreach (var part in breakList)
        {
            ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, part.Transform.Position);
            part.Destroy();
        }
    }
}
