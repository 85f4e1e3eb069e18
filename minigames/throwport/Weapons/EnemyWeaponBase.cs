using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>What enemies throw, swing or hold. Each kind says what it does when it meets the man, his weapon, or anything else.</summary>
public abstract class EnemyWeaponBase : Component
{
    private const float rotateSpeed = 500;

    public bool canRotate;

    public Body3D rig { get; private set; } = null!;

    public Collider3D _collider { get; private set; } = null!;

    /// <summary>Whether it flies.</summary>
    public bool isThorw { get; protected set; }

    public virtual void WeaponAttack(Vector3 dir, PlayerController? player)
    {
        isThorw = true;
        rig.Type = BodyType.Dynamic;
        rig.GravityScale = 0;
    }

    protected override void OnCreate()
    {
        rig = Find<Body3D>()!;
        _collider = Find<Collider3D>()!;
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var hit = contact.Other.Object;
        switch (hit.Layer)
        {
            case LayerIds.Player when hit.BelongsTo<PlayerController>(out var player):
                OnCollidePlayer(player);
                break;
            case LayerIds.Ground:
                OnCollideSence();
                if (hit.BelongsTo<PropBase>(out var prop))
                    prop.EnemyTakeEffect();
                break;
            case LayerIds.Weapon:
                OnCollidePlayerWeapon();
                break;
        }
    }

    protected override void OnUpdate()
    {
        if (isThorw && canRotate)
            Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, rotateSpeed * Time.Step * MathF.PI / 180) * Transform.Rotation;
    }

    protected virtual void OnCollidePlayer(PlayerController player)
    {
    }

    protected virtual void OnCollideSence()
    {
    }

    protected virtual void OnCollidePlayerWeapon()
    {
    }

    protected void Kill(PlayerController player) => player.PlayerDead(player.Transform.Position - Transform.Position);
}

/// <summary>Falls to pieces at the first thing that it meets, apart from the man. Its first child is whole, the second holds the pieces.</summary>
public abstract class BrittleWeapon : EnemyWeaponBase
{
    private const float Gone = 2.2f;

    public bool isDestory { get; private set; }

    protected override void OnCollidePlayer(PlayerController player)
    {
        if (!isDestory)
            Kill(player);
    }

    protected override void OnCollideSence() => BreakUp();

    protected override void OnCollidePlayerWeapon() => BreakUp();

    protected virtual void BreakUp()
    {
        if (isDestory)
            return;

        isDestory = true;
        isThorw = false;
        Object.Children[0].Active = false;
        Object.Children[1].Active = true;
        _collider.Enabled = false;
        rig.Type = BodyType.Kinematic;
        foreach (var piece in Object.Children[1].Children)
        {
            var angle = Chance.Range(0, MathF.Tau);
            piece.Get<Body3D>().Velocity = 2 * Chance.Range(0.3f, 1) * new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0);
            piece.Transform.ScaleTo(0.1f, 2).For(this);
        }

        Object.Destroy(Gone);
    }
}

public sealed class EnemyKnife : BrittleWeapon
{
    private const float Speed = 4;

    /// <summary>Whether it points to where it flies.</summary>
    public bool headToPlayer;

    public override void WeaponAttack(Vector3 dir, PlayerController? player)
    {
        base.WeaponAttack(dir, player);
        if (headToPlayer)
            Transform.Rotation = Euler.Look(-Vector3.UnitZ, dir);
        rig.Velocity = Speed * dir;
    }
}

/// <summary>Flies where it points, and bursts.</summary>
public class EnemyBomb : BrittleWeapon
{
    private const float Range = 1.2f;

    public SceneObject Explodeparticle = null!;

    private readonly List<Collider3D> found = [];

    protected virtual Vector3 Velocity(Vector3 dir) => 6 * Transform.Up;

    public override void WeaponAttack(Vector3 dir, PlayerController? player)
    {
        base.WeaponAttack(dir, player);
        rig.Velocity = Velocity(dir);
    }

