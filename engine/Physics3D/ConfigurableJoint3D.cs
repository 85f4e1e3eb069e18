using System.Numerics;
using Jitter2.Dynamics.Constraints;
using Range = Jitter2.Dynamics.Constraints.LinearLimit;

namespace Engine;

/// <summary>What a joint lets its bodies do along an axis, or about it.</summary>
public enum JointMotion
{
    Free,
    Limited,
    Locked,
}

/// <summary>
/// A joint whose three axes are each locked, limited or free, for moving along and for turning about them. Springs can turn
/// it to a target. Angles are in degrees, from where the two were when they were connected.
/// </summary>
public sealed class ConfigurableJoint3D : Joint3D
{
    private readonly List<PointOnPlane> slides = [];
    private readonly List<Vector3> slideAxes = [];
    private BallSocket? socket;
    private FixedAngle? angle;
    private HingeAngle? hinge;
    private AngularServo drive = null!;
    private Quaternion rest; // of this body, seen from the other
    private Quaternion frame; // of the joint's axes, on its object
    private Vector3 axis = Vector3.UnitX;
    private Vector3 secondAxis = Vector3.UnitY;
    private JointMotion motionX;
    private JointMotion motionY;
    private JointMotion motionZ;
    private JointMotion turnX;
    private JointMotion turnY;
    private JointMotion turnZ;
    private float linearLimit;
    private float lowerAngleX;
    private float upperAngleX;
    private float angleY;
    private float angleZ;
    private Quaternion targetRotation = Quaternion.Identity;
    private Spring3D driveX = new();
    private Spring3D driveYZ = new();

    /// <summary>Its x axis, on its object.</summary>
    [Stored]
    public Vector3 Axis
    {
        get => axis;
        set => Set(ref axis, value);
    }

    /// <summary>Its y axis, more or less.</summary>
    [Stored]
    public Vector3 SecondAxis
    {
        get => secondAxis;
        set => Set(ref secondAxis, value);
    }

    [Stored]
    public JointMotion MotionX
    {
        get => motionX;
        set => Set(ref motionX, value);
    }

    [Stored]
    public JointMotion MotionY
    {
        get => motionY;
        set => Set(ref motionY, value);
    }

    [Stored]
    public JointMotion MotionZ
    {
        get => motionZ;
        set => Set(ref motionZ, value);
    }

    [Stored]
    public JointMotion TurnX
    {
        get => turnX;
        set => Set(ref turnX, value);
    }

    [Stored]
    public JointMotion TurnY
    {
        get => turnY;
        set => Set(ref turnY, value);
    }

    [Stored]
    public JointMotion TurnZ
    {
        get => turnZ;
        set => Set(ref turnZ, value);
    }

    /// <summary>How far it can move to both sides where that is limited.</summary>
    [Stored]
    public float LinearLimit
    {
        get => linearLimit;
        set => Set(ref linearLimit, value);
    }

    [Stored]
    public float LowerAngleX
    {
        get => lowerAngleX;
        set => Set(ref lowerAngleX, value);
    }

    [Stored]
    public float UpperAngleX
    {
        get => upperAngleX;
        set => Set(ref upperAngleX, value);
    }

    /// <summary>How far it can turn about its y axis, to both sides.</summary>
    [Stored]
    public float AngleY
    {
        get => angleY;
        set => Set(ref angleY, value);
    }

    /// <inheritdoc cref="AngleY"/>
    [Stored]
    public float AngleZ
    {
        get => angleZ;
        set => Set(ref angleZ, value);
    }

    /// <summary>How the drives turn this object, along the joint's axes and seen from the other body.</summary>
    [Stored]
    public Quaternion TargetRotation
    {
        get => targetRotation;
        set => Adjust(ref targetRotation, value);
    }

    /// <summary>What turns it, if it can turn only about its x axis.</summary>
    [Stored]
    public Spring3D DriveX
    {
        get => driveX;
        set => Adjust(ref driveX, value);
    }

    /// <summary>What turns it, if it can turn about more than that.</summary>
    [Stored]
    public Spring3D DriveYZ
    {
        get => driveYZ;
        set => Adjust(ref driveYZ, value);
    }

    internal override bool IsStiff => turnX == JointMotion.Locked && turnY == JointMotion.Locked && turnZ == JointMotion.Locked;

    private AngularLimit LimitX => turnX switch
    {
        JointMotion.Free => AngularLimit.Full,
        JointMotion.Limited => AngularLimit.FromDegree(MathF.Min(lowerAngleX, upperAngleX), MathF.Max(lowerAngleX, upperAngleX)),
        _ => AngularLimit.Fixed,
    };

