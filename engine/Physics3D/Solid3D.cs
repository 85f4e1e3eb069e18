using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// A body of the library and the object that it carries, or that it follows when code moves the object. The library's
/// bodies sit where their centre of mass is.
/// </summary>
internal sealed class Solid3D : ISolid
{
    private readonly Component owner;
    private Vector3 center; // of mass, along the object's axes
    private Matrix4x4 seen; // the object's place when the two last agreed
    private JVector placedAt;
    private JQuaternion placedTurn;
    private readonly DrawnPose drawn = new();
    private Vector3 lastOrigin; // before the last step
    private Quaternion lastRotation;

    public Solid3D(Component owner)
    {
        this.owner = owner;
        Body = Physics3D.World.CreateRigidBody();
        Body.Tag = this;
        Body.MotionType = MotionType.Static;
        Body.Damping = (0, 0);
        Body.AffectedByGravity = false;
    }

    public RigidBody Body { get; }

    public bool IsDynamic => Body.MotionType == MotionType.Dynamic;

    public bool IsAwake => Body.MotionType != MotionType.Static && Body.IsActive;

    public Vector3 Velocity
    {
        get => Body.Velocity;
        set
        {
            if (Body.MotionType != MotionType.Static)
                Body.Velocity = value;
        }
    }

    /// <summary>The angular velocity, in radians a second.</summary>
    public Vector3 Turn
    {
        get => Body.AngularVelocity;
        set
        {
            if (Body.MotionType != MotionType.Static)
                Body.AngularVelocity = value;
        }
    }

    /// <summary>How fast an impulse of 1 makes it along each axis of the world.</summary>
    public Vector3 Lightness => Allow(new Vector3(1 / Body.Mass), (int)Body.AllowedMotion);

    /// <summary>Where its object is.</summary>
    public Vector3 Origin => Body.Position - Vector3.Transform(center, Rotation);

    private Quaternion Rotation => Body.Orientation;

    /// <summary>What is left of a change along the axes of the world if only some are allowed.</summary>
    public static Vector3 Allow(Vector3 change, int axes) =>
        new((axes & 1) != 0 ? change.X : 0, (axes & 2) != 0 ? change.Y : 0, (axes & 4) != 0 ? change.Z : 0);

    public void SetType(MotionType type)
    {
        if (Body.MotionType != type)
            Body.MotionType = type;
    }

    /// <summary>Puts the body where the object is, if code has moved that.</summary>
    public void Follow()
    {
        var transform = owner.Transform;
        var place = transform.ToWorld;
        if (place == seen)
            return;

        if (!IsPossible(place.Translation) || !IsPossible(transform.LocalScale))
        {
            Physics3D.Failed.Add(owner, $"it can't be at {place.Translation} with the scale {transform.LocalScale}.");
            return;
        }

        seen = place;
        var rotation = Quaternion.Normalize(transform.Rotation);
        Place(seen.Translation + Vector3.Transform(center, rotation), rotation);
    }

    /// <summary>Puts the object where the body is, if that has moved.</summary>
    public void Carry()
    {
        if (!IsAwake) // the library leaves sleepers a bit of speed
            Body.Data.Velocity = Body.Data.AngularVelocity = default;

        var hasMoved = Body.Position != placedAt || Body.Orientation != placedTurn;
        if (!hasMoved && (!IsDynamic || owner.Transform.ToWorld == seen))
            return;

        (placedAt, placedTurn) = (Body.Position, Body.Orientation);
        owner.Transform.Position = Origin;
        owner.Transform.Rotation = Rotation;
        seen = owner.Transform.ToWorld;
    }

    public void Remember() => (lastOrigin, lastRotation) = (Origin, Rotation);

    public bool IsUnderWay => (Rotation != lastRotation || Origin != lastOrigin) && owner.Transform.ToWorld == seen;

    public void Show(float part)
    {
        drawn.TruePosition = seen.Translation;
        drawn.Position = Vector3.Lerp(lastOrigin, Origin, part);
        drawn.Rotation = Quaternion.Slerp(lastRotation, Rotation, part);
        var toWorld = seen * Matrix4x4.CreateFromQuaternion(drawn.Rotation * Quaternion.Inverse(Rotation));
        toWorld.Translation = drawn.Position;
        DrawnBodies.Show(owner.Transform, toWorld, drawn);
    }