    protected override void OnCollidePlayer(PlayerController player) => BreakUp();

    protected override void BreakUp()
    {
        if (isDestory)
            return;

        base.BreakUp();
        Explosion.Show(Explodeparticle, Transform, isHeard: GameManager.Instance.IsInView(Transform.Position));
        Explosion.HurtPlayer(Transform.Position, Range, found);
    }
}

/// <summary>Flies to where it was sent, and bursts.</summary>
public sealed class EnemyMissile : EnemyBomb
{
    protected override Vector3 Velocity(Vector3 dir) => 6 * dir;
}

/// <summary>Flies out, rests, and comes back.</summary>
public sealed class EnemyBoomerang : BrittleWeapon
{
    private const float Shortest = 2.5f;
    private const float Longest = 4.5f;

    public override void WeaponAttack(Vector3 dir, PlayerController? player)
    {
        base.WeaponAttack(dir, player);
        StartRoutine(Fly(dir, Chance.Range(Shortest, Longest)));
    }

    protected override void BreakUp()
    {
        if (!isDestory)
            StopRoutines();
        base.BreakUp();
    }

    private IEnumerator<Wait> Fly(Vector3 dir, float distance)
    {
        rig.Velocity = 2 * dir;
        yield return Wait.Seconds(distance / 2);
        rig.Velocity = default;
        yield return Wait.Seconds(distance / 2);
        rig.Velocity = -2 * dir;
        yield return Wait.Seconds(distance / 2);
        Object.Destroy();
    }
}

/// <summary>A magic thing that vanishes at whatever it meets.</summary>
public sealed class EnemySpecialWeapon : EnemyWeaponBase
{
    private const int Homing = 1;

    public SceneObject hiteffect = null!;
    public bool upToDir;

    /// <summary>1 waits a second and then flies to where the man is.</summary>
    public int type;

    public override void WeaponAttack(Vector3 dir, PlayerController? player)
    {
        base.WeaponAttack(dir, player);
        if (upToDir)
            Transform.Rotation = Euler.Look(-Vector3.UnitZ, dir);
        if (type != Homing || player == null)
            rig.Velocity = 5 * dir;
        else
            Tweens.CallLater(1, () => rig.Velocity = 3 * Vector3.Normalize((player.Transform.Position + (0.7f * Vector3.UnitY) - Transform.Position) with { Z = 0 })).For(this);
    }

    protected override void OnCollidePlayer(PlayerController player)
    {
        Disappear();
        Kill(player);
    }

    protected override void OnCollideSence() => Disappear();

    protected override void OnCollidePlayerWeapon() => Disappear();

    private void Disappear()
    {
        if (!isThorw)
            return;

        isThorw = false;
        _collider.Enabled = false;
        rig.Type = BodyType.Kinematic;
        Tweens.Kill(this);
        Figures.Show(hiteffect, Transform.Position, Object.Parent);
        Object.Destroy();
    }
}

/// <summary>Held. Whoever it touches has lost.</summary>
public sealed class EnemySword : EnemyWeaponBase
{
    public void SetCollider(bool isActive) => _collider.Enabled = isActive;

    /// <summary>It strikes through him and pushes nobody away.</summary>
    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Layer == LayerIds.Player && other.Object.BelongsTo<PlayerController>(out var player))
            OnCollidePlayer(player);
    }

    protected override void OnCollidePlayer(PlayerController player) => Kill(player);
}

/// <summary>Held before the body. It stops the player's weapon, and whoever touches it has lost.</summary>
public sealed class EnemyShield : EnemyWeaponBase
{
    private EnemyBase? enemyBase;

    protected override void OnCreate()
    {
        base.OnCreate();
        enemyBase = Find<EnemyBase>(In.Parents);
    }

    protected override void OnCollidePlayer(PlayerController player)
    {
        if (enemyBase != null && !enemyBase.isDead)
            player.PlayerDead(default);
    }
}
