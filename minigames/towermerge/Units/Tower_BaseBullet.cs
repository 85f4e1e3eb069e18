using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>A shot that hurts the first monster it touches.</summary>
public class Tower_BaseBullet : Tower_BaseUnit
{
    public SceneObject? BulletHitRes;

    /// <summary>How long it flies at most.</summary>
    public float FlyTime = 2;

    /// <summary>What flies; unless told, its own body.</summary>
    public Body3D? Rigidbody;

    private SoundSource? sound;

    public virtual void Fire(Vector3 velocity)
    {
        Data.Copy(TempData);
        Revive();
        PlaySound();
        timer?.Kill();
        timer = Later(FlyTime, Despawn);
        if (Rigidbody == null)
            Rigidbody = Find<Body3D>();
        if (Rigidbody != null)
            Rigidbody.Velocity = velocity;
    }

    public void PlaySound()
    {
        sound = sound != null ? sound : Find<SoundSource>();
        if (sound != null)
            sound.Play();
    }

    public override void Despawn()
    {
        if (!IsDespawn && Rigidbody != null)
            Rigidbody.Velocity = Vector3.Zero;
        base.Despawn();
    }

    // It is gone after the first, so two in one frame hurt one monster only.
    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var monster = IsDespawn ? null : Tower_BaseMonster.Of(other);
        if (monster == null)
            return;

        Hit(monster);
        Despawn();
    }

    private protected void Hit(Tower_BaseMonster monster)
    {
        UseSkill(Tower_SkillUseFromType.Bullet, Tower_ActiveType.BulletHit, null, monster);
        Tower_EffectManager.PlayEffect(monster, BulletHitRes);
    }
}

/// <summary>Flies on, and hurts every monster that it passes, one in a frame.</summary>
public sealed class Tower_LaserBullets : Tower_BaseBullet
{
    private const float Reach = 1;

    private readonly HashSet<Tower_BaseMonster> met = [];

    public override void Fire(Vector3 velocity)
    {
        met.Clear();
        base.Fire(velocity);
    }

    protected override void updateHandle()
    {
        foreach (var monster in Tower_BattleManager.Instance.MonsterList)
        {
            if (!monster.IsNear(Transform.Position, Reach))
            {
                met.Remove(monster);
            }
            else if (monster.Data.HP > 0 && met.Add(monster))
            {
                Hit(monster);
                return;
            }
        }
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
    }
}

/// <summary>Hurts all who stand around the one that it touches.</summary>
public sealed class Tower_BoomBullets : Tower_BaseBullet
{
    public float DamgeRange = 2;

    public override void UseSkill(Tower_SkillUseFromType fromType, Tower_ActiveType activeType, Tower_SkillConfig? sd, Tower_BaseUnit target, bool isLay = false)
    {
        var value = (int)(Data.DamageScale * Data.Atk * AtkDamage);
        if (sd != null)
            value = (int)(sd.DamageScale * value);
        if (value == 0)
        {
            if (sd != null)
                target.AddBuffs(sd);
            return;
        }

        var isCritical = DrawCritical();
        var center = target.Transform.Position;
        var monsters = Tower_BattleManager.Instance.MonsterList;
        for (var i = monsters.Count - 1; i >= 0; i--)
        {
            var monster = monsters[i];
            if (monster.Data.HP <= 0 || !monster.IsNear(center, DamgeRange))
                continue;

            if (sd != null)
                monster.AddBuffs(sd);
            monster.Damage(isCritical ? value * 2 : value, isCritical ? 3 : 0, 1);
        }
    }
}
