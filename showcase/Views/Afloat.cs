using System.Numerics;
using Engine;

namespace Showcase.Views;

/// <summary>Lies on the water, and rocks a little.</summary>
public sealed class Floats : Component
{
    public float Pace = 1;
    public float Rise = 0.06f;
    public float Tilt = 4; // degrees

    private Vector3 start;
    private Vector3 angles;

    protected override void OnStart() => (start, angles) = (Transform.Position, Transform.Angles);

    protected override void OnUpdate()
    {
        var time = (Time.Now * Pace) + start.X;
        Transform.Position = start + new Vector3(0, Rise * MathF.Sin(time * 1.7f), 0);
        Transform.Angles = angles + (Tilt * new Vector3(MathF.Sin(time * 1.1f), 0, MathF.Sin(time * 1.4f)));
    }
}

/// <summary>Leaps out of the water and falls in again.</summary>
public sealed class Leaps : Component
{
    public float Height = 3;
    public float Pause = 2.5f;
    public float Late;

    private Vector3 start;

    protected override void OnStart() => start = Transform.Position;

    protected override void OnUpdate()
    {
        var part = (Time.Now + Late) % Pause / Pause * 2; // half of the time it swims
        var height = part < 1 ? 4 * Height * part * (1 - part) : -0.3f * MathF.Sin((part - 1) * MathF.PI);
        Transform.Position = start + new Vector3(0, height, 0);
        Transform.Angles = new Vector3(part * 180, 0, 0);
    }
}
