using System.Numerics;

namespace Engine;

// How it moves, and what makes it move.
public sealed partial class Body3D
{
    private const float Degree = MathF.PI / 180;

    private (Vector3 Velocity, Vector3 Turn) start; // what it shall have once it takes part
    private Vector3 force; // in the next step
    private Vector3 torque;
    private (Vector3 Linear, Vector3 Angular) ropePull; // as accelerations, in the next step
    private Vector3? destination;
    private Quaternion? direction;
    private (Vector3 Velocity, Vector3 Turn) before; // what a move to somewhere interrupts

    /// <summary>In units a second.</summary>
    public Vector3 Velocity
    {
        get => IsOn ? Solid.Velocity : start.Velocity;
        set
        {
            if (IsOn)
                Solid.Velocity = value;
            else
                start.Velocity = value;
        }
    }

    /// <summary>In degrees a second about the three axes of the world.</summary>
    public Vector3 AngularVelocity
    {
        get => IsOn ? Solid.Turn / Degree : start.Turn;
        set
        {
            if (IsOn)
                Solid.Turn = value * Degree;
            else
                start.Turn = value;
        }
    }

    public bool IsAwake => IsOn && Solid.IsAwake;

    /// <summary>The point of the world about which it turns.</summary>
    public Vector3 CenterOfMass
    {
        get
        {
            Physics3D.Sync();
            return IsInWorld ? Solid.Body.Position : Transform.Position;
        }
    }

    /// <summary>What gravity, forces and ropes do to it in this step.</summary>
    internal Vector3 Acceleration => (destination == null ? (Physics3D.Gravity * gravityScale) + (force / mass) : Vector3.Zero) + ropePull.Linear;

    public void Wake()
    {
        if (IsInWorld)
            Solid.WakeAround();
    }

    public void Sleep()
    {
        if (IsOn)
            Solid.Body.SetActivationState(false);
    }

    /// <summary>Pushes it during the next step; call it in each step for a lasting force.</summary>
    public void AddForce(Vector3 push)
    {
        force += push;
        Rouse();
    }

    /// <param name="point">Where in the world it is pushed.</param>
    public void AddForce(Vector3 push, Vector3 point)
    {
        torque += Vector3.Cross(point - CenterOfMass, push);
        AddForce(push);
    }

    /// <summary>Changes its velocity at once, the less, the heavier it is.</summary>
    public void AddImpulse(Vector3 impulse) => Velocity += impulse / mass;

    /// <inheritdoc cref="AddForce(Vector3, Vector3)"/>
    public void AddImpulse(Vector3 impulse, Vector3 point)
    {
        AddImpulse(impulse);
        AddAngularImpulse(Vector3.Cross(point - CenterOfMass, impulse));
    }

    public void AddTorque(Vector3 twist)
    {
        torque += twist;
        Rouse();
    }

    public void AddAngularImpulse(Vector3 impulse)
    {
        Physics3D.Build();
        if (IsOn)
            AngularVelocity += Solid.TurnBy(impulse) / Degree;
    }

    /// <summary>Pushes it away from a point during the next step, the less, the farther away its nearest part is.</summary>
    /// <param name="radius">Where the push ends; 0 lets it reach everywhere at full strength.</param>
    /// <param name="lift">Pushes as if from so much farther below, which throws things up.</param>
    public void AddExplosion(float push, Vector3 center, float radius, float lift = 0)
    {
        var nearest = Physics3D.ClosestPoint(this, center);
        var strength = radius > 0 ? 1 - (Vector3.Distance(nearest, center) / radius) : 1;
        if (strength <= 0)
            return;

        var way = nearest - center + new Vector3(0, lift, 0);
        if (way.LengthSquared() < 1e-8f)
            way = CenterOfMass - center + new Vector3(0, lift, 0);
        AddForce((way.LengthSquared() < 1e-8f ? Vector3.UnitY : Vector3.Normalize(way)) * push * strength, nearest);
    }

    /// <summary>Takes it there within the next step, pushing others out of the way. To put it there, move its object.</summary>
    public void MoveTo(Vector3 position)
    {
        destination = position;
        Rouse();
    }

    /// <summary>Turns it within the next step.</summary>
    public void TurnTo(Quaternion rotation)
    {
        direction = rotation;
        Rouse();
    }

    /// <summary>How fast a point of the body moves.</summary>
    public Vector3 VelocityAt(Vector3 point) =>
        Velocity + Vector3.Cross(AngularVelocity * Degree, point - (type == BodyType.Kinematic ? Transform.Position : CenterOfMass));

    /// <summary>Lists what its colliders touch; triggers don't count.</summary>
    public void FindContacts(List<Contact3D> found)
    {
        found.Clear();
        foreach (var meeting in Physics3D.Contacts)
        {
            if (meeting.Holds && ((Collider3D)meeting.First).Body == this)
                found.Add(meeting.Of(meeting.First));
            if (meeting.Holds && ((Collider3D)meeting.Second).Body == this)
                found.Add(meeting.Of(meeting.Second));
        }
    }

    /// <summary>Lets ropes accelerate it during the next step.</summary>
    internal void PullByRopes(Vector3 linear, Vector3 angular)
    {
        ropePull = (ropePull.Linear + linear, ropePull.Angular + angular);
        Rouse();
    }

    internal void BeginStep(float seconds)
    {
        Solid.Remember();
        if (!IsOn || type == BodyType.Static)
            return;

        before = (Solid.Velocity, Solid.Turn);
        if (direction is { } rotation)
            Solid.Turn = Solid.WayTo(rotation) / seconds;
        if (type == BodyType.Kinematic && Solid.Turn != Vector3.Zero) // it turns about its object's own point, wherever its colliders are
        {
            destination ??= Solid.Origin + (before.Velocity * seconds);
            direction ??= Solid.RotationAfter(seconds);
        }

        if (destination is { } position)
            Solid.Velocity = Solid.WayTo(position, direction) / seconds;
    }

    /// <summary>Lets gravity, forces and drag work for a part of a step.</summary>
    internal void Accelerate(float seconds)
    {
        if (type != BodyType.Dynamic || !IsAwake)
            return;

        var twist = torque != Vector3.Zero && direction == null ? Solid.TurnBy(torque) : Vector3.Zero;
        var linear = destination == null ? 1 / (1 + (LinearDrag * seconds)) : 1;
        var angular = direction == null ? 1 / (1 + (AngularDrag * seconds)) : 1;
        Solid.Accelerate(Acceleration * seconds, linear, (twist + ropePull.Angular) * seconds, angular, LargestAngularVelocity * Degree);
    }

    internal void EndStep()
    {
        force = torque = Vector3.Zero;
        ropePull = default;
        if (!IsOn)
            return;

        if (destination != null && type != BodyType.Static)
            Solid.Velocity = before.Velocity;
        if (direction != null && type != BodyType.Static)
            Solid.Turn = before.Turn;
        destination = null;
        direction = null;
        Solid.Carry();
    }

    private void Stop() => Velocity = AngularVelocity = force = torque = Vector3.Zero;

    private void Rouse()
    {
        if (IsOn)
            Solid.Body.SetActivationState(true);
    }
}
