using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>Stands on the lawn, turns to the nearest monster and shoots.</summary>
public class Tower_BaseTower : Tower_BaseUnit
{
    private const float FirstShot = 0.1f;
    private const float LookTime = 0.2f;
    private const float AimTime = 0.1f;
    private const float Droop = 35;

    public SceneObject? BulletRes;
    public float BulletSpeed = 8;

    private protected Tower_BaseMonster? target;
    private float searchTime;
    private float aimTime;
    private float shotTime; // until the next
    private bool hasGivenUp;

    /// <summary>The place where it stands.</summary>
    public int PosIndex { get; set; }

    private float Pause => Data.AttackCD * AtkCDScale / AtkSpeed;

    private protected bool HasTarget => target != null && !target.IsDespawn && target.Data.HP > 0;

    public override void Init(Tower_UnitData data, Tower_AniType aniType = Tower_AniType.Idle, Action? callBack = null)
    {
        base.Init(data, aniType, callBack);
        if (RotRootGO == null)
            RotRootGO = Object.FindChild("mesh");
        hasGivenUp = false;
        FindTarget();
        shotTime = FirstShot;
    }

    /// <summary>The battle is lost: it hangs its head.</summary>
    public void GiveUp()
    {
        hasGivenUp = true;
        target = null;
        if (RotRootGO != null)
            RotRootGO.Transform.TurnTo(RotRootGO.Transform.Angles + new Vector3(Droop, 0, 0), 0.6f).Ease(Ease.OutBounce);
    }

    public override void Despawn()
    {
        target = null;
        base.Despawn();
    }

    protected virtual void Fire(Tower_BaseMonster at)
    {
        var from = fire_point != null ? fire_point : Transform;
        var bullet = BulletRes != null ? PoolMgr.Instance.Spawn<Tower_BaseBullet>(BulletRes.Name, from.Position, from.Rotation) : null;
        if (bullet == null)
            return;

        bullet.AtkDamage = AtkDamage;
        bullet.TempData.Copy(Data);
        bullet.Fire(Vector3.Normalize(at.HitPoint - from.Position) * BulletSpeed);
    }

    protected override void atkSpeedUpHandle() => shotTime = Math.Min(shotTime, Pause); // the new pause counts at once

    protected override void updateHandle()
    {
        base.updateHandle();
        if (hasGivenUp)
            return;

        shotTime -= Time.Step;
        if (shotTime <= 0)
            Shoot();
        if (!HasTarget)
        {
            searchTime += Time.Step;
            if (searchTime < LookTime)
                return;

            searchTime = 0;
            FindTarget();
            return;
        }

        aimTime += Time.Step;
        if (aimTime < AimTime)
            return;

        aimTime = 0;
        LookAt(target!.Transform.Position);
    }

    private void FindTarget()
    {
        var nearest = Data.AttackRange;
        foreach (var monster in Tower_BattleManager.Instance.MonsterList)
        {
            var distance = Vector3.Distance(monster.Transform.Position, Transform.Position);
            if (monster.Data.HP <= 0 || distance >= nearest)
                continue;

            (nearest, target) = (distance, monster);
        }

        if (HasTarget)
            LookAt(target!.Transform.Position, LookTime);
        else
            target = null;
    }

    private void Shoot()
    {
        shotTime += Pause;
        if (!HasTarget)
            return;

        Fire(target!);
        PlayAni(Tower_AniType.Attack, canSame: true);
    }
}