    /// <summary>Leads from an object's own points to those of this object, which has no scale here.</summary>
    public Matrix4x4 ToBody(in Matrix4x4 toWorld)
    {
        var fit = toWorld;
        fit.Translation -= Origin;
        return fit * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Rotation));
    }

    public void Add(RigidBodyShape shape)
    {
        if (shape is TransformedShape moved)
            moved.Translation -= center;
        else
            Recenter(Vector3.Zero); // triangles can't be moved
        Body.AddShape(shape, MassInertiaUpdateMode.Preserve);
    }

    /// <summary>Wakes it and all that lean on it.</summary>
    public void WakeAround()
    {
        Body.SetActivationState(true);
        foreach (var contact in Body.Contacts)
            (contact.Body1 == Body ? contact.Body2 : contact.Body1).SetActivationState(true);
        foreach (var constraint in Body.Constraints)
            (constraint.Body1 == Body ? constraint.Body2 : constraint.Body1).SetActivationState(true);
    }

    /// <summary>Wakes those that lean on some of its shapes.</summary>
    public void WakeOn(HashSet<RigidBodyShape> shapes)
    {
        foreach (var contact in Body.Contacts)
        {
            if (Physics3D.TryFindPair(contact.Handle.Data, out var first, out var second) && (shapes.Contains(first.Shape) || shapes.Contains(second.Shape)))
                (contact.Body1 == Body ? contact.Body2 : contact.Body1).SetActivationState(true);
        }
    }

    /// <summary>How much faster it turns by an angular impulse.</summary>
    public Vector3 TurnBy(Vector3 impulse) => IsDynamic ? JVector.Transform(impulse, Body.Data.InverseInertiaWorld) : Vector3.Zero;

    /// <summary>False for what is no number, and for what is so large that the physics can't work with it.</summary>
    private static bool IsPossible(Vector3 value) => value.LengthSquared() <= 1e20f;

    /// <summary>The way of its centre when its object goes to a place.</summary>
    public Vector3 WayTo(Vector3 position, Quaternion? rotation) =>
        position + Vector3.Transform(center, rotation ?? Rotation) - Body.Position;

    /// <summary>The axis of a turn to another rotation, as long as its angle.</summary>
    public Vector3 WayTo(Quaternion rotation)
    {
        var turn = Quaternion.Normalize(rotation) * Quaternion.Inverse(Rotation);
        if (turn.W < 0)
            turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        var sine = axis.Length();
        return sine < 1e-6f ? axis * 2 : axis * (2 * MathF.Atan2(sine, turn.W) / sine);
    }

    /// <summary>How it will lie if it goes on turning like this.</summary>
    public Quaternion RotationAfter(float seconds)
    {
        var speed = Turn.Length();
        return speed == 0 ? Rotation : Quaternion.CreateFromAxisAngle(Turn / speed, speed * seconds) * Rotation;
    }

    /// <summary>Changes its velocities without waking it, and only where it can move.</summary>
    public void Accelerate(Vector3 push, float linearRest, Vector3 twist, float angularRest, float fastestTurn)
    {
        ref var data = ref Body.Data;
        var allowed = (int)Body.AllowedMotion;
        var velocity = ((Vector3)data.Velocity + Allow(push, allowed)) * linearRest;
        var turn = ((Vector3)data.AngularVelocity + Allow(twist, allowed >> 3)) * angularRest;
        if (!IsPossible(velocity + turn))
        {
            // Whatever it touched would be lost along with it.
            Physics3D.Failed.Add(owner, $"it can't have the velocity {velocity} and turn by {turn}.");
            data.Velocity = data.AngularVelocity = default;
            return;
        }

        data.Velocity = velocity;
        if (turn.LengthSquared() > fastestTurn * fastestTurn)
            turn *= fastestTurn / turn.Length();
        data.AngularVelocity = turn;
    }

    /// <summary>Finds its centre of mass, and how hard it is to turn, from the shapes; triggers have no weight.</summary>
    public void Weigh(float mass)
    {
        if (!IsDynamic) // then the library would let others push it
            return;

        var (total, middle) = (0f, Vector3.Zero);
        foreach (var shape in Body.Shapes)
        {
            if (!HasWeight(shape))
                continue;

            shape.CalculateMassInertia(out _, out var place, out var weight);
            total += weight;
            middle += (Vector3)place * weight;
        }

        if (total > 0)
            Recenter(center + (middle / total));

        var inertia = new JSymmetricMatrix(0, 0, 0, 0, 0, 0);
        foreach (var shape in Body.Shapes)
        {
            if (!HasWeight(shape))
                continue;

            shape.CalculateMassInertia(out var part, out _, out _);
            Add(ref inertia, part, mass / total);
        }

        // Without shapes it turns like a ball; what is as thin as a thread would spin without limits.
        var least = total > 0 ? ((inertia.M11 + inertia.M22 + inertia.M33) * 0.002f) + (mass * 1e-6f) : mass * 0.1f;
        Add(ref inertia, JSymmetricMatrix.Identity, least);
        Body.SetMassInertia(inertia, mass, false);
    }

    private static bool HasWeight(RigidBodyShape shape) => !Physics3D.OwnerOf(shape).IsTrigger;

    private static void Add(ref JSymmetricMatrix sum, in JSymmetricMatrix part, float times)
    {
        sum.M11 += part.M11 * times;
        sum.M12 += part.M12 * times;
        sum.M13 += part.M13 * times;
        sum.M22 += part.M22 * times;
        sum.M23 += part.M23 * times;
        sum.M33 += part.M33 * times;
    }

    private void Recenter(Vector3 to)
    {
        var shift = to - center;
        if (shift.LengthSquared() < 1e-10f)
            return;

        foreach (var shape in Body.Shapes)
            if (shape is TransformedShape moved)
                moved.Translation -= shift;
        center = to;
        Body.Position += Vector3.Transform(shift, Rotation);
        (placedAt, placedTurn) = (Body.Position, Body.Orientation);
        Body.ClearContactCache();
        Physics3D.ChangeJoints(this);
    }

    private void Place(JVector position, JQuaternion rotation)
    {
        if (position == Body.Position && rotation == Body.Orientation)
            return;

        WakeAround();
        Body.Position = position;
        Body.Orientation = rotation;
        (placedAt, placedTurn) = (Body.Position, Body.Orientation);
        Remember();
    }
}
