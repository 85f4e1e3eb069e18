using System.Numerics;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Contacts;
using Native = nkast.Aether.Physics2D;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;

namespace Engine;

// Who meets whom in a step.
public static partial class Physics2D
{
    // What is slower never bounces in the library.
    private const float SlowestBounceOfLibrary = 1;

    private static readonly List<SlowBounce> slowBounces = [];

    private static bool MayTouch(Fixture a, Fixture b)
    {
        var (first, second) = ((Collider2D)a.Tag, (Collider2D)b.Tag);
        return !first.IsTrigger && !second.IsTrigger && rules.MayMeet(first, second);
    }

    /// <summary>Called by the library before it solves a new contact.</summary>
    private static bool BeginContact(Contact contact)
    {
        var (a, b) = (contact.FixtureA.Body, contact.FixtureB.Body);
        contact.GetWorldManifold(out var normal, out var points);
        var velocity = (b.GetLinearVelocityFromWorldPoint(points[0]) - a.GetLinearVelocityFromWorldPoint(points[0])).ToEngine();

        var first = (Collider2D)contact.FixtureA.Tag;
        var meeting = contacts.Note(first, (Collider2D)contact.FixtureB.Tag);
        meeting.AddPoints(contact, round: -contacts.Step);
        if (!meeting.IsKnown)
            meeting.SetVelocity(meeting.First == first ? velocity : -velocity);

        var speed = -Vector2.Dot(velocity, normal.ToEngine());
        if (speed >= BounceThreshold && speed <= SlowestBounceOfLibrary && contact.Restitution > 0)
            slowBounces.Add(new SlowBounce(a, b, points[0], normal, speed * contact.Restitution));
        if (speed < BounceThreshold)
            contact.Restitution = 0;
        return true;
    }

    private static void AddImpulse(Contact contact, ContactVelocityConstraint solved)
    {
        var impulse = 0f;
        for (var i = 0; i < solved.pointCount; i++)
            impulse += solved.points[i].normalImpulse;
        contacts.Note((Collider2D)contact.FixtureA.Tag, (Collider2D)contact.FixtureB.Tag).AddImpulse(impulse);
    }

    private static void BounceSlowly()
    {
        foreach (var bounce in slowBounces)
            bounce.Apply();
        slowBounces.Clear();
    }

    /// <summary>Sleepers keep their contacts too.</summary>
    private static void NoteContacts()
    {
        Contact end = World.ContactManager.ContactList;
        for (var contact = end.Next; contact != end; contact = contact.Next)
            if (contact.IsTouching && contact.Enabled)
                contacts.Note((Collider2D)contact.FixtureA.Tag, (Collider2D)contact.FixtureB.Tag).AddPoints(contact, contacts.Step);
        foreach (var meeting in contacts.All)
            meeting.EndStep();
    }

    /// <summary>The library's own triggers miss kinematic and static bodies.</summary>
    private static void NoteTriggers()
    {
        foreach (var trigger in colliders)
        {
            if (!trigger.IsTrigger || !trigger.IsInPhysics)
                continue;

            foreach (var fixture in trigger.Fixtures)
            {
                foreach (var other in FindNear(BoxOf(fixture)))
                    if (rules.CanTrigger(trigger, (Collider2D)other.Tag) && Overlap(fixture, other))
                        triggers.Note(trigger, (Collider2D)other.Tag);
            }
        }
    }

    private static bool Overlap(Fixture a, Fixture b)
    {
        a.Body.GetTransform(out var placeOfA);
        b.Body.GetTransform(out var placeOfB);
        return Overlap(a.Shape, ref placeOfA, b.Shape, ref placeOfB);
    }

    /// <summary>The library's own test leaves garbage, so pairs that have another one take that.</summary>
    private static bool Overlap(NativeShape a, ref Native.Common.Transform placeOfA, NativeShape b, ref Native.Common.Transform placeOfB)
    {
        var touch = default(Manifold);
        switch (a, b)
        {
            case (PolygonShape first, PolygonShape second):
                Collision.CollidePolygons(ref touch, first, ref placeOfA, second, ref placeOfB);
                break;
            case (PolygonShape first, CircleShape second):
                Collision.CollidePolygonAndCircle(ref touch, first, ref placeOfA, second, ref placeOfB);
                break;
            case (CircleShape first, PolygonShape second):
                Collision.CollidePolygonAndCircle(ref touch, second, ref placeOfB, first, ref placeOfA);
                break;
            case (CircleShape first, CircleShape second):
                Collision.CollideCircles(ref touch, first, ref placeOfA, second, ref placeOfB);
                break;
            default:
                return Collision.TestOverlap(a, 0, b, 0, ref placeOfA, ref placeOfB);
        }

        return touch.PointCount > 0;
    }

    /// <summary>What two bodies still have to get from a bounce that the library left out.</summary>
    private readonly record struct SlowBounce(Body A, Body B, Native.Common.Vector2 Point, Native.Common.Vector2 Normal, float Speed)
    {
        public void Apply()
        {
            var velocity = B.GetLinearVelocityFromWorldPoint(Point) - A.GetLinearVelocityFromWorldPoint(Point);
            var missing = Speed - Vector2.Dot(velocity.ToEngine(), Normal.ToEngine());
            var resistance = ResistanceOf(A) + ResistanceOf(B);
            if (missing <= 0 || resistance == 0)
                return;

            var impulse = Normal * (missing / resistance);
            B.ApplyLinearImpulse(impulse, Point);
            A.ApplyLinearImpulse(-impulse, Point);
        }

        /// <summary>How much faster the point gets by an impulse of 1 along the normal.</summary>
        private float ResistanceOf(Body body)
        {
            if (body.BodyType != Native.Dynamics.BodyType.Dynamic)
                return 0;

            var arm = Point - body.WorldCenter;
            var lever = (arm.X * Normal.Y) - (arm.Y * Normal.X);
            var inertia = body.Inertia - (body.Mass * body.LocalCenter.LengthSquared());
            return (1 / body.Mass) + (inertia > 0 && !body.FixedRotation ? lever * lever / inertia : 0);
        }
    }
}
