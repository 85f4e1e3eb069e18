using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

// Who meets whom in a step.
public static partial class Physics3D
{
    private const float SlowestBounce = 1;

    private static readonly List<ContactMeeting3D?> touching = []; // one for each contact that the library solves
    private static readonly List<Arbiter> unwanted = [];
    private static List<(ulong Order, RigidBodyShape First, RigidBodyShape Second)> neighbours = [];
    private static readonly Action<IDynamicTreeProxy, IDynamicTreeProxy> noteNeighbours = NoteNeighbours;
    private static readonly SeamFilter seams = new();
    private static int askedAgain; // neighbours that the library has yet to ask about
    private static int part; // of a step

    /// <summary>Drops the contacts of a body with those that it no longer meets.</summary>
    internal static void MeetAnew(Solid3D solid)
    {
        foreach (var contact in solid.Body.Contacts)
        {
            ref var data = ref contact.Handle.Data;
            if (TryFindPair(data, out var first, out var second) && !MayTouch(first.Owner, second.Owner))
                unwanted.Add(contact);
        }

        solid.WakeAround();
        foreach (var contact in unwanted)
            World.Remove(contact);
        unwanted.Clear();
    }

    private static bool MayTouch(Collider3D a, Collider3D b) =>
        !a.IsTrigger && !b.IsTrigger && rules.MayMeet(a, b) && !(joinedPairs.Count > 0 && a.Body != null && b.Body != null && joinedPairs.ContainsKey(Meeting.PairOf(a.Body, b.Body)));

    /// <summary>
    /// Finds out who touches whom, the oldest first. The library would do so in the order of its hash table, which differs
    /// from one start of the program to the next, and so would the ways of all that lies in a heap.
    /// </summary>
    private static void FindTouches()
    {
        neighbours.Clear();
        World.DynamicTree.EnumerateOverlaps(noteNeighbours);
        neighbours.Sort(static (a, b) => a.Order.CompareTo(b.Order));
        foreach (var (_, first, second) in neighbours)
            if (MayTouch(OwnerOf(first), OwnerOf(second)))
                Touch(first, second);
        askedAgain = neighbours.Count;
    }

    private static void NoteNeighbours(IDynamicTreeProxy a, IDynamicTreeProxy b)
    {
        var (first, second) = ((RigidBodyShape)a, (RigidBodyShape)b);
        if (first.ShapeId > second.ShapeId)
            (first, second) = (second, first);
        neighbours.Add(((first.ShapeId << 32) | (uint)second.ShapeId, first, second));
    }

    private static void Touch(RigidBodyShape first, RigidBodyShape second)
    {
        var (a, b) = (first.RigidBody, second.RigidBody);
        if (!(a.IsActive || b.IsActive) || (a.MotionType != MotionType.Dynamic && b.MotionType != MotionType.Dynamic))
            return;
        if (!NarrowPhase.MprEpa(first, second, a.Orientation, b.Orientation, a.Position, b.Position, out var pointA, out var pointB, out var normal, out var depth)
            || !seams.Filter(first, second, ref pointA, ref pointB, ref normal, ref depth))
            return;

        var points = default(CollisionManifold);
        points.BuildManifold(first, second, pointA, pointB, normal);
        World.RegisterContact(first.ShapeId, second.ShapeId, a, b, Straighten(normal, a, b), ref points);
    }

    /// <summary>
    /// Has two bodies press on each other only where one of them can give way. If they leaned on each other almost along a
    /// frozen axis, the library would have them slip out sideways, the faster, the less they lean.
    /// </summary>
    private static JVector Straighten(JVector normal, RigidBody a, RigidBody b)
    {
        const float leastLean = 0.05f;
        var free = (a.MotionType == MotionType.Dynamic ? a.AllowedMotion : 0) | (b.MotionType == MotionType.Dynamic ? b.AllowedMotion : 0);
        if ((free & MotionAxes.Linear) == MotionAxes.Linear)
            return normal;

        var way = Solid3D.Allow(normal, (int)free);
        return Vector3.Normalize(way.Length() < leastLean ? (Vector3)normal - way : way);
    }

    /// <summary>Called before each part of a step; all contacts are known then.</summary>
    private static void BeginPart(TimeStep time)
    {
        if (part++ == 0)
            PrepareContacts();
        foreach (var body in bodies)
            body.Accelerate(time.SubstepDt);
    }

    private static void PrepareContacts()
    {
        touching.Clear();
        foreach (ref var contact in World.RawData.ActiveContacts)
        {
            var meeting = Note(contact);
            touching.Add(meeting);
            if (meeting == null)
                continue;

            meeting.AddFirstPoints(contact);

            // The library knows surfaces only of whole bodies.
            var (first, second) = (((Collider3D)meeting.First).Surface, ((Collider3D)meeting.Second).Surface);
            contact.Friction = MathF.Sqrt(first.Friction * second.Friction);
            contact.Restitution = MathF.Max(first.Bounciness, second.Bounciness);
            if (contact.Restitution > 0)
                Bounce(ref contact);
            if (!meeting.IsKnown)
                meeting.MeasureSpeed(contact);
        }
    }

