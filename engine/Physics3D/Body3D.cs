using Jitter2.Dynamics;

namespace Engine;

/// <summary>The ways in which a body can't move, along the axes of the world or about them. Levels store the numbers.</summary>
[Flags]
public enum Frozen
{
    None = 0,
    X = 2,
    Y = 4,
    Z = 8,
    Position = X | Y | Z,
    TurnX = 16,
    TurnY = 32,
    TurnZ = 64,
    Rotation = TurnX | TurnY | TurnZ,
    All = Position | Rotation,
}

/// <summary>
/// Lets an object take part in 3D physics, along with all colliders on it and below it. It carries its object, and goes
/// along when code moves that.
/// </summary>
public sealed partial class Body3D : Component
{
    /// <summary>The share of its speed that it loses in a second, more or less.</summary>
    public float LinearDrag;

    /// <inheritdoc cref="LinearDrag"/>
    public float AngularDrag = 0.05f;

    /// <summary>It never turns faster, in degrees a second.</summary>
    public float LargestAngularVelocity = float.PositiveInfinity;

    /// <summary>Whether ropes can push it, and pull on it where they are attached.</summary>
    public bool PushedByRopes = true;

    private Solid3D? solid;
    private BodyType type;
    private float mass = 1;
    private float gravityScale = 1;
    private Frozen frozen;
    private bool isContinuous;
    private bool canSleep = true;
    private bool collides = true;
    private bool isSimulated = true;
    private bool wasOn;

    [Stored]
    public BodyType Type
    {
        get => type;
        set
        {
            if (value == type)
                return;

            if (solid != null)
                Physics3D.Sync(); // joints hold on to the poses that bodies have now
            type = value;
            if (type == BodyType.Kinematic)
                Stop();
            if (solid == null)
                return;

            solid.SetType(NativeType);
            foreach (var mesh in Object.FindAll<MeshCollider3D>(In.AllChildren))
                if (!mesh.IsSolid) // only what stands still can be hollow
                    mesh.Change();
            Physics3D.Weigh(this);
            solid.WakeAround();
        }
    }

    [Stored]
    public float Mass
    {
        get => mass;
        set
        {
            mass = Math.Max(value, 0.0001f);
            if (IsInWorld)
                Physics3D.Weigh(this);
        }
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
            Wake();
        }
    }

    /// <summary>Keeps it from moving in some ways, by itself or pushed by others. Code can still put it elsewhere.</summary>
    [Stored]
    public Frozen Frozen
    {
        get => frozen;
        set
        {
            if (frozen == value)
                return;

            frozen = value;
            Apply();
            Wake();
        }
    }

    /// <summary>Whether it stops at what it would pass through in one step. For bullets, a ray is surer.</summary>
    [Stored]
    public bool Continuous
    {
        get => isContinuous;
        set
        {
            isContinuous = value;
            Apply();
        }
    }

    [Stored]
    public bool CanSleep
    {
        get => canSleep;
        set
        {
            canSleep = value;
            Apply();
        }
    }

    /// <summary>If off, it moves and is held by joints, but passes through everything, and nothing finds it.</summary>
    [Stored]
    public bool Collides
    {
        get => collides;
        set
        {
            if (collides == value)
                return;

            collides = value;
            if (solid != null)
                Physics3D.ChangeBelow(this);
        }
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

    internal Solid3D Solid => solid ?? throw new InvalidOperationException($"{this} isn't in the physics yet. Its object must have been active once.");

    internal bool IsInWorld => solid != null;

    internal bool IsOn => solid != null && IsRunning && isSimulated;

    /// <summary>Whether others can push it.</summary>
    internal bool IsMovable => type == BodyType.Dynamic;

    private MotionType NativeType => !IsOn ? MotionType.Static : type switch
    {
        BodyType.Dynamic => MotionType.Dynamic,
        BodyType.Kinematic => MotionType.Kinematic,
        _ => MotionType.Static,
    };

    /// <summary>As the ropes saw it last.</summary>
    internal PulledBody? Pulled { get; set; }

    internal void Weigh()
    {
        if (solid != null)
            solid.Weigh(mass);
    }

    private protected override void Register()
    {
        solid = new Solid3D(this);
        Physics3D.Add(this);
        Apply();
    }

    protected internal override void OnEnable() => Switch();

    protected internal override void OnDisable() => Switch();

    protected internal override void OnDestroy()
    {
        if (solid != null)
            Physics3D.Remove(this);
        solid = null;
    }

    private void Apply()
    {
        if (solid == null)
            return;

        solid.Body.AllowedMotion = (MotionAxes)(~((int)frozen >> 1) & (int)MotionAxes.All);
        solid.Body.EnableCcd = isContinuous;
        solid.Body.DeactivationTime = canSleep ? TimeSpan.FromSeconds(0.5) : TimeSpan.MaxValue;
    }

    private void Switch()
    {
        if (solid == null || wasOn == IsOn)
            return;

        wasOn = IsOn;
        solid.WakeAround();
        solid.SetType(NativeType);
        if (wasOn)
            (Velocity, AngularVelocity) = start;
        else
            (destination, direction) = (null, null);
        start = default; // one that is used again begins at rest
        Physics3D.ChangeBelow(this);
    }
}
