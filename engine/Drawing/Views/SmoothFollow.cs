using System.Numerics;

namespace Engine;

/// <summary>Goes gently wherever its target goes. It stands on a camera or on one of its views, or on anything else.</summary>
public sealed class SmoothFollow : Component
{
    public Transform? Target;

    /// <summary>Where it stands, seen from the target. 0 means: as both stand when it begins.</summary>
    public Vector3 Offset;

    /// <summary>How much of the target's way it goes along each axis: [0.3, 0, 1] follows straight on, a little to the sides, and never up.</summary>
    public Vector3 Share = Vector3.One;

    /// <summary>About how many seconds it is behind.</summary>
    public float Damping = 0.3f;

    /// <summary>
    /// What a camera that looks along the z axis may show of the plane in which the target moves. Where there is less than
    /// the picture holds, it stays in the middle. An empty one sets no limits.
    /// </summary>
    public Rect Limits;

    private Vector3 velocity;
    private bool hasBegun;

    /// <summary>Goes there at once.</summary>
    public void Jump()
    {
        velocity = default;
        if (Target != null)
            Transform.Position = Goal();
    }

    internal void Follow()
    {
        if (Target == null)
            return;

        if (!hasBegun)
        {
            hasBegun = true;
            if (Offset == default)
                Offset = Transform.Position - (Target.Position * Share);
            Jump();
            return;
        }

        Transform.Position = Smooth.Step(Transform.Position, Goal(), ref velocity, Damping, Time.Step);
    }

    private protected override void Register() => Views.Followers.Add(this);

    private Vector3 Goal()
    {
        var goal = (Target!.Position * Share) + Offset;
        var lens = Limits.Size == default ? null : Find<ILens>();
        var eye = lens?.Eye;
        if (eye == null)
            return goal;

        var height = eye.HeightAt(Target.Position.Z - goal.Z, lens!.Lens);
        return new Vector3(Within(goal.X, Limits.X, Limits.Width, height * eye.Aspect), Within(goal.Y, Limits.Y, Limits.Height, height), goal.Z);
    }

    private static float Within(float place, float start, float length, float seen) =>
        length > seen ? Math.Clamp(place, start + (seen / 2), start + length - (seen / 2)) : start + (length / 2);
}
