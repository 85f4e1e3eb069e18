using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>Where things stand on the lot.</summary>
internal static class Placement
{
    /// <summary>From the corner of its cell to the middle of a thing.</summary>
    public static Vector3 OffsetOf(Vector2 size, int angle) =>
        Vector3.Transform(new Vector3(size.X, 0, -size.Y) / 2, Euler.ToRotation(new Vector3(0, angle, 0)));

    /// <summary>The corner from which that is measured. A turned thing still covers its cell.</summary>
    public static Vector3 CornerOf(Vector2 cell, int angle, Level level)
    {
        var shift = angle switch
        {
            90 or -270 => new Vector3(1, 0, 0),
            180 or -180 => new Vector3(1, 0, -1),
            270 or -90 => new Vector3(0, 0, -1),
            _ => Vector3.Zero,
        };
        return new Vector3(cell.X, 0, level.size.Y - cell.Y) + shift;
    }
}
