using Native = nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// Lets an object take part in 2D physics, along with all colliders on it and below it. It carries its object, and goes
/// along when code moves that. Angles are in degrees, anticlockwise.
/// </summary>
public sealed partial class Body2D : Component
{
    private readonly Native.Body body;
    private BodyType type;
    private float mass = 1;
    private float gravityScale = 1;
    private bool isSimulated = true;

    public Body2D()
    {
        Solid = new Solid2D(this);
        body = Solid.Body;
        body.BodyType = Native.BodyType.Dynamic;
        body.Enabled = false; // until it runs
        AngularDrag = 0.05f;
    }

    [Stored]
    public BodyType Type
    {
        get => type;
        set
        {
            if (value == type)
                return;

            if (IsInWorld)
                Physics2D.Sync(); // joints hold on to the poses that bodies have now
            type = value;
            if (type == BodyType.Kinematic)
                Stop();
            if (IsInWorld)
                ApplyType();
        }
    }

    [Stored]
    public float Mass
    {
        get => mass;
        set
        {
            mass = Math.Max(value, 0.0001f);
            Weigh();
            Wake();
        }
    }

    /// <summary>The share of its speed that it loses in a second, more or less.</summary>
    [Stored]
    public float LinearDrag
    {
        get => body.LinearDamping;
        set => body.LinearDamping = value;
    }

    [Stored]
    public float AngularDrag
    {
        get => body.AngularDamping;
        set => body.AngularDamping = value;
    }

    /// <summary>How strongly gravity pulls it: 0 is not at all, below that upwards.</summary>
    [Stored]
    public float GravityScale
    {
        get => gravityScale;
        set
        {
            if (gravityScale == value)
                return;

            gravityScale = value;
            body.IgnoreGravity = value != 1;
            Wake();
        }
    }

    /// <summary>Keeps it from moving to the sides, by itself or pushed by others. Code can still put it elsewhere.</summary>
    [Stored]
    public bool FreezeX
    {
        get => Solid.IsFrozen.X;
        set => Solid.IsFrozen = (value, FreezeY);
    }

    [Stored]
    public bool FreezeY
    {
        get => Solid.IsFrozen.Y;
        set => Solid.IsFrozen = (FreezeX, value);
    }

    [Stored]
    public bool FreezeRotation
    {
        get => body.FixedRotation;
        set
        {
            if (value == body.FixedRotation)
                return;

            body.FixedRotation = value;
            Weigh(); // the library has forgotten a mass that no shape has
        }
    }

    /// <summary>Whether it stops at other moving bodies, however fast it is. At static ones, it always does.</summary>
    [Stored]
    public bool Continuous
    {
        get => body.IsBullet;
        set => body.IsBullet = value;
    }

    [Stored]
    public bool CanSleep
    {
        get => body.SleepingAllowed;
        set => body.SleepingAllowed = value;
    }

    /// <summary>If off, it and its colliders are out of the physics: nothing moves, meets or finds them.</summary>
    [Stored]
    public bool Simulated
    {
        get => isSimulated;
        set
        {
            isSimulated = value;
            Switch();
        }
    }

    internal Solid2D Solid { get; }

    internal bool IsInWorld { get; private set; }

    internal void Weigh()
    {
        if (IsInWorld)
            Solid.Weigh(mass);
    }

    private protected override void Register()
    {
        IsInWorld = true;
        Physics2D.Add(this);
        ApplyType();
    }

    protected internal override void OnEnable() => Switch();

    protected internal override void OnDisable() => Switch();

    protected internal override void OnDestroy()
    {
        IsInWorld = false;
        Physics2D.Remove(this);
    }

    private void ApplyType()
    {
        body.BodyType = type switch
        {
            BodyType.Dynamic => Native.BodyType.Dynamic,
            BodyType.Kinematic => Native.BodyType.Kinematic,
            _ => Native.BodyType.Static,
        };
        Weigh();
        Wake();
    }

    private void Switch()
    {
        var isOn = IsRunning && isSimulated;
        if (!IsInWorld || isOn == body.Enabled)
            return;

        Solid.WakeAround();
        body.Enabled = isOn;
        if (!isOn)
            Stop(); // one that is used again begins at rest
    }
}
