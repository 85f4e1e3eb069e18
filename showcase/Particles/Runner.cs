/*
 * Swings the object along x in a sine about its starting place, half of Width to each side, with
 * one full swing in Seconds.
 */
using System.Numerics;
using Engine;

namespace Showcase.Particles;

/// <summary>Runs to and fro.</summary>
public sealed class Runner : Component
{
    public float Width = 5;
    public float Seconds = 3;

    private Vector3 start;

    protected override void OnStart() => start = Transform.LocalPosition;

    protected override void OnUpdate() =>
        Transform.LocalPosition = start + new Vector3(Width * MathF.Sin(Time.Now * MathF.Tau / Seconds) / 2, 0, 0);
}
