using System.Numerics;
using Engine;

namespace Flights;

/// <summary>Moves a body through the level, step by step. At a speed of 1, it needs two seconds for the way.</summary>
[Needs(typeof(Body3D))]
public abstract class Mover : Component
{
    public float mSpeedRatio = 1;

    protected Body3D mRigidbody { get; private set; } = null!;

    /// <summary>How often it has gone the way.</summary>
    protected float mElpase { get; set; }

    protected override void OnStart() => mRigidbody = Get<Body3D>();

    protected void GoOn() => mElpase += Time.Step * mSpeedRatio * 0.5f;

    /// <summary>From 0 to 1, and back.</summary>
    protected float GoToAndFro(Ease ease, out bool isOnWayBack)
    {
        GoOn();
        var phase = mElpase % 2;
        isOnWayBack = phase >= 1;
        var part = Math.Clamp(Easing.At(ease, phase % 1), 0, 1);
        return isOnWayBack ? 1 - part : part;
    }
}

/// <summary>A mover between two points.</summary>
public abstract class PointMover : Mover
{
    public Vector3 mStartPos;
    public Vector3 mTargetPos;

    /// <summary>Whether the points are seen from the parent.</summary>
    public bool mIsLocalPos;

    public Ease mEase;

    protected Vector3 Start => ToWorld(mStartPos);

    protected Vector3 Target => ToWorld(mTargetPos);

    private Vector3 ToWorld(Vector3 point) => mIsLocalPos && Object.Parent != null ? Object.Parent.Transform.PointToWorld(point) : point;
}

/// <summary>Goes its way once, when the flight begins.</summary>
public sealed class MoveTo : PointMover, IBattleStateListener
{
    private bool mIsDoing;

    public void OnStartRun() => (mElpase, mIsDoing) = (0, true);

    public void OnResetBattle(float t)
    {
        mIsDoing = false; // else it would go on against the way back
        Transform.MoveTo(Start, t);
    }

    protected override void OnFixedUpdate()
    {
        if (!mIsDoing)
            return;

        GoOn();
        mElpase = MathF.Min(mElpase, 1);
        mIsDoing = mElpase < 1;
        mRigidbody.MoveTo(Vector3.Lerp(Start, Target, Math.Clamp(Easing.At(mEase, mElpase), 0, 1)));
    }
}

/// <summary>Goes to and fro, whatever else happens.</summary>
public sealed class MoveYoyo : PointMover
{
    private const float Turning = 0.2f; // the part of a turn in each step

    private static readonly Quaternion aside = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);

    /// <summary>Whether it looks where it goes: its left side is in front.</summary>
    public bool mIsLookTarget;

    protected override void OnFixedUpdate()
    {
        var (start, target) = (Start, Target);
        mRigidbody.MoveTo(Vector3.Lerp(start, target, GoToAndFro(mEase, out var isOnWayBack)));
        if (!mIsLookTarget)
            return;

        var direction = Euler.Look(isOnWayBack ? start - target : target - start, Vector3.UnitY) * aside;
        mRigidbody.TurnTo(Quaternion.Lerp(Transform.Rotation, direction, Turning));
    }
}

public sealed class RotateForever : Mover
{
    private const float Degrees = 10; // in a second

    protected override void OnFixedUpdate() =>
        mRigidbody.TurnTo(Transform.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, mSpeedRatio * Degrees * Time.Step * MathF.PI / 180));
}

/// <summary>Swings to and fro.</summary>
public sealed class RotateYoyo : Mover
{
    public Vector3 mStartAngle;
    public Vector3 mTargetAngle;

    /// <summary>Whether the angles are seen from the parent.</summary>
    public bool mIsLocalRot;

    public Ease mEase;

    protected override void OnFixedUpdate()
    {
        var parent = mIsLocalRot && Object.Parent != null ? Object.Parent.Transform.Rotation : Quaternion.Identity;
        var (start, target) = (parent * Euler.ToRotation(mStartAngle), parent * Euler.ToRotation(mTargetAngle));
        mRigidbody.TurnTo(Quaternion.Lerp(start, target, GoToAndFro(mEase, out _)));
    }
}
