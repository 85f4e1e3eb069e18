using System.Numerics;
using Engine;

/// <summary>Turns its object once around in 3.6 seconds.</summary>
public class Rotate : Component
{
    public Vector3 angle;

    private const float Speed = 100;

    protected override void OnStart() => angle = Transform.LocalAngles;

    protected override void OnUpdate()
    {
        angle.Y = (angle.Y + (Speed * Time.Step)) % 360;
        Transform.LocalAngles = angle;
    }
}
