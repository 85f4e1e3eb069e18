using System.Numerics;

namespace Engine;

/// <summary>Where the light comes from, and what it is kept from.</summary>
internal static class Sunlight
{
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
}
