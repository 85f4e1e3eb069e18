using System.Numerics;

namespace Engine;

/// <summary>A solid part of a <see cref="Ragdoll"/>: its body, and what it has to follow and to carry.</summary>
internal sealed class Limb
{
    private const float FastestPull = 20;
    private const float Fastest = 25; // else joints would come apart, and limbs go through floors
    private const float Worn = 1.12f; // heads have hair and hats

    private readonly Transform part;
    private readonly Transform? with;
    private readonly ConfigurableJoint3D? joint;
    private readonly Limb? above;
    private readonly Quaternion restTurn; // seen from the limb above
    private (Vector3 Place, Quaternion Turn) partBefore; // as the movement has them, seen from what they hang on
    private (Vector3 Place, Quaternion Turn) withBefore;
    private Vector3 place; // where the movement has the part in the world
    private Quaternion turn;
    private bool isShown;

    public Limb(SceneObject figure, RagdollPart settings, Limb? above, SceneObject bodies)
    {
        part = Find(figure, settings.Path);
        with = settings.With == "" ? null : Find(figure, settings.With);
        this.above = above;

        var made = Scene.Create(part.Object.Name, bodies);
        made.Layer = part.Object.Layer;
        made.Transform.SetWorldPose(part.Position, part.Rotation, part.Scale);
        Collider = AddCollider(made, out var volume);
        Body = made.Add<Body3D>();
        (Body.LinearDrag, Body.AngularDrag, Body.LargestAngularVelocity) = (0.1f, 1.5f, 1500);
        Volume = volume;
        if (above != null)
        {
            restTurn = Quaternion.Inverse(above.part.Rotation) * part.Rotation;
            joint = made.Add<ConfigurableJoint3D>();
            joint.ConnectedBody = above.Body;
            joint.MotionX = joint.MotionY = joint.MotionZ = JointMotion.Locked;
            joint.TurnX = joint.TurnY = joint.TurnZ = settings.Bend < 180 ? JointMotion.Limited : JointMotion.Free;
            (joint.LowerAngleX, joint.UpperAngleX, joint.AngleY, joint.AngleZ) = (-settings.Bend, settings.Bend, settings.Bend, settings.Bend);
        }

        Note();
    }

    public Body3D Body { get; }

    public Collider3D Collider { get; }

    public float Volume { get; }

    /// <summary>How much of its hold a hit has cost it, from 0 to 1.</summary>
    public float Looseness { get; set; }

    /// <summary>How far its joint has to turn it from how it hangs at rest, whatever the movement does; null leaves it to that.</summary>
    public Quaternion? Target { get; set; }

    /// <summary>How far it is from where the movement has it.</summary>
    public float Distance => Vector3.Distance(Body.Transform.Position, place);

    /// <summary>Where the movement has it in the world.</summary>
    public Vector3 Place => place;

    /// <summary>Where its upper end points in the movement.</summary>
    public Vector3 LeanOfMovement => Vector3.Transform(Vector3.UnitY, turn);

    /// <summary>Only joints hold it, not the movement.</summary>
    private bool IsFree => (joint != null && Target != null) || above is { IsFree: true };

    /// <summary>Takes the figure back to what the movement made of it, since not every movement moves every part.</summary>
    public void Restore()
    {
        if (!isShown)
            return;

        (part.LocalPosition, part.LocalRotation) = partBefore;
        if (with != null)
            (with.LocalPosition, with.LocalRotation) = withBefore;
        isShown = false;
    }

    /// <summary>Notes where the movement has it now.</summary>
    public void Note()
    {
        (place, turn) = (part.Position, Quaternion.Normalize(part.Rotation));
        partBefore = (part.LocalPosition, part.LocalRotation);
        if (with != null)
            withBefore = (with.LocalPosition, with.LocalRotation);
    }

    /// <summary>Puts the body to where the movement has it, at rest.</summary>
    public void Jump()
    {
        (Body.Transform.Position, Body.Transform.Rotation) = (place, turn);
        Body.Velocity = Body.AngularVelocity = Vector3.Zero;
        Looseness = 0;
    }

