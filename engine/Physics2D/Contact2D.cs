using System.Numerics;
using nkast.Aether.Physics2D.Dynamics.Contacts;

namespace Engine;

/// <summary>Where two colliders touch. The normal points from the other one's surface to this side.</summary>
public readonly record struct ContactPoint2D(Vector2 Position, Vector2 Normal);

/// <summary>What one side is told about a contact. It is kept up to date while the contact lasts; copy what you need for longer.</summary>
public sealed class Contact2D
{
    private readonly List<ContactPoint2D> points = [];

    /// <summary>The collider on this side.</summary>
    public Collider2D Collider { get; internal set; } = null!;

    public Collider2D Other { get; internal set; } = null!;

    public ListView<ContactPoint2D> Points => new(points);

    /// <summary>The first point's.</summary>
    public Vector2 Normal => points.Count > 0 ? points[0].Normal : Vector2.Zero;

    /// <summary>How the other one moved, seen from this side, when they began to touch.</summary>
    public Vector2 RelativeVelocity { get; internal set; }

    public float RelativeSpeed => RelativeVelocity.Length();

    /// <summary>How hard they pressed in the last step, as force times time.</summary>
    public float Impulse { get; internal set; }

    internal void ClearPoints() => points.Clear();

    internal void AddPoint(Vector2 position, Vector2 normal) => points.Add(new ContactPoint2D(position, normal));
}

internal sealed class ContactMeeting2D : Meeting
{
    private readonly Contact2D ofFirst = new();
    private readonly Contact2D ofSecond = new();
    private float impulse;
    private int stepOfImpulse;
    private int roundOfPoints;

    public Contact2D Of(Component collider) => ReferenceEquals(collider, First) ? ofFirst : ofSecond;

    public override void Begin()
    {
        (ofFirst.Collider, ofFirst.Other) = ((Collider2D)First, (Collider2D)Second);
        (ofSecond.Collider, ofSecond.Other) = (ofFirst.Other, ofFirst.Collider);
        ofFirst.Impulse = ofSecond.Impulse = 0;
        SetVelocity(Vector2.Zero);
    }

    public void SetVelocity(Vector2 ofSecondSeenFromFirst)
    {
        ofFirst.RelativeVelocity = ofSecondSeenFromFirst;
        ofSecond.RelativeVelocity = -ofSecondSeenFromFirst;
    }

    /// <summary>A step is solved in several parts, whose impulses add up.</summary>
    public void AddImpulse(float more)
    {
        if (stepOfImpulse != LastStep)
            impulse = 0;
        stepOfImpulse = LastStep;
        impulse += more;
    }

    /// <summary>Colliders of several shapes touch in several contacts, whose points are gathered.</summary>
    /// <param name="round">Points of a new round take the place of the old ones.</param>
    public void AddPoints(Contact contact, int round)
    {
        if (roundOfPoints != round)
        {
            ofFirst.ClearPoints();
            ofSecond.ClearPoints();
        }

        roundOfPoints = round;
        contact.GetWorldManifold(out var nativeNormal, out var points);
        var normal = ReferenceEquals(contact.FixtureA.Tag, First) ? nativeNormal.ToEngine() : -nativeNormal.ToEngine();
        for (var i = 0; i < contact.Manifold.PointCount; i++)
        {
            ofFirst.AddPoint(points[i].ToEngine(), -normal);
            ofSecond.AddPoint(points[i].ToEngine(), normal);
        }
    }

    /// <summary>Those who sleep keep the impulse of the last step in which they were awake to its end.</summary>
    public void EndStep()
    {
        if (stepOfImpulse == LastStep && (IsAwake(ofFirst.Collider) || IsAwake(ofSecond.Collider)))
            ofFirst.Impulse = ofSecond.Impulse = impulse;
    }

    public override void TellBegin() => Tell(static (component, contact) => component.OnContactBegin2D(contact));

    public override void TellStay() => Tell(static (component, contact) => component.OnContactStay2D(contact));

    public override void TellEnd() => Tell(static (component, contact) => component.OnContactEnd2D(contact));

    private static bool IsAwake(Collider2D collider) => collider.Body != null && collider.Body.IsAwake;

    private void Tell(Action<Component, Contact2D> message)
    {
        Tell(First, Owners.OfFirst, message, ofFirst);
        Tell(Second, Owners.OfSecond, message, ofSecond);
    }
}

internal sealed class TriggerMeeting2D : Meeting
{
    public override void TellBegin() => Tell(static (component, other) => component.OnTriggerBegin2D(other));

    public override void TellStay() => Tell(static (component, other) => component.OnTriggerStay2D(other));

    public override void TellEnd() => Tell(static (component, other) => component.OnTriggerEnd2D(other));

    private void Tell(Action<Component, Collider2D> message)
    {
        Tell(First, Owners.OfFirst, message, (Collider2D)Second);
        Tell(Second, Owners.OfSecond, message, (Collider2D)First);
    }
}
