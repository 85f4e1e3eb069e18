using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Hurts enemies when the boxer steps on its button.</summary>
public abstract class ITrap : Component
{
    protected const int Damage = 2000;

    public abstract void TrapStart();

    /// <summary>The last foot has left the button.</summary>
    public virtual void TrapEnd()
    {
    }
}

/// <summary>A plate in the ground. It works as long as the boxer stands on it.</summary>
public sealed class TrapButton : Component
{
    private const float Size = 1.1f;
    private const float Depth = 0.14f;

    public ITrap trapProxy = null!;
    public Transform Plate = null!;

    public bool Stay { get; private set; }

    protected override void OnFixedUpdate()
    {
        var boxer = PlayerMgr.Instance.ItemView;
        var isOn = boxer.IsAlive && ((boxer.Body - Transform.Position) with { Y = 0 }).Length() < Size;
        if (isOn == Stay)
            return;

        Stay = isOn;
        Plate.MoveLocalYTo(Stay ? -Depth : 0, 0.1f).For(this);
        SoundMgr.Instance.Play("press");
        if (Stay)
            trapProxy.TrapStart();
        else
            trapProxy.TrapEnd();
    }
}

/// <summary>Spikes that come out of the floor.</summary>
public sealed class StabTrap : ITrap
{
    private const float Sunk = -0.75f;
    private const float Blow = 7;

    public Transform Spikes = null!;
    public Vector2 Half = new(1.9f, 1.1f);

    private bool isStart;

    public override void TrapStart()
    {
        isStart = true;
        Spikes.MoveLocalYTo(0, 0.08f).Ease(Ease.OutBack).For(this);
        SoundMgr.Instance.Play("spring");
    }

    public override void TrapEnd()
    {
        isStart = false;
        Spikes.MoveLocalYTo(Sunk, 0.3f).For(this);
    }

    protected override void OnCreate() => Spikes.LocalPosition = Spikes.LocalPosition with { Y = Sunk };

    protected override void OnFixedUpdate()
    {
        if (!isStart)
            return;

        foreach (var enemy in EnemyMgr.Instance.EnemyItemViewList)
            if (enemy.IsAlive && Vector3.Abs(enemy.Body - Transform.Position) is var apart && apart.X < Half.X && apart.Z < Half.Y && apart.Y < 2)
                enemy.BeTrapAtk(new Vector3(0, Blow, 0), Damage);
    }
}

/// <summary>Hangs high above the ring. Once it has been let go, it swings on and on, and takes along whoever is in its way.</summary>
public abstract class SwingTrap : ITrap
{
    private const float Swing = 1.25f; // radians to each side
    private const float Lowered = 0.5f; // seconds
    private const float Reach = 1.5f;

    public Transform pointTR = null!;

    private float time = -1;
    private float angle = Swing;

    /// <summary>Seconds from side to side and back.</summary>
    protected abstract float Period { get; }

    /// <summary>How fast it carries foes off.</summary>
    protected abstract float Force { get; }

    public override void TrapStart()
    {
        if (time >= 0)
            return;

        time = 0;
        SoundMgr.Instance.Play("creak");
    }

    protected override void OnFixedUpdate()
    {
        if (time < 0)
            return;

        time += Time.Step;
        var before = angle;
        angle = Swing * MathF.Cos(MathF.Max(time - Lowered, 0) * MathF.Tau / Period);
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
        foreach (var enemy in EnemyMgr.Instance.EnemyItemViewList)
            if (enemy.IsAlive && Vector3.Distance(enemy.Body + new Vector3(0, 0.5f, 0), pointTR.Position) < Reach * MathF.Max(1, enemy.Transform.Scale.Y / 2))
                enemy.BeTrapAtk(new Vector3(angle > before ? Force : -Force, Force / 2, 0), Damage);
    }

    protected override void OnCreate() => Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Swing);
}

public sealed class HammerTrap : SwingTrap
{
    protected override float Period => 2.6f;

    protected override float Force => 11;
}

/// <summary>A heavy ball, slower than the hammer, and stronger.</summary>
public sealed class BobTrap : SwingTrap
{
    protected override float Period => 3.4f;

    protected override float Force => 15;
}

/// <summary>Fires once each time that the button goes down.</summary>
public sealed class CannonTrap : ITrap
{
    public List<Transform> trapList = [];

    public override void TrapStart()
    {
        foreach (var muzzle in trapList)
            BulletMgr.Instance.CreateOfTrap(muzzle, Damage);
    }
}

/// <summary>A crate that the boxer knocks away.</summary>
public sealed class BoxProxy : Component
{
    private const float Near = 1.5f;
    private const float Kick = 9;

    public SceneObject Smoke = null!;

    private bool isHit;

    protected override void OnFixedUpdate()
    {
        var boxer = PlayerMgr.Instance.ItemView;
        var way = (Transform.Position - boxer.Body) with { Y = 0 };
        if (Transform.Position.Y < -1)
            Object.Active = false;
        if (isHit || boxer.State != RoleState.DrawMove || way.Length() > Near)
            return;

        isHit = true;
        Get<Body3D>().Velocity = (Vector3.Normalize(way) * Kick) + new Vector3(0, Kick / 3, 0);
        SoundMgr.Instance.Play("wood-break");
        Tweens.CallLater(2, Vanish).For(this);
    }

    private void Vanish()
    {
        Scene.Create(Smoke, Transform.Position, Quaternion.Identity, Object.Parent).Destroy(2);
        Object.Active = false;
    }
}
