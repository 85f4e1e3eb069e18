using System.Numerics;

namespace YvexSaveSheep;

public static class FunctionLibrary
{
    /// <summary>Whether a circle lies in a closed line, or touches it. The line's last point is joined to its first.</summary>
    public static bool ContainsPoint(List<Vector2> polyPoints, Vector2 p, float radius)
    {
        var isInside = false;
        for (var i = 0; i < polyPoints.Count; i++)
        {
            var (from, to) = (polyPoints[i], polyPoints[(i + 1) % polyPoints.Count]);
            var way = to - from;
            var part = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(p - from, way) / way.LengthSquared(), 0, 1);
            if (Vector2.Distance(p, from + (way * part)) < radius)
                return true;
            if (from.Y > p.Y != to.Y > p.Y && p.X < from.X + (way.X * (p.Y - from.Y) / way.Y))
                isInside = !isInside;
        }

        return isInside;
    }
}
