using System.Numerics;
using Engine;

namespace Showcase.Kit;

/// <summary>Turns what stands on it.</summary>
public sealed class Turntable : Component
{
    public float DegreesPerSecond = 45;

    protected override void OnUpdate() => Transform.LocalAngles = new Vector3(0, Time.Now * DegreesPerSecond % 360, 0);
}