    private protected override void Create(Vector3 connectedAnchor, Vector3 anchor)
    {
        (socket, angle, hinge) = (null, null, null);
        slides.Clear();
        slideAxes.Clear();
        frame = FindFrame();
        var toWorld = Transform.Rotation * frame;
        if (motionX == JointMotion.Locked && motionY == JointMotion.Locked && motionZ == JointMotion.Locked)
        {
            socket = HoldPoint(connectedAnchor, anchor);
        }
        else
        {
            Slide(motionX, Vector3.Transform(Vector3.UnitX, toWorld), connectedAnchor, anchor);
            Slide(motionY, Vector3.Transform(Vector3.UnitY, toWorld), connectedAnchor, anchor);
            Slide(motionZ, Vector3.Transform(Vector3.UnitZ, toWorld), connectedAnchor, anchor);
        }

        MeasureFromRest(rotation =>
        {
            HoldTurns(rotation * frame);
            drive = Hold<AngularServo>();
            drive.Initialize();
        });
        rest = drive.TargetRelativeOrientation;
        drive.IsEnabled = false;
    }

    /// <summary>One spring turns all axes. It is that of the axes which can turn.</summary>
    private protected override void Tune(float seconds, int parts)
    {
        var spring = turnY == JointMotion.Locked && turnZ == JointMotion.Locked ? driveX : driveYZ;
        drive.IsEnabled = !IsStiff && spring.MaxForce > 0 && (spring.Strength > 0 || spring.Damper > 0);
        if (!drive.IsEnabled)
            return;

        (drive.Softness, drive.Bias) = spring.ForLibrary(seconds, parts);
        drive.Bias *= 2; // the library takes half of an angle for the whole
        drive.MaximumTorque = spring.MaxForce;
        drive.TargetRelativeOrientation = Quaternion.Normalize(rest * frame * targetRotation * Quaternion.Inverse(frame));
    }

    private protected override void Measure(out Vector3 impulse, out Vector3 angularImpulse)
    {
        impulse = socket != null ? socket.Impulse : Vector3.Zero;
        for (var i = 0; i < slides.Count; i++)
            impulse += slideAxes[i] * slides[i].Impulse;
        angularImpulse = angle != null ? angle.Impulse : hinge != null ? hinge.Impulse : Vector3.Zero;
    }

    /// <summary>How far the x axis may tilt to a side, in the library's terms.</summary>
    private static AngularLimit Tilt(JointMotion motion, float angle) => AngularLimit.FromDegree(0, motion switch
    {
        JointMotion.Free => 179,
        JointMotion.Limited => Math.Clamp(MathF.Abs(angle), 0.1f, 179),
        _ => 0.1f,
    });

    private void Slide(JointMotion motion, Vector3 direction, Vector3 connectedAnchor, Vector3 anchor)
    {
        if (motion == JointMotion.Free)
            return;

        var slide = Hold<PointOnPlane>();
        slide.Initialize(direction, connectedAnchor, anchor, motion == JointMotion.Locked ? Range.Fixed : Range.FromMinMax(-linearLimit, linearLimit));
        slides.Add(slide);
        slideAxes.Add(direction);
    }

    private void HoldTurns(Quaternion toWorld)
    {
        var (x, y) = (Vector3.Transform(Vector3.UnitX, toWorld), Vector3.Transform(Vector3.UnitY, toWorld));
        if (IsStiff)
        {
            angle = HoldRotation();
        }
        else if (turnY == JointMotion.Locked && turnZ == JointMotion.Locked)
        {
            hinge = Hold<HingeAngle>();
            hinge.Initialize(x, LimitX);
        }
        else
        {
            if (turnX != JointMotion.Free)
                Hold<TwistAngle>().Initialize(x, x, LimitX);
            if (turnY != JointMotion.Free || turnZ != JointMotion.Free)
                Hold<EllipticalConeLimit>().Initialize(x, y, Tilt(turnZ, angleZ), Tilt(turnY, angleY));
        }
    }

    private Quaternion FindFrame()
    {
        var x = axis == Vector3.Zero ? Vector3.UnitX : Vector3.Normalize(axis);
        var z = Vector3.Cross(x, secondAxis);
        z = Vector3.Normalize(z.LengthSquared() > 1e-8f ? z : Vector3.Cross(x, MathF.Abs(x.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitZ));
        return Euler.Look(z, Vector3.Cross(z, x));
    }
}
