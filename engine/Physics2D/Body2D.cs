using System.Numerics;
using Native = nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>
/// Lets an object take part in 2D physics, along with all colliders on it and below it. It carries its object, and goes
/// along when code moves that. Angles are in degrees, anticlockwise.
/// </summary>
public sealed class Body2D : Component
{
    private const float Degree = MathF.PI / 180;

    private readonly Native.Body body;
    private float mass = 1;
    private float gravityScale = 1;
    private bool isSimulated = true;
    private bool freezeX;
    private bool freezeY;
    private Vector2? destination;
    private float? direction;
    private (Vector2 Velocity, float Turn) before; // a move to somewhere

    public Body2D()
    {
        Solid = new Solid2D(this);
        body = Solid.Body;
        body.BodyType = Native.BodyType.Dynamic;
        AngularDrag = 0.05f;
    }

    [Stored]
    public BodyType Type
    {
        get => body.BodyType switch
        {
            Native.BodyType.Dynamic => BodyType.Dynamic,
            Native.BodyType.Kinematic => BodyType.Kinematic,
            _ => BodyType.Static,
        };

        set
        {
            if (value == Type)
                return;

            if (IsInWorld)
                Physics2D.Sync(); // joints hold on to the poses that bodies have now
            body.BodyType = value switch
            {
                BodyType.Dynamic => Native.BodyType.Dynamic,
                BodyType.Kinematic => Native.BodyType.Kinematic,
                _ => Native.BodyType.Static,
            };
            Weigh();
            Solid.WakeAround();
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

    [Stored]
    public bool FreezeX
    {
        get => freezeX;
        set
        {
            freezeX = value;
            Freeze();
        }
    }

    [Stored]
    public bool FreezeY
    {
        get => freezeY;
        set
        {
            freezeY = value;
            Freeze();
        }
    }

    [Stored]
    public bool FreezeRotation
    {
        get => body.FixedRotation;
        set => body.FixedRotation = value;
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

    /// <summary>In units a second.</summary>
    public Vector2 Velocity
    {
        get => body.LinearVelocity.ToEngine();
        set => body.LinearVelocity = value.ToNative();
    }

    /// <summary>In degrees a second.</summary>
    public float AngularVelocity
    {
        get => body.AngularVelocity / Degree;
        set => body.AngularVelocity = value * Degree;
    }

    public bool IsAwake => body.Awake && body.Enabled;

    /// <summary>The point of the world about which it turns.</summary>
    public Vector2 CenterOfMass
    {
        get
        {
            Physics2D.Sync();
            return body.WorldCenter.ToEngine();
        }
    }

    internal Solid2D Solid { get; }

    internal bool IsInWorld { get; private set; }

    public void Wake() => Solid.WakeAround();

    public void Sleep() => body.Awake = false;

    /// <summary>Pushes it during the next step; call it in each step for a lasting force.</summary>
    public void AddForce(Vector2 force)
    {
        Physics2D.Build();
        body.ApplyForce(force.ToNative(), body.WorldCenter);
    }

    /// <param name="point">Where in the world it is pushed.</param>
    public void AddForce(Vector2 force, Vector2 point)
    {
        Physics2D.Sync();
        body.ApplyForce(force.ToNative(), point.ToNative());
    }

    /// <summary>Changes its velocity at once, the less, the heavier it is.</summary>
    public void AddImpulse(Vector2 impulse)
    {
        Physics2D.Build();
        body.ApplyLinearImpulse(impulse.ToNative());
    }

    /// <inheritdoc cref="AddForce(Vector2, Vector2)"/>
    public void AddImpulse(Vector2 impulse, Vector2 point)
    {
        Physics2D.Sync();
        body.ApplyLinearImpulse(impulse.ToNative(), point.ToNative());
    }

    public void AddTorque(float torque)
    {
        Physics2D.Build();
        body.ApplyTorque(torque);
    }

    public void AddAngularImpulse(float impulse)
    {
        Physics2D.Build();
        body.ApplyAngularImpulse(impulse);
    }

    /// <summary>Takes it there within the next step, pushing others out of the way. To put it there, move its object.</summary>
    public void MoveTo(Vector2 position)
    {
        destination = position;
        Wake();
    }

    /// <summary>Turns it within the next step.</summary>
    public void TurnTo(float angle)
    {
        direction = angle;
        Wake();
    }

    /// <summary>How fast a point of the body moves.</summary>
    public Vector2 VelocityAt(Vector2 point)
    {
        Physics2D.Sync();
        return body.GetLinearVelocityFromWorldPoint(point.ToNative()).ToEngine();
    }

    /// <summary>Lists what its colliders touch; triggers don't count.</summary>
    public void FindContacts(List<Contact2D> found)
    {
        found.Clear();
        foreach (var meeting in Physics2D.Contacts)
        {
            if (meeting.IsKnown && ((Collider2D)meeting.First).Body == this)
                found.Add(meeting.Of(meeting.First));
            if (meeting.IsKnown && ((Collider2D)meeting.Second).Body == this)
                found.Add(meeting.Of(meeting.Second));
        }
    }

    internal void Weigh()
    {
        if (IsInWorld)
            Solid.Weigh(mass);
    }

    /// <summary>What the library doesn't do by itself in a step.</summary>
    internal void BeginStep(float seconds)
    {
        if (gravityScale != 1 && Type == BodyType.Dynamic && body.Awake)
            body.ApplyForce((Physics2D.Gravity * gravityScale * body.Mass).ToNative(), body.WorldCenter);

        before = (Velocity, body.AngularVelocity);
        if (destination is { } position)
            Velocity = (position - body.Position.ToEngine()) / seconds;
        if (direction is { } angle)
            body.AngularVelocity = MathF.IEEERemainder((angle * Degree) - body.Rotation, 2 * MathF.PI) / seconds;
    }

    internal void EndStep()
    {
        if (destination != null)
            Velocity = before.Velocity;
        if (direction != null)
            body.AngularVelocity = before.Turn;
        destination = null;
        direction = null;
        Solid.Carry();
    }

    /// <summary>Holds it on its line, or at its point, with joints: so others feel that it can't give way.</summary>
    internal void Freeze()
    {
        if (IsInWorld)
            Solid.Hold(freezeX, freezeY);
    }

    private protected override void Register()
    {
        IsInWorld = true;
        Physics2D.Add(this);
    }

    protected internal override void OnEnable() => Switch();

    protected internal override void OnDisable() => Switch();

    protected internal override void OnDestroy()
    {
        IsInWorld = false;
        Physics2D.Remove(this);
    }

    private void Switch()
    {
        var isOn = IsRunning && isSimulated;
        if (!IsInWorld || isOn == body.Enabled)
            return;

        Solid.WakeAround();
        body.Enabled = isOn;
    }
}
