namespace Bridges;

/// <summary>Two points of the bridge that a bar or a rope joins. The bridge knows one such pair for two points, whichever comes first.</summary>
public sealed class SupportsConnection(GridPoint a, GridPoint b)
{
    public readonly GridPoint a = a;
    public readonly GridPoint b = b;

    /// <summary>The pair that the bridge has for these points, or a new one.</summary>
    public static SupportsConnection CreateNew(GridPoint a, GridPoint b) =>
        BraskGame.Bridge.Find(a, b) ?? (a.CompareTo(b) <= 0 ? new SupportsConnection(a, b) : new SupportsConnection(b, a));

    /// <summary>Its points as they lie now: the player may have moved one past the other.</summary>
    internal (GridPoint First, GridPoint Second) InOrder() => a.CompareTo(b) <= 0 ? (a, b) : (b, a);

    internal bool Has(GridPoint point) => a == point || b == point;

    internal GridPoint Other(GridPoint point) => a == point ? b : a;

    internal bool Joins(GridPoint first, GridPoint second) => (a == first && b == second) || (a == second && b == first);
}

/// <summary>Three points on a line, between which two bars overlap.</summary>
public readonly record struct ReconnectionPair(GridPoint First, GridPoint Middle, GridPoint Last);
