using System.Numerics;
using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;

namespace Engine;

/// <summary>Lets two bodies turn about a common point. Angles are in degrees, anticlockwise, from where they were when they were connected.</summary>
public sealed class HingeJoint2D() : Joint2D(findsConnectedAnchor: true)
{
    private const float Degree = MathF.PI / 180;

    private bool hasMotor;
    private float motorSpeed;
    private float maxMotorTorque = 10000;
    private bool hasLimits;
    private float lowerAngle;
    private float upperAngle = 360;
    private float rest; // the angle between the two when they were connected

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
    public float Angle => Native is RevoluteJoint hinge ? hinge.JointAngle / Degree : 0;

    private protected override Joint Create(Body connected, Body own, Vector2 connectedAnchor, Vector2 anchor)
    {
        var hinge = new RevoluteJoint(connected, own, connectedAnchor.ToNative(), anchor.ToNative());
        if (GoesOn)
            hinge.ReferenceAngle = rest;
        rest = hinge.ReferenceAngle;
        return hinge;
    }

    private protected override void Tune(Joint joint)
    {
        var hinge = (RevoluteJoint)joint;
        hinge.MotorEnabled = hasMotor;
        hinge.MotorSpeed = motorSpeed * Degree;
        hinge.MaxMotorTorque = maxMotorTorque;
        hinge.LimitEnabled = hasLimits;
        hinge.SetLimits(MathF.Min(lowerAngle, upperAngle) * Degree, MathF.Max(lowerAngle, upperAngle) * Degree);
    }
}

/// <summary>Keeps two points at a distance: those where the objects are, unless anchors are given.</summary>
public sealed class DistanceJoint2D() : Joint2D(findsConnectedAnchor: false)
{
    private const float Shortest = 0.001f; // two points that are one have no direction, and the library would make numbers that are none

    private float distance = 1;
    private bool findsDistance = true;

    /// <summary>Setting it ends <see cref="FindsDistance"/>.</summary>
    [Stored]
    public float Distance
    {
        get => distance;
        set
        {
            findsDistance = false;
            Adjust(ref distance, value);
        }
    }

    /// <summary>Whether it keeps the distance that the two have when they are connected.</summary>
    [Stored]
    public bool FindsDistance
    {
        get => findsDistance;
        set => Set(ref findsDistance, value);
    }

    private protected override Joint Create(Body connected, Body own, Vector2 connectedAnchor, Vector2 anchor)
    {
        var joint = new DistanceJoint(connected, own, connectedAnchor.ToNative(), anchor.ToNative());
        if (findsDistance && !GoesOn)
            distance = (joint.WorldAnchorB - joint.WorldAnchorA).Length();
        if (joint.WorldAnchorB == joint.WorldAnchorA)
            joint.LocalAnchorA += new Vector2(0, Shortest).ToNative();
        return joint;
    }

    private protected override void Tune(Joint joint) => ((DistanceJoint)joint).Length = MathF.Max(distance, Shortest);

    private protected override float StrainOf(Joint joint) => MathF.Abs((joint.WorldAnchorB - joint.WorldAnchorA).Length() - distance);
}

/// <summary>Hangs the connected body, a wheel, below this one: it turns freely or by a motor, and springs along one line.</summary>
public sealed class WheelJoint2D() : Joint2D(findsConnectedAnchor: true)
{
    private const float Degree = MathF.PI / 180;

    private float suspensionAngle = 90;
    private float suspensionFrequency = 2;
    private float suspensionDamping = 0.7f;
    private bool hasMotor;
    private float motorSpeed;
    private float maxMotorTorque = 10000;

    /// <summary>The line along which it springs, on this object; 90 is upwards.</summary>
    [Stored]
    public float SuspensionAngle
    {
        get => suspensionAngle;
        set => Set(ref suspensionAngle, value);
    }

    /// <summary>How often it would swing in a second: the higher, the stiffer.</summary>
    [Stored]
    public float SuspensionFrequency
    {
        get => suspensionFrequency;
        set => Adjust(ref suspensionFrequency, value);
    }

    /// <summary>From 0, where it swings on and on, to 1, where it doesn't.</summary>
    [Stored]
    public float SuspensionDamping
    {
        get => suspensionDamping;
        set => Adjust(ref suspensionDamping, value);
    }

    [Stored]
    public bool HasMotor
    {
        get => hasMotor;
        set => Adjust(ref hasMotor, value);
    }

    /// <summary>How fast the motor turns the wheel, in degrees a second; below 0, it drives to the right.</summary>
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

    private protected override Joint Create(Body connected, Body own, Vector2 connectedAnchor, Vector2 anchor)
    {
        var (sin, cos) = MathF.SinCos(suspensionAngle * Degree);
        return new WheelJoint(own, connected, connectedAnchor.ToNative(), new Vector2(cos, sin).ToNative())
        {
            LocalAnchorA = anchor.ToNative(),
            LocalAnchorB = connectedAnchor.ToNative(),
        };
    }

    private protected override void Tune(Joint joint)
    {
        var wheel = (WheelJoint)joint;
        wheel.Frequency = suspensionFrequency;
        wheel.DampingRatio = suspensionDamping;
        wheel.MotorEnabled = hasMotor;
        wheel.MotorSpeed = motorSpeed * Degree;
        wheel.MaxMotorTorque = maxMotorTorque;
    }
}
