using System.Numerics;
using Engine;

namespace Showcase.Drawing;

/// <summary>Moves an object around the place where it stood.</summary>
public sealed class Circling : Component
{
    public float Radius = 1;
    public float Speed = 4;

    private Vector3 center;

    protected override void OnStart() => center = Transform.Position;

    protected override void OnUpdate()
    {
        var (sin, cos) = MathF.SinCos(Time.Now * Speed);
        Transform.Position = center + (new Vector3(cos * 1.6f, sin, 0) * Radius);
    }
}
