using Clipper2Lib;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Common.Decomposition;
using nkast.Aether.Physics2D.Common.PolygonManipulation;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>Cuts outlines of any form, even those that cross themselves, into what the physics can handle: convex parts of at most eight points.</summary>
internal static class ConvexParts
{
    private const int MostPoints = 8;

    // The work is done at this size, since the tools round to fixed decimals, and trip over points that touch: so
    // everything is made smaller by a hair.
    private const float Size = 100;
    private const float Hair = 0.02f;
    private const int Decimals = 3;

    public static List<Vector2[]> Of(IReadOnlyList<Vector2> outline)
    {
        if (outline.Count < 3 || !outline.All(static point => float.IsFinite(point.X + point.Y)))
            return [];

        var vertices = new Vertices(outline.Select(static point => point.ToNative()));
        vertices.ForceCounterClockWise();
        if (vertices.Count <= MostPoints && vertices.IsSimple() && vertices.IsConvex())
            return [[.. outline]];

        var corner = outline.Aggregate(Vector2.Min);
        var extent = outline.Aggregate(Vector2.Max) - corner;
        if (extent.X == 0 || extent.Y == 0)
            return [];

        var scale = Size / MathF.Max(extent.X, extent.Y);
        PathsD area = [new PathD(outline.Select(point => (point - corner) * scale).Select(static point => new PointD(point.X, point.Y)))];
        area = Clipper.Union(area, [], FillRule.NonZero, Decimals);
        area = Clipper.InflatePaths(area, -Hair, JoinType.Miter, EndType.Polygon, precision: Decimals);

        var triangles = WithoutHoles(area).SelectMany(Triangulate).ToList();
        return SimpleCombiner.PolygonizeTriangles(triangles).ConvertAll(part => part.Select(point => (point.ToEngine() / scale) + corner).ToArray());
    }

    /// <summary>An area with a hole is cut in two through the middle of the hole.</summary>
    private static IEnumerable<PathD> WithoutHoles(PathsD area)
    {
        var hole = area.Find(static path => Clipper.Area(path) < 0);
        if (hole == null)
            return area.Where(static path => path.Count > 2);

        var (all, cut) = (Clipper.GetBounds(area), Clipper.GetBounds(hole));
        var middle = (cut.left + cut.right) / 2;
        return WithoutHoles(Between(all.left - 1, middle)).Concat(WithoutHoles(Between(middle, all.right + 1)));

        PathsD Between(double left, double right)
        {
            PathsD strip = [[new(left, all.top - 1), new(right, all.top - 1), new(right, all.bottom + 1), new(left, all.bottom + 1)]];
            return Clipper.Intersect(area, strip, FillRule.NonZero, Decimals);
        }
    }

    private static List<Vertices> Triangulate(PathD path)
    {
        var outline = new Vertices(path.Select(static point => new Vector2((float)point.x, (float)point.y).ToNative()));
        var triangles = nkast.Aether.Physics2D.Common.Decomposition.Triangulate.ConvexPartition(outline, TriangulationAlgorithm.Flipcode);
        triangles.ForEach(static triangle => triangle.ForceCounterClockWise());
        return triangles;
    }
}
