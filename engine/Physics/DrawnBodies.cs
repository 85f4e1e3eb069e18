using System.Numerics;

namespace Engine;

/// <summary>
/// Shows bodies between their last two steps, so that they move evenly at any frame rate. From when cameras follow until the
/// picture is drawn, their transforms tell where they are seen; for all else, where they are.
/// </summary>
internal static class DrawnBodies
{
    private static readonly List<Transform> drawn = [];
    private static readonly List<ISolid> underWay = [];
    private static int movesSoFar;
    private static bool isOn;

    /// <summary>Whether they are shown and, since then, nothing has moved at all.</summary>
    public static bool AreUntouched => isOn && movesSoFar == Transform.Moves;

    public static void Show()
    {
        isOn = true;
        Physics2D.ShowBodies();
        Physics3D.ShowBodies();
        movesSoFar = Transform.Moves;
    }

    /// <summary>Shows those of one physics that move.</summary>
    public static void Show<T>(List<T> bodies, Func<T, ISolid> solidOf)
    {
        underWay.Clear(); // found first, since those below a body move along with it
        foreach (var body in bodies)
            if (solidOf(body) is { IsUnderWay: true } solid)
                underWay.Add(solid);
        foreach (var solid in underWay)
            solid.Show(Time.PartOfFixedStep);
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

/// <summary>A body of a physics library, with the object that it carries.</summary>
internal interface ISolid
{
    /// <summary>Whether the last step has moved it, and code hasn't since.</summary>
    bool IsUnderWay { get; }

    /// <summary>Shows the object as it was when a part of the time between the last two steps had gone by.</summary>
    void Show(float part);
}

/// <summary>Where a body is seen, and where it is.</summary>
internal sealed class DrawnPose
{
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 TruePosition;
}