    /// <summary>Takes the edge off blows that no joint could bear.</summary>
    public void Brake()
    {
        var speed = Body.Velocity.Length();
        if (speed > Fastest)
            Body.Velocity *= Fastest / speed;
    }

    /// <summary>Draws the body to where the movement has it.</summary>
    /// <param name="hold">At 1 it gets there within the step, whatever is in its way.</param>
    public void Pull(float hold, float step)
    {
        if (hold <= 0 || IsFree)
            return;

        var goal = Quaternion.Normalize(turn * (Target ?? Quaternion.Identity));
        var way = Body.Solid.WayTo(place, goal) / step;
        if (way.Length() > FastestPull)
            way *= FastestPull / way.Length();
        Body.Velocity = Vector3.Lerp(Body.Velocity, way, hold);
        Body.Solid.Turn = Vector3.Lerp(Body.Solid.Turn, Body.Solid.WayTo(goal) / step, hold);
    }

    /// <summary>Lets the joint turn the limb as the movement has it, seen from the limb above.</summary>
    /// <param name="friction">What is left of it without any strength.</param>
    public void Flex(float strength, float friction)
    {
        if (joint == null || above == null)
            return;

        if (strength > 0)
            joint.TargetRotation = Quaternion.Normalize(Target ?? (Quaternion.Inverse(restTurn) * Quaternion.Inverse(above.turn) * turn));
        joint.DriveX = joint.DriveYZ = new Spring3D { Strength = strength, Damper = friction + (strength * 0.06f) };
    }

    /// <summary>Shows the figure's part where the body is.</summary>
    /// <param name="weight">0 leaves it to the movement.</param>
    public void Show(float weight)
    {
        var body = Body.Transform;
        var toPart = Quaternion.Inverse(turn);
        var (withPlace, withTurn) = with == null ? default : (Vector3.Transform(with.Position - place, toPart), toPart * with.Rotation);
        var shownPlace = Vector3.Lerp(place, body.Position, weight);
        var shownTurn = Quaternion.Slerp(turn, body.Rotation, weight);
        (part.Position, part.Rotation) = (shownPlace, shownTurn);
        if (with != null)
            (with.Position, with.Rotation) = (shownPlace + Vector3.Transform(withPlace, shownTurn), shownTurn * withTurn);
        isShown = true;
    }

    private static Transform Find(SceneObject figure, string path)
    {
        var found = figure.FindChild(path);
        return found != null ? found.Transform : throw new InvalidOperationException($"{figure} has no part \"{path}\" for its ragdoll.");
    }

    /// <summary>A ball for what is as round as a head, for all else a box, which comes to rest.</summary>
    private Collider3D AddCollider(SceneObject made, out float volume)
    {
        var box = Box.Empty;
        Matrix4x4.Invert(part.ToWorld, out var toPart);
        foreach (var transform in (Transform?[])[part, with])
            if (transform != null && transform.Object.Find<MeshRenderer>() is var renderer && renderer != null && renderer.Mesh != null)
                box = box.With(renderer.Mesh.Bounds.Moved(transform.ToWorld * toPart));
        if (box.IsEmpty)
            throw new InvalidOperationException($"{part} has no mesh from which its ragdoll could take a size.");

        var size = box.Size;
        volume = size.X * size.Y * size.Z;
        var smallest = MathF.Min(size.X, MathF.Min(size.Y, size.Z));
        if (smallest > 0.9f * MathF.Max(size.X, MathF.Max(size.Y, size.Z)))
        {
            var ball = made.Add<SphereCollider3D>();
            (ball.Radius, ball.Offset) = (smallest / 2 * Worn, box.Center);
            return ball;
        }

        var block = made.Add<BoxCollider3D>();
        (block.Size, block.Offset) = (size * 0.9f, box.Center);
        return block;
    }
}
