using System.Numerics;

namespace YvexDrawBridge;

/// <summary>Finds where the bars of a drawn line meet.</summary>
public static class StrokeCutter
{
    /// <summary>How long a bar gets before there is a joint.</summary>
    private const float BarLength = 5;

    /// <summary>How near to a point a line passes that is drawn to it.</summary>
    public const float AttachInterval = 2;

    /// <summary>The same for the level's own points.</summary>
    public const float AttachToLevel = 1.5f * AttachInterval;

    /// <summary>Longer props get a joint in the middle.</summary>
    private const float LongestProp = 8.5f;

    private const float TurnAngle = 30;

    /// <summary>Cuts a road: from each point that it passes to the next, in pieces of about the same length.</summary>
    /// <param name="line">The places that the finger has passed.</param>
    /// <param name="fixedPoints">The points that there are, and whether the level has them.</param>
    /// <returns>A list of joints for each part between two points.</returns>
    public static List<List<Vector2>> CutRoad(IReadOnlyList<Vector2> line, IReadOnlyList<(Vector2 Place, bool IsLevels)> fixedPoints)
    {
        var passed = FindPassed(line, fixedPoints);
        var parts = new List<List<Vector2>>();
        if (passed.Count == 0 || Vector2.Distance(passed[0].Place, line[0]) > AttachInterval)
            passed.Insert(0, (0, line[0]));
        for (var i = 0; i < passed.Count; i++)
        {
            var (from, start) = passed[i];
            var (to, end) = i + 1 < passed.Count ? passed[i + 1] : (line.Count - 1, line[^1]);
            parts.Add([start, .. Divide(line, from, to, start, end), end]);
        }

        return parts;
    }

    /// <summary>Cuts a prop: at its bends, and where it would be too long for one bar.</summary>
    /// <param name="isJoined">Whether there is a bar already between the points near two places.</param>
    public static List<Vector2> CutSupport(IReadOnlyList<Vector2> line, IReadOnlyList<Vector2> fixedPoints, Func<Vector2, Vector2, bool> isJoined)
    {
        var bends = new List<int> { 0 };
        bends.AddRange(FindTurningPoints(line, fixedPoints));
        bends.Add(line.Count - 1);

        var joints = new List<Vector2> { line[0] };
        for (var i = 1; i < bends.Count; i++)
        {
            var (from, to) = (line[bends[i - 1]], line[bends[i]]);
            var length = Vector2.Distance(from, to);
            var part = length > LongestProp ? 0.5f : length > 0.9f * BarLength && isJoined(from, to) ? 0.51f : 0;
            for (var k = bends[i - 1] + 1; part > 0 && k < bends[i]; k++)
                if (Vector2.Distance(from, line[k]) > length * part)
                {
                    joints.Add(line[k]);
                    break;
                }

            joints.Add(to);
        }

        return joints;
    }

    /// <summary>Which points a line passes, in its order, and where.</summary>
    private static List<(int Index, Vector2 Place)> FindPassed(IReadOnlyList<Vector2> line, IReadOnlyList<(Vector2 Place, bool IsLevels)> points)
    {
        var passed = new List<(int Index, Vector2 Place)>();
        foreach (var (place, isLevels) in points)
        {
            var nearest = 0;
            for (var i = 1; i < line.Count; i++)
                if (Vector2.Distance(line[i], place) < Vector2.Distance(line[nearest], place))
                    nearest = i;
            if (Vector2.Distance(line[nearest], place) <= (isLevels ? AttachToLevel : AttachInterval))
                passed.Add((nearest, place));
        }

        return [.. passed.OrderBy(static point => point.Index)];
    }

    /// <summary>Joints a bar's length apart, measured from both ends: their middles or, if one way needs more of them, those. So near to an end, there is no room for one.</summary>
    private static List<Vector2> Divide(IReadOnlyList<Vector2> line, int from, int to, Vector2 start, Vector2 end)
    {
        var (forward, backward) = (new List<Vector2>(), new List<Vector2>());
        var last = start;
        for (var i = from; i <= to; i++)
            if (Vector2.Distance(last, line[i]) > BarLength && Vector2.Distance(line[i], end) > AttachInterval)
                forward.Add(last = line[i]);
        last = end;
        for (var i = to; i >= from; i--)
            if (Vector2.Distance(last, line[i]) > BarLength && Vector2.Distance(line[i], start) > AttachInterval)
                backward.Add(last = line[i]);
        backward.Reverse();
        return forward.Count != backward.Count ? (forward.Count > backward.Count ? forward : backward) : [.. forward.Zip(backward, static (a, b) => (a + b) / 2)];
    }

    /// <summary>Where a line bends most, and where it passes a point closely.</summary>
    private static List<int> FindTurningPoints(IReadOnlyList<Vector2> line, IReadOnlyList<Vector2> fixedPoints)
    {
        var wanted = new List<(float Weight, int Index)>();
        for (var i = 1; i < line.Count - 1; i++)
        {
            var nearest = fixedPoints.Count > 0 ? fixedPoints.Min(point => Vector2.Distance(point, line[i])) : 1;
            if (nearest < 1)
                wanted.Add((1000 - nearest, i));
            else if (AngleAt(line, i) is var angle and > TurnAngle)
                wanted.Add((angle, i));
        }

        var found = new List<int>();
        foreach (var (_, index) in wanted.OrderByDescending(static bend => bend.Weight))
            if (!found.Exists(other => Vector2.Distance(line[other], line[index]) <= AttachInterval))
                found.Add(index);
        found.Sort();
        return found;
    }

    /// <summary>Over a whole unit to both sides, so that a trembling hand draws no corners.</summary>
    private static float AngleAt(IReadOnlyList<Vector2> line, int i)
    {
        var (before, after) = (i, i);
        while (before > 0 && Vector2.Distance(line[before], line[i]) < 1)
            before--;
        while (after < line.Count - 1 && Vector2.Distance(line[after], line[i]) < 1)
            after++;
        var (a, b) = (line[i] - line[before], line[after] - line[i]);
        return MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / MathF.Max(a.Length() * b.Length(), 1e-6f), -1, 1)) * 180 / MathF.PI;
    }
}
