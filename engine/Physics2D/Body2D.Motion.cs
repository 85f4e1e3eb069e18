using System.Numerics;

namespace Engine;

// How it moves, and what makes it move.
public sealed partial class Body2D
{
    private const float Degree = MathF.PI / 180;

    private Vector2 force; // in the next step
    private float torque;
    private Vector2? destination;
    private float? direction;
    private (Vector2 Velocity, float Turn) before; // what a move to somewhere interrupts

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

    public void Wake() => Solid.WakeAround();

    public void Sleep() => body.Awake = false;

    /// <summary>Pushes it during the next step; call it in each step for a lasting force.</summary>
    public void AddForce(Vector2 push) => Push(push, 0);

    /// <param name="point">Where in the world it is pushed.</param>
    public void AddForce(Vector2 push, Vector2 point)
    {
        var arm = point - CenterOfMass;
        Push(push, (arm.X * push.Y) - (arm.Y * push.X));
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

    public void AddTorque(float twist) => Push(Vector2.Zero, twist);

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
            if (meeting.Holds && ((Collider2D)meeting.First).Body == this)
                found.Add(meeting.Of(meeting.First));
            if (meeting.Holds && ((Collider2D)meeting.Second).Body == this)
                found.Add(meeting.Of(meeting.Second));
        }
    }

    /// <summary>What the library doesn't do by itself in a step.</summary>
    internal void BeginStep(float seconds)
    {
        Solid.Remember();
        if (Type == BodyType.Dynamic && body.Awake)
        {
            if (gravityScale != 1)
                force += Physics2D.Gravity * gravityScale * body.Mass;
            body.ApplyForce(force.ToNative(), body.WorldCenter);
            body.ApplyTorque(torque);
        }

        var farthest = Physics2D.LargestMove / seconds;
        if (Velocity.Length() > farthest)
            Velocity *= farthest / Velocity.Length();

        before = (Velocity, body.AngularVelocity);
        if (destination is { } position)
            Velocity = (position - body.Position.ToEngine()) / seconds;
        if (direction is { } angle)
            body.AngularVelocity = MathF.IEEERemainder((angle * Degree) - body.Rotation, 2 * MathF.PI) / seconds;

        var sum = body.Position.ToEngine() + Velocity + force;
        if (!float.IsFinite(sum.X + sum.Y + body.Rotation + body.AngularVelocity + torque))
            Physics2D.Failed.Add(this, $"it can't have the velocity {Velocity}, turn by {AngularVelocity} and be pushed by {force} and {torque}.");
        (force, torque) = (Vector2.Zero, 0);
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

    private void Push(Vector2 push, float twist)
    {
        if (!Solid.IsDynamic)
            return;

        (force, torque) = (force + push, torque + twist);
        body.Awake = true;
    }

    private void Stop() => (Velocity, AngularVelocity) = (Vector2.Zero, 0);
}
