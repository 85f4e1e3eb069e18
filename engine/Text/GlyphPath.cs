using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>An outline in pixels, y up: closed rows of points. It can be grown on all sides, and filled.</summary>
internal sealed class GlyphPath
{
    private const float Accuracy = 0.05f; // the pixels by which a curve may be missed
    private const float ArcStep = 0.5f; // radians

    private List<Vector2> points = [];
    private List<int> ends = [];
    private List<Vector2> grownPoints = [];
    private List<int> grownEnds = [];
    private float[] changes = [];

    /// <summary>Twice the area; its sign tells which way round the outline runs.</summary>
    private float Area
    {
        get
        {
            var area = 0f;
            foreach (var (from, to) in new Edges(points, ends))
                area += (from.X * to.Y) - (to.X * from.Y);
            return area;
        }
    }

    public void Clear()
    {
        points.Clear();
        ends.Clear();
    }

    public void Begin(Vector2 point) => points.Add(point);

    public void LineTo(Vector2 point)
    {
        if (point != points[^1])
            points.Add(point);
    }

    public void CurveTo(Vector2 control, Vector2 end)
    {
        var start = points[^1];
        var steps = Steps((start - (2 * control) + end).Length() / 4);
        for (var i = 1; i <= steps; i++)
        {
            var part = i / (float)steps;
            LineTo(Vector2.Lerp(Vector2.Lerp(start, control, part), Vector2.Lerp(control, end, part), part));
        }
    }

    public void CurveTo(Vector2 control, Vector2 secondControl, Vector2 end)
    {
        var start = points[^1];
        var bend = Math.Max((start - (2 * control) + secondControl).Length(), (control - (2 * secondControl) + end).Length());
        var steps = Steps(bend * 0.75f);
        for (var i = 1; i <= steps; i++)
        {
            var part = i / (float)steps;
            var middle = Vector2.Lerp(control, secondControl, part);
            LineTo(Vector2.Lerp(
                Vector2.Lerp(Vector2.Lerp(start, control, part), middle, part),
                Vector2.Lerp(middle, Vector2.Lerp(secondControl, end, part), part),
                part));
        }
    }

    public void End()
    {
        var first = ends.Count > 0 ? ends[^1] : 0;
        if (points.Count - first > 1 && points[^1] == points[first])
            points.RemoveAt(points.Count - 1);
        ends.Add(points.Count);
    }

    /// <summary>Moves the outline outwards, with round corners.</summary>
    public void Grow(float radius)
    {
        grownPoints.Clear();
        grownEnds.Clear();
        var side = Area < 0 ? radius : -radius;
        var first = 0;
        foreach (var next in ends)
        {
            for (var i = first; i < next && next - first > 2; i++)
                GrowCorner(points[i == first ? next - 1 : i - 1], points[i], points[i + 1 == next ? first : i + 1], side);
            grownEnds.Add(grownPoints.Count);
            first = next;
        }

        (points, grownPoints) = (grownPoints, points);
        (ends, grownEnds) = (grownEnds, ends);
    }

    /// <summary>The whole pixels that it touches: left, bottom, right, top.</summary>
    public (int Left, int Bottom, int Right, int Top) Measure()
    {
        if (points.Count == 0)
            return default;

        var (min, max) = (points[0], points[0]);
        foreach (var point in points)
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        return ((int)MathF.Floor(min.X), (int)MathF.Floor(min.Y), (int)MathF.Ceiling(max.X), (int)MathF.Ceiling(max.Y));
    }

    /// <summary>Fills it: how much of each pixel is covered, row by row from the top.</summary>
    public void Fill(int left, int top, int width, int height, Span<byte> coverage)
    {
        var row = width + 2;
        if (changes.Length < row * height)
            changes = new float[row * height];
        Array.Clear(changes, 0, row * height);

        var corner = new Vector2(left, top);
        foreach (var (from, to) in new Edges(points, ends))
            AddEdge((from - corner) * new Vector2(1, -1), (to - corner) * new Vector2(1, -1), row, height);

        var inside = Area < 0 ? -255 : 255;
        for (var y = 0; y < height; y++)
        {
            var covered = 0f;
            for (var x = 0; x < width; x++)
            {
                covered += changes[(y * row) + x];
                coverage[(y * width) + x] = (byte)(Math.Clamp(covered * inside, 0, 255) + 0.5f);
            }
        }
    }

