using System.Numerics;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Runs at the man. Its animator knows "idle", "run" and "attack".</summary>
public abstract class Runner : MapObject
{
    private const float Speed = 2;

    private float direction;

    protected override int Layer => LayerUtily.NpcLayer;

    protected Animator Animator { get; private set; } = null!;

    public override void StartShow()
    {
        base.StartShow();
        direction = ToPlayer;
        Animator.SetTrigger("run");
    }

    public override void SuccessGame() => Stop("idle");

    protected override void OnCreate()
    {
        base.OnCreate();
        Animator = Get<Animator>(In.Children);
    }

    protected override void OnFixedUpdate()
    {
        if (direction != 0)
            Transform.Position += new Vector3(direction * Speed * Time.Step, 0, 0);
    }

    protected void Stop(string movement)
    {
        direction = 0;
        Animator.SetTrigger(movement);
    }
}

public sealed class Dog : Runner
{
    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (Hurt(contact, DeathType.Fall))
            Stop("idle");
    }
}

public sealed class NpcKnife : Runner
{
    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (Hurt(contact, DeathType.Fall))
            Stop("attack");
    }
}

/// <summary>Shoots once, straight at the man's side. His animator knows "attackType".</summary>
public sealed class NpcGun : MapObject
{
    /// <summary>The muzzle.</summary>
    public Transform gunTran = null!;
    public Bullet bulletPre = null!;

    protected override int Layer => LayerUtily.NpcLayer;

    public override void StartShow()
    {
        base.StartShow();
        Get<Animator>(In.Children).SetInt("attackType", 0);
        Get<SoundSource>().Play();
        var bullet = Scene.Create(bulletPre, Object.Parent);
        bullet.Transform.Position = gunTran.Position with { Z = 0 };
        bullet.Fire(new Vector2(ToPlayer, 0));
    }
}

/// <summary>Flies on until it touches something.</summary>
public sealed class Bullet : Component
{
    private const float Speed = 6;
    private const float Reach = 1;

    private Vector2 direction;

    public void Fire(Vector2 direction)
    {
        this.direction = direction;
        Object.Layer = LayerUtily.BulletLayer;
    }

    protected override void OnFixedUpdate()
    {
        if (direction == Vector2.Zero)
            return;

        Transform.Position += new Vector3(direction * Speed * Time.Step, 0);
        var player = BraskGame.GetMgr<SaveAllMgr>()!.Player!;
        if (Vector3.Distance(Transform.Position, player.Transform.Position) >= Reach || !player.IsInDanger)
            return;

        player.Death(DeathType.Fall);
        Object.Destroy();
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        direction = Vector2.Zero;
        Get<Body2D>().GravityScale = 1;
    }
}