    /// <summary>The library has worked out how new points bounce before it could know the surfaces.</summary>
    private static void Bounce(ref ContactData contact)
    {
        Bounce(contact, ref contact.Contact0);
        Bounce(contact, ref contact.Contact1);
        Bounce(contact, ref contact.Contact2);
        Bounce(contact, ref contact.Contact3);
    }

    private static void Bounce(in ContactData contact, ref ContactData.Contact point)
    {
        if ((point.Flag & ContactData.Contact.Flags.NewContact) == 0)
            return;

        var speed = Vector3.Dot(ContactMeeting3D.SpeedAt(contact, point), point.Normal);
        if (speed < -SlowestBounce)
            point.Bias = -speed * contact.Restitution;
    }

    private static void EndPart(TimeStep time)
    {
        var solved = World.RawData.ActiveContacts;
        for (var i = 0; i < Math.Min(touching.Count, solved.Length); i++)
        {
            if (touching[i] is not { } meeting)
                continue;

            ref var contact = ref solved[i];
            var impulse = 0f;
            if ((contact.UsageMask & ContactData.MaskContact0) != 0)
                impulse += contact.Contact0.Impulse;
            if ((contact.UsageMask & ContactData.MaskContact1) != 0)
                impulse += contact.Contact1.Impulse;
            if ((contact.UsageMask & ContactData.MaskContact2) != 0)
                impulse += contact.Contact2.Impulse;
            if ((contact.UsageMask & ContactData.MaskContact3) != 0)
                impulse += contact.Contact3.Impulse;
            meeting.AddImpulse(impulse);
        }

        foreach (var joint in joints)
            joint.EndPart();
    }

    /// <summary>Sleepers keep their contacts too.</summary>
    private static void NoteContacts()
    {
        foreach (ref var contact in World.RawData.Contacts)
            Note(contact)?.AddPoints(contact);
    }

    private static ContactMeeting3D? Note(in ContactData contact) =>
        (contact.UsageMask & ContactData.MaskContactAll) != 0 && TryFindPair(contact, out var first, out var second)
            ? contacts.Note(first.Owner, second.Owner)
            : null;

    /// <summary>The library's own bodies miss each other when neither is dynamic.</summary>
    private static void NoteTriggers()
    {
        foreach (var trigger in colliders)
        {
            if (!trigger.IsTrigger)
                continue;

            foreach (var shape in trigger.Parts)
            {
                foreach (var proxy in FindNear(shape.WorldBoundingBox))
                    if (proxy is RigidBodyShape other && OwnerOf(other) is var visitor && rules.CanTrigger(trigger, visitor) && Overlap(shape, other))
                        triggers.Note(trigger, visitor);
            }
        }
    }

    private static bool Overlap(RigidBodyShape a, RigidBodyShape b) =>
        NarrowPhase.Overlap(a, b, a.RigidBody.Orientation, b.RigidBody.Orientation, a.RigidBody.Position, b.RigidBody.Position);

    /// <summary>For quick bodies, whose touches the library finds itself.</summary>
    private sealed class QuickFilter : INarrowPhaseFilter
    {
        public bool Filter(RigidBodyShape a, RigidBodyShape b, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
        {
            if (!seams.Filter(a, b, ref pointA, ref pointB, ref normal, ref penetration))
                return false;

            normal = Straighten(normal, a.RigidBody, b.RigidBody);
            return true;
        }
    }

    private sealed class LayerFilter : IBroadPhaseFilter
    {
        /// <summary>What has been seen to is left out; later in the step, the library asks for quick bodies.</summary>
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) => --askedAgain < 0 && MayTouch(OwnerOf(a), OwnerOf(b));
    }

    /// <summary>
    /// Things that slide over a mesh don't catch on its seams. The library also drops what lies flat on a seam, which then
    /// stays as deep in the ground as it fell.
    /// </summary>
    private sealed class SeamFilter : INarrowPhaseFilter
    {
        private const float Flat = 0.999f;

        private readonly TriangleEdgeCollisionFilter library = new();

        public bool Filter(RigidBodyShape a, RigidBodyShape b, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration) =>
            IsFlatOn(a, normal) || IsFlatOn(b, -normal) || library.Filter(a, b, ref pointA, ref pointB, ref normal, ref penetration);

        private static bool IsFlatOn(RigidBodyShape shape, JVector normal) =>
            shape is TriangleShape face
            && JVector.Dot(JVector.Transform(face.Mesh.Indices[face.Index].Normal, shape.RigidBody.Orientation), normal) > Flat;
    }
}
