using System.Numerics;

namespace Vesk.MiniGameBase;

/// <summary>The way of something that is thrown and then only falls. Lines that show it before it is thrown don't lie.</summary>
public readonly record struct Flight(Vector3 From, Vector3 Velocity, Vector3 Gravity)
{
    public Vector3 PlaceAfter(float seconds) => From + (Velocity * seconds) + (Gravity * seconds * seconds / 2);
}
