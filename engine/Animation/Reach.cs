using System.Numerics;

namespace Engine;

/// <summary>
/// Bends an arm or a leg of a figure so that its end gets to a place (inverse kinematics, or IK). Do so in each frame, after
/// the movements: in OnLateUpdate.
/// </summary>
public static class Reach
{
    private const float Tiny = 1e-4f;

    /// <param name="upper">Where the limb begins, at a shoulder or hip.</param>
    /// <param name="lower">Where it bends.</param>
    /// <param name="end">The hand or foot.</param>
    /// <param name="goal">In the world. If that is too far, the limb stretches towards it.</param>
    /// <param name="weight">0 leaves the limb to the movement, 1 reaches.</param>
    public static void For(Transform upper, Transform lower, Transform end, Vector3 goal, float weight = 1)
    {
        var root = upper.Position;
        var (first, second) = (lower.Position - root, end.Position - lower.Position);
        var (a, b, distance) = (first.Length(), second.Length(), Vector3.Distance(goal, root));
        if (weight <= 0 || a < Tiny || b < Tiny || distance < Tiny)
            return;

        var (upperBefore, lowerBefore) = (upper.LocalRotation, lower.LocalRotation);
        distance = Math.Clamp(distance, MathF.Abs(a - b) + Tiny, a + b - Tiny);
        var axis = Vector3.Cross(first, second);
        axis = axis.Length() < Tiny * a * b ? upper.Right : Vector3.Normalize(axis);
        var bend = MathF.PI - MathF.Acos(Math.Clamp(((a * a) + (b * b) - (distance * distance)) / (2 * a * b), -1, 1));
        lower.Rotation = Quaternion.CreateFromAxisAngle(axis, bend - AngleBetween(first, second)) * lower.Rotation;
        upper.Rotation = Between(end.Position - root, goal - root, axis) * upper.Rotation;

        upper.LocalRotation = Quaternion.Slerp(upperBefore, upper.LocalRotation, Math.Min(weight, 1));
        lower.LocalRotation = Quaternion.Slerp(lowerBefore, lower.LocalRotation, Math.Min(weight, 1));
    }

    private static float AngleBetween(Vector3 a, Vector3 b) => MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b));

    /// <param name="fallback">About which to turn if they are opposite.</param>
    private static Quaternion Between(Vector3 from, Vector3 to, Vector3 fallback)
    {
        var axis = Vector3.Cross(from, to);
        return Quaternion.CreateFromAxisAngle(axis.Length() < Tiny ? fallback : Vector3.Normalize(axis), AngleBetween(from, to));
    }
}
