using System.Numerics;
using Engine;

namespace DrawFlights;

/// <summary>Points the paper where it flies: down when it dives, up when it climbs, round when it comes back.</summary>
public sealed class Nose : Component
{
    private const float SteepestClimb = 27; // or its tail would hide the pilot
    private const float SteepestDive = 48;
    private const float Quickness = 7;
    private const float Slowest = 0.5f; // units a second; a glider that rests lies level

    private Vector3 place;
    private float dive; // in degrees
    private float turn;

    protected override void OnStart() => place = Transform.Position;

    protected override void OnLateUpdate()
    {
        if (Time.Step == 0)
            return;

        var way = Vector3.Transform(Transform.Position - place, Quaternion.Inverse(Object.Parent!.Transform.Rotation)) / Time.Step;
        place = Transform.Position;
        var flies = way.Length() > Slowest;
        var part = 1 - MathF.Exp(-Quickness * Time.Step);
        dive += ((flies ? (way.Y > 0 ? SteepestClimb : SteepestDive) * -way.Y / way.Length() : 0) - dive) * part;
        turn += ((flies && way.X > Slowest ? 180 : 0) - turn) * part;
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, turn * MathF.PI / 180) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, dive * MathF.PI / 180);
    }
}
