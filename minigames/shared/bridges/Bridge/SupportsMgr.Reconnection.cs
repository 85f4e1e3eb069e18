using System.Numerics;
using Engine;

namespace Bridges;

// Bars that lie on each other become bars in a row, each from one point to the next.
public sealed partial class SupportsMgr
{
    /// <summary>Whether two bars overlap, and where.</summary>
    public bool TryReConnectionCheck(SupportsConnection ac, SupportsConnection other, out ReconnectionPair? pair)
    {
        pair = FindOverlap(ac, other) is [var first, var middle, var last] ? new ReconnectionPair(first, middle, last) : null;
        return pair != null && !(ac.Has(pair.Value.Middle) && other.Has(pair.Value.Middle)); // else they only meet there
    }

    /// <summary>Parts two overlapping bars at their middle point.</summary>
    public bool TryReConnection(SupportsConnection ac, SupportsConnection other) => FindOverlap(ac, other) is { } points && Part(points);

    /// <summary>Parts a bar at a point that lies on it.</summary>
    public bool TryReConnectPointInConnection(SupportsConnection ac, GridPoint endPoint)
    {
        var points = Sort(ac.a, ac.b, endPoint);
        return points.Count == 3 && points[1] == endPoint && AreInLine(points[0].posInGrid - endPoint.posInGrid, endPoint.posInGrid - points[2].posInGrid) && Part(points);
    }

    /// <summary>Whether two bars have one point in common.</summary>
    public bool TryReConnectionCheckWhileUpdate(SupportsConnection ac, SupportsConnection other) => Sort(ac.a, ac.b, other.a, other.b).Count == 3;

    /// <summary>The three points of two bars of different length on one line; null if they aren't that.</summary>
    private static List<GridPoint>? FindOverlap(SupportsConnection ac, SupportsConnection other)
    {
        var (way, otherWay) = (ac.a.posInGrid - ac.b.posInGrid, other.a.posInGrid - other.b.posInGrid);
        if (way.LengthSquared() == otherWay.LengthSquared() || !AreInLine(way, otherWay))
            return null;

        var points = Sort(ac.a, ac.b, other.a, other.b);
        return points.Count == 3 ? points : null;
    }

    private static List<GridPoint> Sort(params GridPoint[] points) => [.. points.Distinct().Order()];

    /// <summary>On the grid, there is no need for tolerance.</summary>
    private static bool AreInLine(Vector2 a, Vector2 b) => MathF.Abs((a.X * b.Y) - (a.Y * b.X)) < 1e-4f;

    private bool Part(List<GridPoint> points)
    {
        RemoveConnection(points[0], points[1], out var first, deletePoint: false);
        RemoveConnection(points[1], points[2], out var second, deletePoint: false);
        RemoveConnection(points[0], points[2], out var whole, deletePoint: false);
        var model = whole != null ? whole : first != null ? first : second;
        if (model == null)
            return false; // an earlier step has done it

        for (var i = 0; i < 2; i++)
            if (CanAddConnection(points[i], points[i + 1]))
                BraskGame.Creator.CreateBar(model.selfTemplateRefer, points[i], points[i + 1]);
        DeleteSupport(first);
        DeleteSupport(second);
        DeleteSupport(whole);
        Log.Info($"reconnect:{points[0].Object.Name}:{points[1].Object.Name}:{points[2].Object.Name}");
        return true;
    }
}