    private static int Steps(float error) => Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(error / Accuracy)), 1, 32);

    private void GrowCorner(Vector2 before, Vector2 corner, Vector2 after, float side)
    {
        var (from, to) = (Outwards(before, corner), Outwards(corner, after));
        grownPoints.Add(corner + (from * side));
        var angle = MathF.Atan2((from.X * to.Y) - (from.Y * to.X), Vector2.Dot(from, to));
        if (angle * side > 0)
        {
            // Through the old corner: the pieces then overlap inside, where it does no harm.
            grownPoints.Add(corner);
        }
        else
        {
            var steps = (int)(Math.Abs(angle) / ArcStep);
            for (var i = 1; i <= steps; i++)
                grownPoints.Add(corner + (Vector2.Transform(from, Matrix3x2.CreateRotation(angle * i / (steps + 1))) * side));
        }

        grownPoints.Add(corner + (to * side));
    }

    private static Vector2 Outwards(Vector2 from, Vector2 to)
    {
        var along = Vector2.Normalize(to - from);
        return new Vector2(-along.Y, along.X);
    }

    /// <summary>Notes by how much the coverage changes, from pixel to pixel, where an edge crosses a row.</summary>
    private void AddEdge(Vector2 from, Vector2 to, int row, int height)
    {
        if (from.Y == to.Y)
            return;

        var direction = from.Y < to.Y ? 1 : -1;
        if (direction < 0)
            (from, to) = (to, from);

        var slope = (to.X - from.X) / (to.Y - from.Y);
        var x = from.X;
        var end = Math.Min(height, (int)MathF.Ceiling(to.Y));
        for (var y = Math.Max(0, (int)from.Y); y < end; y++)
        {
            var part = Math.Min(y + 1, to.Y) - Math.Max(y, from.Y);
            var nextX = x + (slope * part);
            AddCrossing(changes.AsSpan(y * row, row), Math.Min(x, nextX), Math.Max(x, nextX), part * direction);
            x = nextX;
        }
    }

    /// <summary>An edge that crosses a row between two points covers what is to its right.</summary>
    private static void AddCrossing(Span<float> row, float left, float right, float part)
    {
        left = Math.Clamp(left, 0, row.Length - 2);
        right = Math.Clamp(right, left, row.Length - 2);
        var (first, last) = ((int)left, (int)right);
        if (first == last)
        {
            var covered = part * (1 - (((left + right) / 2) - first));
            row[first] += covered;
            row[first + 1] += part - covered;
            return;
        }

        // What of the row is covered up to each pixel grows with the square of the way at first, then evenly.
        var steepness = part / (right - left);
        var before = 0f;
        for (var x = first; x <= last; x++)
        {
            var (start, end) = (Math.Max(x, left), Math.Min(x + 1, right));
            var (crossedBefore, crossed) = ((start - left) * steepness, (end - left) * steepness);
            var covered = ((crossedBefore + crossed) / 2 * (end - start)) + (crossed * (x + 1 - end));
            row[x] += covered - before;
            before = covered;
        }

        row[last + 1] += part - before;
    }

    /// <summary>Walks along all rows of points, each back to its start.</summary>
    private ref struct Edges(List<Vector2> points, List<int> ends)
    {
        private readonly ReadOnlySpan<Vector2> points = CollectionsMarshal.AsSpan(points);
        private readonly ReadOnlySpan<int> ends = CollectionsMarshal.AsSpan(ends);
        private int contour;
        private int first;
        private int index = -1;

        public readonly (Vector2 From, Vector2 To) Current => (points[index], points[index + 1 < ends[contour] ? index + 1 : first]);

        public readonly Edges GetEnumerator() => this;

        public bool MoveNext()
        {
            index++;
            while (contour < ends.Length && index >= ends[contour])
                first = ends[contour++];
            return contour < ends.Length;
        }
    }
}
