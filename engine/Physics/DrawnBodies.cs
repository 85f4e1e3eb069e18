using System.Numerics;

namespace Engine;

/// <summary>
/// Shows bodies between their last two steps, so that they move evenly at any frame rate. From when cameras follow until the
/// picture is drawn, their transforms tell where they are seen; for all else, where they are.
/// </summary>
internal static class DrawnBodies
{
    private static readonly List<Transform> drawn = [];
    private static int movesSoFar;
    private static bool isOn;

    /// <summary>Whether they are shown and, since then, nothing has moved at all.</summary>
    public static bool AreUntouched => isOn && movesSoFar == Transform.Moves;

    public static void Show()
    {
        isOn = true;
        Physics2D.ShowBodies(Time.PartOfFixedStep);
        Physics3D.ShowBodies(Time.PartOfFixedStep);
        movesSoFar = Transform.Moves;
    }

    /// <summary>Puts them back. Tells whether they were shown.</summary>
    public static bool Hide()
    {
        foreach (var transform in drawn)
            if (!transform.IsDestroyed)
                transform.EndDrawn();
        drawn.Clear();
        var wasOn = isOn;
        isOn = false;
        return wasOn;
    }

    public static void Show(Transform transform, in Matrix4x4 toWorld, DrawnPose pose)
    {
        transform.BeginDrawn(toWorld, pose);
        drawn.Add(transform);
    }
}

/// <summary>Where a body is seen, and where it is.</summary>
internal sealed class DrawnPose
{
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 TruePosition;
}
