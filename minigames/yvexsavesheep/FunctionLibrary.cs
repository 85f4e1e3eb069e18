using System.Numerics;

namespace YvexSaveSheep;

/// <summary>What lies in a closed line. Its last point is joined to its first.</summary>
public static class Loops
{
    /// <summary>Whether a circle lies inside, or on the line.</summary>
    public static bool Holds(List<Vector2> loop, Vector2 center, float radius)
    {
        var isInside = false;
        for (var i = 0; i < loop.Count; i++)
        {
            var (from, to) = (loop[i], loop[(i + 1) % loop.Count]);
            var way = to - from;
            var part = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(center - from, way) / way.LengthSquared(), 0, 1);
            if (Vector2.Distance(center, from + (way * part)) < radius)
                return true;
            if (from.Y > center.Y != to.Y > center.Y && center.X < from.X + (way.X * (center.Y - from.Y) / way.Y))
                isInside = !isInside;
        }

        return isInside;
    }
}
