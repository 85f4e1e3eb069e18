using System.Numerics;

namespace Engine;

/// <summary>The curve through points in a row, which turns at each of them as its neighbours lie.</summary>
public static class SmoothLine
{
    /// <summary>A place between two points, from 0 to 1.</summary>
    /// <param name="before">The point before them.</param>
    /// <param name="after">The point behind them.</param>
    public static Vector3 Between(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float part) =>
        ((2 * from) + ((to - before) * part) + (((2 * before) - (5 * from) + (4 * to) - after) * part * part)
        + (((3 * (from - to)) + after - before) * part * part * part)) / 2;
}
