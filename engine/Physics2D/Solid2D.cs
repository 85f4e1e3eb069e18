using System.Numerics;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;
using nkast.Aether.Physics2D.Dynamics.Joints;
using Native = nkast.Aether.Physics2D;
using NativeShape = nkast.Aether.Physics2D.Collision.Shapes.Shape;

namespace Engine;

/// <summary>A body of the library and the object that it carries, or that it follows when code moves the object.</summary>
internal sealed class Solid2D(Component owner) : ISolid
{
    private const float Turn = 2 * MathF.PI;

    private readonly List<Joint> rails = [];
    private (bool X, bool Y) isFrozen;
    private Matrix4x4 seen; // the object's place when the two last agreed
    private Native.Common.Vector2 placedAt;
    private float placedAngle;
    private Quaternion tilt = Quaternion.Identity; // what of the object's rotation is no turn in the plane
    private readonly DrawnPose drawn = new();
    private Native.Common.Vector2 lastPosition; // before the last step
    private float lastAngle;
    private int sense = 1; // below a mirrored parent, turns go the other way round

    public Body Body { get; } = new();

    /// <summary>How thick its thickest part is, across: it can't jump over others in shorter moves.</summary>
    public float Thickness { get; private set; }

    public (bool X, bool Y) IsFrozen
    {
        get => isFrozen;
        set
        {
            isFrozen = value;
            Hold();
        }
    }

    public bool IsDynamic => Body.BodyType == Native.Dynamics.BodyType.Dynamic;

    /// <summary>Puts the body where the object is, if code has moved that.</summary>
    public bool Follow()
    {
        var transform = owner.Transform;
        if (transform.ToWorld == seen)
            return false;
        if (!float.IsFinite(transform.ToWorld.M41 + transform.ToWorld.M42))
        {
            Physics2D.Failed.Add(owner, $"it can't be at {transform.ToWorld.Translation}.");
            return false;
        }

        seen = transform.ToWorld;
        var rotation = transform.Rotation;
        var angle = 2 * MathF.Atan2(rotation.Z, rotation.W);
        tilt = Quaternion.Inverse(TurnBy(angle)) * rotation;
        sense = owner.Object.Parent != null && IsMirrored(owner.Object.Parent.Transform.ToWorld) ? -1 : 1;
        Place(new Native.Common.Vector2(seen.M41, seen.M42), Nearest(angle * sense, Body.Rotation));
        return true;
    }

    /// <summary>Puts the object where the body is, if that has moved.</summary>
    public void Carry()
    {
        var hasMoved = Body.Position != placedAt || Body.Rotation != placedAngle;
        if (!hasMoved && (!IsDynamic || owner.Transform.ToWorld == seen))
            return;

        (placedAt, placedAngle) = (Body.Position, Body.Rotation);
        var transform = owner.Transform;
        transform.Position = new Vector3(placedAt.ToEngine(), seen.M43);
        transform.Rotation = TurnBy(placedAngle * sense) * tilt;
        seen = transform.ToWorld;
    }

    public void Remember() => (lastPosition, lastAngle) = (Body.Position, Body.Rotation);

    public bool IsUnderWay => (Body.Position != lastPosition || Body.Rotation != lastAngle) && owner.Transform.ToWorld == seen;

    public void Show(float part)
    {
        drawn.TruePosition = seen.Translation;
        drawn.Position = new Vector3(Vector2.Lerp(lastPosition.ToEngine(), Body.Position.ToEngine(), part), seen.M43);
        var back = (lastAngle - Body.Rotation) * (1 - part);
        drawn.Rotation = TurnBy((Body.Rotation + back) * sense) * tilt;
        var toWorld = seen * Matrix4x4.CreateRotationZ(back);
        toWorld.Translation = drawn.Position;
        DrawnBodies.Show(owner.Transform, toWorld, drawn);
    }

    /// <summary>Leads from an object's own points to those of the body, which knows no scale.</summary>
    public Matrix3x2 ToBody(in Matrix4x4 toWorld)
    {
        var x = Body.GetLocalVector(new Native.Common.Vector2(toWorld.M11, toWorld.M12));
        var y = Body.GetLocalVector(new Native.Common.Vector2(toWorld.M21, toWorld.M22));
        var origin = Body.GetLocalPoint(new Native.Common.Vector2(toWorld.M41, toWorld.M42));
        return new Matrix3x2(x.X, x.Y, y.X, y.Y, origin.X, origin.Y);
    }

