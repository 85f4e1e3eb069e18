using System.Numerics;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>A body as the ropes see it during one step: it moves on, takes their pulls, and gives back one velocity.</summary>
internal sealed class PulledBody(Body3D body)
{
    private Vector3 center;
    private Vector3 startCenter;
    private Quaternion rotation;
    private Quaternion startRotation;
    private Vector3 velocity;
    private Vector3 turn;
    private Vector3 lightness; // along each axis; 0 where it can't move
    private JSymmetricMatrix turnLightness;
    private Vector3 acceleration;
    private Vector3 surplus; // of speed, that the last step has left
    private bool isPulled;

    /// <summary>The step of its solver for which it was made ready.</summary>
    public int Step { get; private set; }

    /// <summary>Something touches it, which may be in its way.</summary>
    public bool Touches { get; private set; }

    /// <summary>A taut rope holds it against what accelerates it.</summary>
    public bool Hangs { get; set; }

    public void Begin(int step)
    {
        if (Step != step - 1 || !Hangs)
            surplus = Vector3.Zero;
        Step = step;
        isPulled = Hangs = false;
        var solid = body.Solid;
        Touches = solid.Body.Contacts.Count > 0;
        (center, rotation) = (startCenter, startRotation) = (solid.Body.Position, solid.Body.Orientation);
        (velocity, turn) = (solid.Velocity - surplus, solid.Turn);
        var isMovable = solid.IsDynamic && body.PushedByRopes;
        lightness = isMovable ? solid.Lightness : Vector3.Zero;
        turnLightness = isMovable ? solid.Body.Data.InverseInertiaWorld : default;
        acceleration = solid.IsDynamic ? body.Acceleration : Vector3.Zero;
    }

    public void Move(float seconds)
    {
        velocity += acceleration * seconds;
        center += velocity * seconds;
        rotation = Turn(rotation, turn * seconds);
    }

    public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point - center, Quaternion.Inverse(rotation));

    public Vector3 ToWorld(Vector3 arm) => center + Vector3.Transform(arm, rotation);

    public Vector3 ArmTo(Vector3 point) => point - startCenter;

    public Vector3 ArmOf(Vector3 local) => Vector3.Transform(local, rotation);

    /// <summary>How far a point gives way along b when it is pulled along a.</summary>
    public float Yield(Vector3 arm, Vector3 a, Vector3 b) => lightness == Vector3.Zero
        ? 0
        : Vector3.Dot(lightness * a, b) + Vector3.Dot(Vector3.Cross(arm, a), JVector.Transform(Vector3.Cross(arm, b), turnLightness));

    public void Pull(Vector3 arm, Vector3 push, float seconds)
    {
        if (lightness == Vector3.Zero)
            return;

        isPulled = true;
        var way = push * lightness;
        Vector3 angle = JVector.Transform(Vector3.Cross(arm, push), turnLightness);
        center += way;
        rotation = Turn(rotation, angle);
        velocity += way / seconds;
        turn += angle / seconds;
    }

    public Vector3 VelocityAt(Vector3 arm) => velocity + Vector3.Cross(turn, arm);

    /// <summary>
    /// The body gets the velocity that takes it, in one whole step, to where the ropes have brought it. One that touches
    /// something gets it bit by bit, as by a force: if that is in its way, it rests there, where a jerk would shake it.
    /// </summary>
    public void End(float seconds, int parts)
    {
        if (!isPulled || !body.IsOn)
            return;

        var solid = body.Solid;
        var way = rotation * Quaternion.Inverse(startRotation);
        if (way.W < 0)
            way = -way;
        var (linear, angular) = ((center - startCenter) / seconds, new Vector3(way.X, way.Y, way.Z) * (2 / seconds));
        if (Touches)
        {
            surplus = Vector3.Zero;
            body.PullByRopes(((linear - solid.Velocity) / seconds) - acceleration, (angular - solid.Turn) / seconds);
            return;
        }

        var ahead = acceleration * (seconds * (parts + 1) / (2 * parts)); // what it will still get in this step
        surplus = (acceleration * seconds) - ahead;
        (solid.Velocity, solid.Turn) = (linear - ahead, angular);
    }

    private static Quaternion Turn(Quaternion rotation, Vector3 by)
    {
        var angle = by.Length();
        return angle < 1e-9f ? rotation : Quaternion.Normalize(Quaternion.CreateFromAxisAngle(by / angle, angle) * rotation);
    }
}
