using System.Numerics;

namespace Engine;

/// <summary>Where the light comes from, and what it is kept from.</summary>
internal static class Sunlight
{
    private const float LongestShadow = 4; // for a thing of height 1

    // From above, a little from the left and from before things: so a scene without any light looks friendly too.
    private static readonly Vector3 usualDirection = Vector3.Normalize(new Vector3(-0.65f, 1.17f, -0.2f));

    public static List<Light> Lights { get; } = [];

    public static Light? Light { get; private set; }

    /// <summary>The direction in which the sun is seen.</summary>
    public static Vector3 Direction { get; private set; } = usualDirection;

    public static float ShadowStrength => SceneSettings.Current.Shadows == ShadowQuality.Off ? 0 : Light != null ? Light.ShadowStrength : 1;

    /// <summary>Finds the light for this frame.</summary>
    public static void Update()
    {
        Lights.RemoveAll(static light => light.IsDestroyed);
        Light = SceneSettings.Current.Sun;
        if (Light == null)
            Light = Lights.Find(static light => light.IsRunning);
        Direction = Light != null ? -Light.Transform.Forward : usualDirection;
    }

    public static void Reset()
    {
        Lights.Clear();
        Light = null;
        Direction = usualDirection;
    }

    /// <summary>The box around a thing and the shadow that it throws onto the ground below it.</summary>
    public static Box WithShadow(in Box thing)
    {
        if (ShadowStrength == 0 || Direction.Y <= 0)
            return thing;

        var fall = -Direction * Math.Min(thing.Size.Y / Direction.Y, thing.Size.Y * LongestShadow);
        return thing.With(new Box(thing.Min + fall, thing.Max + fall));
    }

    /// <summary>The sun's own view of what a camera sees and of what throws shadows on that; null if that is nothing.</summary>
    public static Matrix4x4? ViewOf(Camera camera, in Box casters)
    {
        if (casters.IsEmpty || ShadowStrength == 0)
            return null;

        var turned = Matrix4x4.CreateLookAtLeftHanded(Vector3.Zero, -Direction, Math.Abs(Direction.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY);
        var seen = camera.SeenRoom(SceneSettings.Current.ShadowDistance, turned);
        var throwing = casters.Moved(turned);
        var low = Vector3.Max(seen.Min, throwing.Min);
        var high = Vector3.Min(seen.Max, throwing.Max);
        if (low.X >= high.X || low.Y >= high.Y)
            return null;

        // Whole units, so that shadows don't tremble while things move about.
        return turned * Matrix4x4.CreateOrthographicOffCenterLeftHanded(
            MathF.Floor(low.X),
            MathF.Ceiling(high.X),
            MathF.Floor(low.Y),
            MathF.Ceiling(high.Y),
            MathF.Floor(throwing.Min.Z) - 1,
            MathF.Ceiling(Math.Max(throwing.Max.Z, seen.Max.Z)) + 1);
    }
}
