using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>A thing in a level that answers to being hit.</summary>
public abstract class PropBase : Component
{
    /// <summary>The player's weapon hits it.</summary>
    public virtual void TakeEffect()
    {
    }

    /// <summary>An enemy's weapon hits it.</summary>
    public virtual void EnemyTakeEffect()
    {
    }

    protected void Kill(PlayerController player) => player.PlayerDead(player.Transform.Position - Transform.Position);
}

internal static class Explosion
{
    public static void Show(SceneObject effect, Transform at, bool isHeard = true)
    {
        Figures.Show(effect, at.Position with { Z = -0.8f }, at.Object.Parent);
        if (isHeard)
            AudioManager.Instance.PlaySound("05bang");
    }

    public static void HurtPlayer(Vector3 center, float range, List<Collider3D> found)
    {
        var player = Figures.FindPlayer(center, range, found);
        if (player != null)
            player.PlayerDead(player.Transform.Position - center);
    }
}

/// <summary>Bursts when anybody or the player's weapon touches it, which only hurts the player. It may go to and fro.</summary>
public sealed class Bomb : PropBase
{
    private const float explodeRange = 2;

    public bool canMove;

    /// <summary>Where it goes to, across the level.</summary>
    public float moveLength;
    public float internalTime = 1;
    public SceneObject explodeparticle = null!;

    private readonly List<Collider3D> found = [];

    public override void TakeEffect()
    {
        if (!Object.Active)
            return;

        Object.Active = false;
        Tweens.Kill(Transform);
        Explosion.Show(explodeparticle, Transform);
        Explosion.HurtPlayer(Transform.Position, explodeRange, found);
    }

    protected override void OnStart()
    {
        if (canMove)
            Transform.MoveXTo(moveLength, internalTime).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth).InFixedStep();
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.Other.Object.BelongsTo<PlayerController>(out var player))
            Kill(player);
        if (contact.Other.Object.Layer is LayerIds.Player or LayerIds.Enemy)
            TakeEffect();
    }
}

/// <summary>A keg that takes the enemies around with it.</summary>
public sealed class Powder : PropBase
{
    private const float explodeRange = 4;
    private const float Blow = 15;

    public SceneObject explodeparticle = null!;

    public override void TakeEffect()
    {
        if (!Object.Active)
            return;

        Object.Active = false;
        Explosion.Show(explodeparticle, Transform);
        var found = new List<Collider3D>();
        Physics3D.FindIn(Area3D.Sphere(Transform.Position, explodeRange), found, LayerSet.Of(LayerIds.Enemy));
        foreach (var enemy in found.Select(static collider => collider.Object.Find<EnemyBase>(In.Parents)).Distinct())
            if (enemy != null)
                enemy.EnemyDead(Vector3.Normalize(enemy.Transform.Position - Transform.Position), Blow);
    }
}

/// <summary>Falls to pieces, once, whoever touches it.</summary>
public sealed class Crashed : PropBase
{
    private const float Solid = 3;

    public string playsoundName = "";

    /// <summary>Whether its pieces stop nobody after a while.</summary>
    public bool canBeNoneCol;

    private bool triggered;

    private IEnumerable<SceneObject> Pieces => Object.Children;

    public override void TakeEffect()
    {
        if (triggered)
            return;

        triggered = true;
        AudioManager.Instance.PlaySound(playsoundName);
        Get<Collider3D>().Enabled = false;
        foreach (var piece in Pieces)
        {
            piece.Get<Collider3D>().Enabled = true;
            piece.Get<Body3D>().Type = BodyType.Dynamic;
        }

        if (canBeNoneCol)
            Tweens.CallLater(Solid, Soften).For(this);
    }

    public override void EnemyTakeEffect() => TakeEffect();

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.Other.Object.Layer is LayerIds.Enemy or LayerIds.Player or LayerIds.PlayerRagdoll)
            TakeEffect();
    }

    private void Soften()
    {
        foreach (var piece in Pieces)
            piece.Get<Collider3D>().Enabled = false;
    }
}

/// <summary>Goes to and fro, with a rest before each way out. Nobody should touch it.</summary>
public sealed class Gear : PropBase
{
    private const float Rest = 1.5f;
    private const float Spin = 200;

    public float internalTime = 1;
    public float moveLength = 0.5f;
    public bool startToLeftOrDown;
    public bool isUpDown;

    protected override void OnStart()
    {
        var way = (isUpDown ? Vector3.UnitY : Vector3.UnitX) * (startToLeftOrDown ? -moveLength : moveLength);
        StartRoutine(Move(Transform.Position, Transform.Position + way));
    }

    protected override void OnUpdate() =>
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Spin * Time.Step * MathF.PI / 180) * Transform.Rotation;

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.Other.Object.BelongsTo<PlayerController>(out var player))
            Kill(player);
    }

    private IEnumerator<Wait> Move(Vector3 from, Vector3 to)
    {
        while (true)
        {
            yield return Wait.Seconds(Rest);
            Transform.MoveTo(to, internalTime).Ease(Ease.Linear).InFixedStep();
            yield return Wait.Seconds(internalTime);
            Transform.MoveTo(from, internalTime).Ease(Ease.Linear).InFixedStep();
            yield return Wait.Seconds(internalTime + Rest);
        }
    }
}

/// <summary>A cannon that follows the man and fires, as long as its enemy lives.</summary>
public sealed class Paotai : Component
{
    private const float Pause = 2;
    private const float Warning = 0.5f; // for which its barrel swells before a shot
    private const float Swelling = 0.35f;
    private const float Lowest = -45;
    private const float Highest = 30;

    public EnemyBase connectedEnemy = null!;

    /// <summary>The barrel.</summary>
    public Transform center = null!;
    public SceneObject bullet = null!;
    public Transform muzzle = null!;

    private PlayerController playerController = null!;
    private float lastShot;
    private bool turnGray;

    protected override void OnStart() => (playerController, lastShot) = (GameManager.Instance.playerController, Time.Now);

    protected override void OnUpdate()
    {
        if (turnGray)
            return;

        if (connectedEnemy.isDead)
        {
            turnGray = true;
            center.LocalScale = Vector3.One;
            Figures.TurnGray(Object);
            return;
        }

        Aim();
        var left = lastShot + Pause - Time.Now;
        center.LocalScale = new Vector3(1 + (Swelling * Math.Clamp(1 - (left / Warning), 0, 1)));
        if (left < 0)
            Fire();
    }

    private void Aim()
    {
        var way = playerController.Transform.Position - center.Position;
        var forward = Vector3.Lerp(center.Forward, way, Math.Clamp(Time.Step, 0, 1));
        center.Rotation = Euler.Look(forward, Vector3.UnitY);
        var angles = center.LocalAngles;
        var pitch = MathF.IEEERemainder(angles.X, 360);
        if (pitch is < Lowest or > Highest)
            center.LocalAngles = angles with { X = Math.Clamp(pitch, Lowest, Highest) };
    }

    private void Fire()
    {
        lastShot = Time.Now;
        var shot = Scene.Create(bullet, muzzle.Position with { Z = 0 }, Quaternion.Identity, Object.Parent).Get<EnemyWeaponBase>();
        foreach (var own in Object.FindAll<Collider3D>(In.AllChildren))
            Physics3D.Ignore(shot._collider, own);
        Physics3D.Ignore(shot._collider, connectedEnemy.Get<Collider3D>());
        shot.WeaponAttack(Vector3.Normalize(center.Forward with { Z = 0 }), null);
    }
}
