using System.Numerics;
using Jitter2.Dynamics;

namespace Engine;

/// <summary>Where two colliders touch. The normal points from the other one's surface to this side.</summary>
public readonly record struct ContactPoint3D(Vector3 Position, Vector3 Normal);

/// <summary>What one side is told about a contact. It is kept up to date while the contact lasts; copy what you need for longer.</summary>
public sealed class Contact3D
{
    private readonly List<ContactPoint3D> points = [];

    /// <summary>The collider on this side.</summary>
    public Collider3D Collider { get; internal set; } = null!;

    public Collider3D Other { get; internal set; } = null!;

    public ListView<ContactPoint3D> Points => new(points);

    /// <summary>The first point's.</summary>
    public Vector3 Normal => points.Count > 0 ? points[0].Normal : Vector3.Zero;

    /// <summary>How the other one moved, seen from this side, when they began to touch.</summary>
    public Vector3 RelativeVelocity { get; internal set; }

    public float RelativeSpeed => RelativeVelocity.Length();

    /// <summary>How hard they pressed in the last step, as force times time.</summary>
    public float Impulse { get; internal set; }

    internal void ClearPoints() => points.Clear();

    internal void AddPoint(Vector3 position, Vector3 normal) => points.Add(new ContactPoint3D(position, normal));
}

internal sealed class ContactMeeting3D : Meeting
{
    private readonly Contact3D ofFirst = new();
    private readonly Contact3D ofSecond = new();
    private float impulse;
    private int stepOfImpulse;
    private int stepOfPoints;

    public Contact3D Of(Component collider) => ReferenceEquals(collider, First) ? ofFirst : ofSecond;

    public override void Begin()
    {
        (ofFirst.Collider, ofFirst.Other) = ((Collider3D)First, (Collider3D)Second);
        (ofSecond.Collider, ofSecond.Other) = (ofFirst.Other, ofFirst.Collider);
        ofFirst.Impulse = ofSecond.Impulse = 0;
        ofFirst.RelativeVelocity = ofSecond.RelativeVelocity = Vector3.Zero;
        ofFirst.ClearPoints();
        ofSecond.ClearPoints();
        stepOfImpulse = stepOfPoints = 0;
    }

    /// <summary>How the second body moves at a point, seen from the first.</summary>
    public static Vector3 SpeedAt(in ContactData contact, in ContactData.Contact point) =>
        VelocityOf(ref contact.Body2.Data, point.RelativePosition2) - VelocityOf(ref contact.Body1.Data, point.RelativePosition1);

    /// <summary>To be called when they begin to touch, before they bounce off.</summary>
    public void MeasureSpeed(in ContactData contact)
    {
        var velocity = SpeedAt(contact, contact.Contact0);
        if (!IsInOrder(contact))
            velocity = -velocity;
        ofFirst.RelativeVelocity = velocity;
        ofSecond.RelativeVelocity = -velocity;
    }

    /// <summary>A step is solved in several parts, whose impulses add up.</summary>
    public void AddImpulse(float more)
    {
        if (stepOfImpulse != LastStep)
            impulse = 0;
        stepOfImpulse = LastStep;
        impulse += more;
        ofFirst.Impulse = ofSecond.Impulse = impulse;
    }

    /// <summary>To be called before they bounce off: a touch that is over by the end of the step has no points any more.</summary>
    public void AddFirstPoints(in ContactData contact)
    {
        if (ofFirst.Points.Count > 0)
            return;

        AddPoints(contact);
        stepOfPoints = 0; // those at the end of the step replace them
    }

    /// <summary>Colliders of several shapes touch in several contacts, whose points are gathered.</summary>
    public void AddPoints(in ContactData contact)
    {
        if (stepOfPoints != LastStep)
        {
            ofFirst.ClearPoints();
            ofSecond.ClearPoints();
        }

        stepOfPoints = LastStep;
        var isInOrder = IsInOrder(contact);
        Vector3 position = contact.Body1.Data.Position;
        AddPoint(contact, ContactData.MaskContact0, contact.Contact0, position, isInOrder);
        AddPoint(contact, ContactData.MaskContact1, contact.Contact1, position, isInOrder);
        AddPoint(contact, ContactData.MaskContact2, contact.Contact2, position, isInOrder);
        AddPoint(contact, ContactData.MaskContact3, contact.Contact3, position, isInOrder);
    }

    public override void TellBegin() => Tell(static (component, contact) => component.OnContactBegin3D(contact));

    public override void TellStay() => Tell(static (component, contact) => component.OnContactStay3D(contact));

    public override void TellEnd() => Tell(static (component, contact) => component.OnContactEnd3D(contact));

    /// <summary>Whether the library's first shape is that of the first collider.</summary>
    private bool IsInOrder(in ContactData contact) => Physics3D.TryFindPair(contact, out var first, out _) && ReferenceEquals(first.Owner, First);

    private static Vector3 VelocityOf(ref RigidBodyData body, Vector3 arm) => body.Velocity + Vector3.Cross(body.AngularVelocity, arm);

    /// <summary>The library's normals push the second body.</summary>
    private void AddPoint(in ContactData contact, uint mask, in ContactData.Contact point, Vector3 position, bool isInOrder)
    {
        if ((contact.UsageMask & mask) == 0)
            return;

        Vector3 normal = isInOrder ? point.Normal : -point.Normal;
        ofFirst.AddPoint(position + point.RelativePosition1, -normal);
        ofSecond.AddPoint(position + point.RelativePosition1, normal);
    }

    private void Tell(Action<Component, Contact3D> message)
    {
        Tell(First, Owners.OfFirst, message, ofFirst);
        Tell(Second, Owners.OfSecond, message, ofSecond);
    }
}

internal sealed class TriggerMeeting3D : Meeting
{
    public override void TellBegin() => Tell(static (component, other) => component.OnTriggerBegin3D(other));

    public override void TellStay() => Tell(static (component, other) => component.OnTriggerStay3D(other));

    public override void TellEnd() => Tell(static (component, other) => component.OnTriggerEnd3D(other));

    private void Tell(Action<Component, Collider3D> message)
    {
        Tell(First, Owners.OfFirst, message, (Collider3D)Second);
        Tell(Second, Owners.OfSecond, message, (Collider3D)First);
    }
}
