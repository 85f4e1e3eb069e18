using System.Numerics;
using Engine;

namespace Showcase.Kit;

/// <summary>Turns what stands on it.</summary>
public sealed class Turntable : Component
{
    public float DegreesPerSecond = 45;
    public float Angle = 135; // what faces away is seen from the front soon

    protected override void OnUpdate()
    {
        Angle = (Angle + (Time.Step * DegreesPerSecond)) % 360;
        Transform.LocalAngles = new Vector3(0, Angle, 0);
    }
}