    /// <summary>Wakes it and all that lean on it; the library leaves them hanging in the air.</summary>
    public void WakeAround()
    {
        Body.Awake = true;
        for (var edge = Body.ContactList; edge != null; edge = edge.Next)
            edge.Other.Awake = true;
        for (var edge = Body.JointList; edge != null; edge = edge.Next)
            edge.Other.Awake = true;
    }

    /// <summary>
    /// Spreads the mass over the shapes. The library forgets a mass that is set directly as soon as the type changes, and
    /// never makes it hard to turn.
    /// </summary>
    public void Weigh(float mass)
    {
        var area = 0f;
        foreach (var fixture in Body.FixtureList)
            area += fixture.IsSensor ? 0 : fixture.Shape.MassData.Area;
        foreach (var fixture in Body.FixtureList)
            fixture.Shape.Density = fixture.IsSensor || area == 0 ? 0 : mass / area;
        Body.ResetMassData();
        Thickness = FindThickness();
        if (area == 0 && IsDynamic)
        {
            Body.Mass = mass;
            Body.Inertia = mass / 6; // that of a square of size 1
        }

        // Of small shapes far from the body's place, rounding may leave nothing that has to be turned.
        var arm = Body.Mass * Body.LocalCenter.LengthSquared();
        if (arm > 0 && Body.Inertia <= arm && !Body.FixedRotation)
            Body.Inertia = MathF.BitIncrement(arm);

        Hold();
    }

    private static float ThicknessOf(NativeShape shape)
    {
        if (shape is EdgeShape edge)
            return (edge.Vertex2 - edge.Vertex1).Length(); // it has none, but short ones would make every step slow
        if (shape is not PolygonShape polygon)
            return 2 * shape.Radius;

        var thinnest = float.PositiveInfinity;
        for (var i = 0; i < polygon.Vertices.Count; i++)
        {
            var across = 0f;
            foreach (var vertex in polygon.Vertices)
                across = MathF.Max(across, Vector2.Dot((polygon.Vertices[i] - vertex).ToEngine(), polygon.Normals[i].ToEngine()));
            thinnest = MathF.Min(thinnest, across);
        }

        return thinnest;
    }

    private static Quaternion TurnBy(float angle) => new(0, 0, MathF.Sin(angle / 2), MathF.Cos(angle / 2));

    private static bool IsMirrored(in Matrix4x4 matrix) => (matrix.M11 * matrix.M22) < (matrix.M12 * matrix.M21);

    /// <summary>The same direction, without whole turns in between, which joints would wind back.</summary>
    private static float Nearest(float angle, float to) => angle + (MathF.Round((to - angle) / Turn) * Turn);

    private float FindThickness()
    {
        var thickest = 0f;
        foreach (var fixture in Body.FixtureList)
            thickest = fixture.IsSensor ? thickest : MathF.Max(thickest, ThicknessOf(fixture.Shape));
        return thickest > 0 ? thickest : float.PositiveInfinity;
    }

    private void Place(Native.Common.Vector2 position, float angle)
    {
        if (position == Body.Position && angle == Body.Rotation)
            return;

        Body.SetTransformIgnoreContacts(ref position, angle);
        (placedAt, placedAngle) = (Body.Position, Body.Rotation);
        Remember();
        WakeAround();
        Hold();
    }

    /// <summary>Joints keep a frozen one on its line from where it is now: so others feel that it can't give way.</summary>
    private void Hold()
    {
        foreach (var rail in rails)
            Physics2D.World.Remove(rail.BodyA); // which takes the rail along
        rails.Clear();
        if (Body.World == null)
            return;

        if (isFrozen.X)
            AddRail(new Native.Common.Vector2(0, 1));
        if (isFrozen.Y)
            AddRail(new Native.Common.Vector2(1, 0));
    }

    private void AddRail(Native.Common.Vector2 direction)
    {
        var rail = new WheelJoint(Physics2D.MakeGround(), Body, Body.WorldCenter, direction, true) { Frequency = 0 };
        rails.Add(rail);
        Physics2D.World.Add(rail);
    }
}
