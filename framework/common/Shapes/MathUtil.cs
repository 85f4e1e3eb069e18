using System.Numerics;
using War.Common;

namespace Common;

/// <summary>Tests of convex polygons, whose corners stand in a list in their order.</summary>
public static class MathUtil
{
    /// <summary>Whether the corners go counter-clockwise.</summary>
    public static bool IsConvexCCW(List<Vector2> convex)
    {
        var count = convex.Count;
        if (count < 3)
            return false;

        for (var i = 0; i < count; i++)
            if ((convex[(i + 1) % count] - convex[i]).Cross(convex[(count - 1 + i) % count] - convex[i]) > 0)
                return true;
        return false;
    }

    /// <summary>
    /// Whether a point lies in a polygon. Of the points on its edges, those on the edges of corner 0 count as inside if it
    /// goes counter-clockwise, and all others if it goes clockwise.
    /// </summary>
    public static bool IsInConvex(Vector2 point, List<Vector2> convex)
    {
        var count = convex.Count;
        if (count < 3)
            throw new ArgumentException("Convex length must be equal or greater than 3!");

        var way = point - convex[0];
        var first = convex[1] - convex[0];
        var last = convex[count - 1] - convex[0];
        var isCounterClockwise = first.Cross(last) > 0;
        if (isCounterClockwise == (way.Cross(first) > 0) || isCounterClockwise == (way.Cross(last) < 0))
            return false;

        var corner = FindNextCorner(way, convex, isCounterClockwise);
        if (corner < 0) // it lies on the line of the last edge
            return Vector2.Dot(way, last) > 0 && Vector2.Dot(way, last) < Vector2.Dot(last, last);

        var from = convex[corner - 1];
        return isCounterClockwise == ((point - from).Cross(convex[corner] - from) < 0);
    }

    /// <summary>The first corner that lies beyond a direction from corner 0, or -1.</summary>
    private static int FindNextCorner(Vector2 way, List<Vector2> convex, bool isCounterClockwise)
    {
        var (low, high, found) = (2, convex.Count - 1, -1);
        while (low <= high)
        {
            var middle = (low + high) / 2;
            if (isCounterClockwise == (way.Cross(convex[middle] - convex[0]) > 0))
                (found, high) = (middle, middle - 1);
            else
                low = middle + 1;
        }

        return found;
    }
}
