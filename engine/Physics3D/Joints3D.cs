using System.Numerics;
using Jitter2.Dynamics.Constraints;

namespace Engine;

/// <summary>Holds two bodies together as if they were one.</summary>
public sealed class FixedJoint3D : Joint3D
{
    private BallSocket socket = null!;
    private FixedAngle angle = null!;

    internal override bool IsStiff => true;

    private protected override void Create(Vector3 connectedAnchor, Vector3 anchor)
    {
        socket = HoldPoint(connectedAnchor, anchor);
        angle = HoldRotation();
    }

    private protected override void Measure(out Vector3 impulse, out Vector3 angularImpulse) =>
        (impulse, angularImpulse) = (socket.Impulse, angle.Impulse);
}

/// <summary>Lets two bodies turn about a common axis. Angles are in degrees, from where they were when they were connected.</summary>
public sealed class HingeJoint3D : Joint3D
{
    private const float Degree = MathF.PI / 180;

    private BallSocket socket = null!;
    private HingeAngle hinge = null!;
    private AngularMotor motor = null!;
    private Vector3 axis = Vector3.UnitX;
    private bool hasMotor;
    private float motorSpeed;
    private float maxMotorTorque = 10000;
    private bool hasLimits;
    private float lowerAngle;
    private float upperAngle = 360;

    /// <summary>Of its object.</summary>
    [Stored]
    public Vector3 Axis
    {
        get => axis;
        set => Set(ref axis, value);
    }

    [Stored]
    public bool HasMotor
    {
        get => hasMotor;
        set => Adjust(ref hasMotor, value);
    }

    /// <summary>How fast the motor turns this object, in degrees a second.</summary>
    [Stored]
    public float MotorSpeed
    {
        get => motorSpeed;
        set => Adjust(ref motorSpeed, value);
    }

    [Stored]
    public float MaxMotorTorque
    {
        get => maxMotorTorque;
        set => Adjust(ref maxMotorTorque, value);
    }

    [Stored]
    public bool HasLimits
    {
        get => hasLimits;
        set => Adjust(ref hasLimits, value);
    }

    [Stored]
    public float LowerAngle
    {
        get => lowerAngle;
        set => Adjust(ref lowerAngle, value);
    }

    [Stored]
    public float UpperAngle
    {
        get => upperAngle;
        set => Adjust(ref upperAngle, value);
    }

    /// <summary>How far this object has turned against the other.</summary>
    public float Angle => IsHolding ? (float)hinge.Angle / Degree : 0;

    private protected override void Create(Vector3 connectedAnchor, Vector3 anchor)
    {
        socket = HoldPoint(connectedAnchor, anchor);
        var direction = axis == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(axis);
        hinge = Hold<HingeAngle>();
        MeasureFromRest(rotation => hinge.Initialize(Vector3.Transform(direction, rotation), AngularLimit.Full));
        motor = Hold<AngularMotor>();
        motor.Initialize(Vector3.Transform(direction, Transform.Rotation));
    }

    private protected override void Tune(float seconds, int parts)
    {
        hinge.Limit = hasLimits
            ? AngularLimit.FromDegree(MathF.Min(lowerAngle, upperAngle), MathF.Max(lowerAngle, upperAngle))
            : AngularLimit.Full;
        motor.IsEnabled = hasMotor;
        motor.TargetVelocity = SpeedWithinLimits(seconds) * Degree;
        motor.MaximumTorque = maxMotorTorque;
    }

    private protected override void Measure(out Vector3 impulse, out Vector3 angularImpulse) =>
        (impulse, angularImpulse) = (socket.Impulse, hinge.Impulse);

    /// <summary>How fast the motor may turn it in a step: the library's limits would give way to a strong one.</summary>
    private float SpeedWithinLimits(float seconds)
    {
        var (lower, upper) = (MathF.Min(lowerAngle, upperAngle), MathF.Max(lowerAngle, upperAngle));
        if (!hasLimits || lower <= -180 || upper >= 180)
            return motorSpeed;

        return motorSpeed > 0
            ? Math.Clamp((upper - Angle) / seconds, 0, motorSpeed)
            : Math.Clamp((lower - Angle) / seconds, motorSpeed, 0);
    }
}

/// <summary>Draws two points together when they are too far apart, and keeps them from coming too near.</summary>
public sealed class SpringJoint3D : Joint3D
{
    private Spring3D spring = new() { Strength = 10, Damper = 0.2f };
    private float minDistance;
    private float maxDistance;
    private LinearServo? pull; // towards one point
    private DistanceLimit? range;

    /// <summary>The force for each unit that they are off.</summary>
    [Stored]
    public float Spring
    {
        get => spring.Strength;
        set => Adjust(ref spring, spring with { Strength = value });
    }

    /// <summary>The force against each unit a second.</summary>
    [Stored]
    public float Damper
    {
        get => spring.Damper;
        set => Adjust(ref spring, spring with { Damper = value });
    }

    [Stored]
    public float MinDistance
    {
        get => minDistance;
        set => Set(ref minDistance, value);
    }

    [Stored]
    public float MaxDistance
    {
        get => maxDistance;
        set => Set(ref maxDistance, value);
    }

    private protected override void Create(Vector3 connectedAnchor, Vector3 anchor)
    {
        (pull, range) = (null, null);
        if (maxDistance <= 0)
        {
            pull = Hold<LinearServo>();
            pull.Initialize(connectedAnchor, anchor);
            pull.MaximumForce = float.PositiveInfinity;
        }
        else
        {
            range = Hold<DistanceLimit>();
            range.Initialize(connectedAnchor, anchor, LinearLimit.FromMinMax(MathF.Min(minDistance, maxDistance), maxDistance));
            range.TargetDistance = 0;
        }
    }

    private protected override void Tune(float seconds, int parts)
    {
        if (pull != null)
            (pull.Softness, pull.Bias) = spring.ForLibrary(seconds, parts);
        if (range != null)
            (range.Softness, range.Bias) = spring.ForLibrary(seconds, parts);
    }

    private protected override void Measure(out Vector3 impulse, out Vector3 angularImpulse)
    {
        angularImpulse = Vector3.Zero;
        impulse = pull != null ? pull.Impulse : Vector3.Zero;
        if (range != null && (Vector3)(range.Anchor2 - range.Anchor1) is var way && way != Vector3.Zero)
            impulse = Vector3.Normalize(way) * range.Impulse;
    }
}

/// <summary>How hard something is drawn to where it shall be, and braked on its way.</summary>
public record struct Spring3D
{
    public float Strength;
    public float Damper;

    /// <summary>It never pulls harder, or turns harder, than that.</summary>
    public float MaxForce = float.PositiveInfinity;

    public Spring3D()
    {
    }

    /// <summary>Makes the library's constraint act like this spring, however long the steps are.</summary>
    internal readonly (float Softness, float Bias) ForLibrary(float seconds, int parts)
    {
        var resistance = MathF.Max(Damper + (seconds / parts * Strength), 1e-9f);
        return (1 / resistance, seconds * Strength / resistance);
    }
}
