using System.Numerics;

namespace ShapePuncher;

/// <summary>Tells which closed shape somebody has drawn with one stroke, however large, wherever he began and whichever way round.</summary>
public static class ShapeRecognizer
{
    public const string Circle = "Circle";
    public const string Triangle = "Triangle";
    public const string TriangleDown = "TriangleDown";
    public const string None = "None";

    private const int Count = 48; // points that are compared
    private const float WidestGap = 0.4f; // between both ends, as a share of the size
    private const float Slimmest = 0.45f; // the shorter side, as a share of the longer one
    private const float Strictness = 2.6f;

    private static readonly (string Id, Vector2[] Shape)[] templates =
    [
        (Circle, Normalize([.. Enumerable.Range(0, Count + 1).Select(static i => new Vector2(MathF.Cos(MathF.Tau * i / Count), MathF.Sin(MathF.Tau * i / Count)))])),
        (Triangle, Normalize([new(-1, -0.87f), new(0, 0.87f), new(1, -0.87f), new(-1, -0.87f)])),
        (TriangleDown, Normalize([new(-1, 0.87f), new(0, -0.87f), new(1, 0.87f), new(-1, 0.87f)])),
    ];

    /// <returns>The shape that is most like the stroke, and how much: 1 is perfect, 0 is nothing like it.</returns>
    public static (string Id, float Score) Recognize(IReadOnlyList<Vector2> stroke)
    {
        if (!IsClosed(stroke))
            return (None, 0);

        var drawn = Normalize([.. stroke, stroke[0]]);
        var best = (Id: None, Score: 0f);
        foreach (var (id, shape) in templates)
            if (MathF.Max(1 - (Strictness * Compare(drawn, shape)), 0) is var score && score > best.Score)
                best = (id, score);
        return best;
    }

    /// <summary>Whether somebody has drawn around something.</summary>
    public static bool IsClosed(IReadOnlyList<Vector2> stroke)
    {
        if (stroke.Count < 3)
            return false;

        var size = SizeOf(stroke);
        var longer = MathF.Max(size.X, size.Y);
        return MathF.Min(size.X, size.Y) >= longer * Slimmest && Vector2.Distance(stroke[0], stroke[^1]) <= longer * WidestGap;
    }

    /// <returns>How far the points lie apart on average, begun where that is least.</returns>
    private static float Compare(Vector2[] drawn, Vector2[] shape)
    {
        var least = float.PositiveInfinity;
        for (var start = 0; start < Count; start++)
        {
            var (there, back) = (0f, 0f);
            for (var i = 0; i < Count; i++)
            {
                there += Vector2.Distance(drawn[i], shape[(start + i) % Count]);
                back += Vector2.Distance(drawn[i], shape[(start + Count - i) % Count]);
            }

            least = MathF.Min(least, MathF.Min(there, back));
        }

        return least / Count;
    }

    /// <summary>Evenly spaced points, around the origin, of the same height and width.</summary>
    private static Vector2[] Normalize(IReadOnlyList<Vector2> closed)
    {
        var points = Resample(closed);
        var (size, middle) = (SizeOf(points), points.Aggregate(static (a, b) => a + b) / Count);
        for (var i = 0; i < Count; i++)
            points[i] = (points[i] - middle) / size;
        return points;
    }

    private static Vector2[] Resample(IReadOnlyList<Vector2> line)
    {
        var length = 0f;
        for (var i = 1; i < line.Count; i++)
            length += Vector2.Distance(line[i - 1], line[i]);

        var points = new Vector2[Count];
        var (part, passed) = (1, 0f);
        for (var i = 0; i < Count; i++)
        {
            var goal = length * i / Count;
            while (part < line.Count - 1 && passed + Vector2.Distance(line[part - 1], line[part]) < goal)
                passed += Vector2.Distance(line[part - 1], line[part++]);
            var step = Vector2.Distance(line[part - 1], line[part]);
            points[i] = Vector2.Lerp(line[part - 1], line[part], step > 0 ? (goal - passed) / step : 0);
        }

        return points;
    }

    private static Vector2 SizeOf(IReadOnlyList<Vector2> points)
    {
        var (least, most) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var point in points)
            (least, most) = (Vector2.Min(least, point), Vector2.Max(most, point));
        return most - least;
    }
}
