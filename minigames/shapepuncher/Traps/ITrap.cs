using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ShapePuncher;

/// <summary>Hurts enemies when the boxer steps on its button.</summary>
public abstract class ITrap : Component
{
    public int Damage = 2000;

    public abstract void TrapStart();

    /// <summary>Nobody is on the button any more.</summary>
    public virtual void TrapEnd()
    {
    }

    /// <param name="from">Where the blow comes from; zero for one from below.</param>
    protected void Strike(Collider3D other, Vector3 from, float force)
    {
        if (other.Object.Layer is ShapePuncherEnter.Enemies or ShapePuncherEnter.Thrown)
            Send.SendMsg(SendType.PlayerTrapATK, other.Object, from, Damage, force);
    }
}

/// <summary>Spikes that come out of the floor. They hurt whoever is in the trap's collider.</summary>
public sealed class StabTrap : ITrap
{
    private const float Sunk = -0.75f;
    private const float Force = 3.5f;

    public Transform Spikes = null!;

    private bool isStart;

    public override void TrapStart()
    {
        isStart = true;
        Tweens.Kill(Spikes); // they may still be sinking
        Spikes.MoveLocalYTo(0, 0.08f).Ease(Ease.OutBack);
        SoundMgr.Instance.Play("spring");
    }

    public override void TrapEnd()
    {
        isStart = false;
        Tweens.Kill(Spikes);
        Spikes.MoveLocalYTo(Sunk, 0.3f);
    }

    protected override void OnCreate() => Spikes.LocalPosition = Spikes.LocalPosition with { Y = Sunk };

    protected override void OnTriggerBegin3D(Collider3D other) => OnTriggerStay3D(other);

    protected override void OnTriggerStay3D(Collider3D other)
    {
        if (isStart)
            Strike(other, default, Force);
    }
}

/// <summary>Hangs high above the ring. When it is let go, it swings a few times, and takes along whoever is in its way.</summary>
public abstract class SwingTrap : ITrap
{
    private const float Swing = 1.25f; // radians to each side
    private const float Lowered = 0.5f; // seconds
    private const int Swings = 3; // to and fro, until it has to be let go again

    /// <summary>Its heavy end, with the collider that strikes.</summary>
    public Transform pointTR = null!;

    private float time = -1;

    public bool IsSwinging => time >= 0;

    /// <summary>Seconds from side to side and back.</summary>
    protected abstract float Period { get; }

    protected abstract float Force { get; }

    public override void TrapStart()
    {
        if (IsSwinging)
            return;

        time = 0;
        SoundMgr.Instance.Play("creak");
    }

    protected override void OnCreate()
    {
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Swing);
        CollisionTriggerListener.Get(pointTR.Object).RegisterTriggerEnter(Hit);
    }

    protected override void OnFixedUpdate()
    {
        if (!IsSwinging)
            return;

        time += Time.Step;
        if (time > Lowered + (Swings * Period))
            time = -1;
        var angle = Swing * MathF.Cos(MathF.Max(time - Lowered, 0) * MathF.Tau / Period);
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle);
    }

    private void Hit(Collider3D other) => Strike(other, pointTR.Position, Force);
}

public sealed class HammerTrap : SwingTrap
{
    protected override float Period => 2.6f;

    protected override float Force => 6.5f;
}

/// <summary>A heavy ball, slower than the hammer, and stronger.</summary>
public sealed class BobTrap : SwingTrap
{
    protected override float Period => 3.4f;

    protected override float Force => 10;
}

/// <summary>Fires once each time that the button goes down.</summary>
public sealed class CannonTrap : ITrap
{
    /// <summary>Its muzzles.</summary>
    public List<Transform> trapList = [];

    public override void TrapStart()
    {
        foreach (var muzzle in trapList)
            Send.SendMsg(SendType.CreateTrapCannonBullet, BulletType.Cannon, muzzle, Damage);
    }
}
