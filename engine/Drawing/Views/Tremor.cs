using System.Numerics;

namespace Engine;

/// <summary>How a shaken camera's picture swings until it is calm again.</summary>
internal sealed class Tremor
{
    private float strength;
    private float seconds;
    private float start;

    /// <summary>In the camera's own directions.</summary>
    public Vector3 Offset
    {
        get
        {
            var swing = Swing;
            if (swing == 0)
                return default;

            // Two waves for each direction, whose lengths have nothing in common, look like chance.
            var time = Time.RealNow - start;
            return swing * new Vector3(
                (0.7f * MathF.Sin(71 * time)) + (0.3f * MathF.Cos(43 * time)),
                (0.7f * MathF.Cos(83 * time)) + (0.3f * MathF.Sin(37 * time)),
                0);
        }
    }

    private float Swing
    {
        get
        {
            var left = seconds > 0 ? 1 - ((Time.RealNow - start) / seconds) : 0;
            return left > 0 ? strength * left * left : 0;
        }
    }

    /// <summary>A weaker one is lost in what is left of the one before.</summary>
    public void Begin(float newStrength, float newSeconds)
    {
        if (newStrength >= Swing)
            (strength, seconds, start) = (newStrength, newSeconds, Time.RealNow);
    }
}

/// <summary>Shakes the main camera as it is set up here: a heavy thing has one, and calls it where it falls.</summary>
public sealed class ShakeSource : Component
{
    /// <inheritdoc cref="Camera.Shake"/>
    public float Strength = 0.2f;

    public float Duration = 0.4f;

    public void Shake()
    {
        var camera = Camera.Main;
        if (camera != null)
            camera.Shake(Strength, Duration);
    }
}
