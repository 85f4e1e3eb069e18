using Engine;

namespace TowerMerge;

/// <summary>Holds a lightning on its target, which strikes with each shot.</summary>
public sealed class Tower_RayTower : Tower_BaseTower
{
    private Tower_RayBullets? ray;

    public override void Despawn()
    {
        if (ray != null)
            PoolMgr.Instance.Despawn(ray.Object);
        ray = null;
        base.Despawn();
    }

    protected override void Fire(Tower_BaseMonster at)
    {
        if (ray == null && BulletRes != null)
            ray = PoolMgr.Instance.Spawn<Tower_RayBullets>(BulletRes.Name, Transform.Position);

        UseSkill(Tower_SkillUseFromType.Bullet, Tower_ActiveType.BulletHit, null, at, isLay: true);
        if (ray == null)
            return;

        Tower_EffectManager.PlayEffect(at, ray.BulletHitRes);
        ray.PlaySound();
    }

    protected override void updateHandle()
    {
        base.updateHandle();
        if (ray == null)
            return;

        ray.Object.Active = HasTarget;
        if (HasTarget && fire_point != null)
            ray.Play(fire_point, target!.hit_point != null ? target.hit_point : target.Transform);
    }
}
