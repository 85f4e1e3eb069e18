using System.Numerics;

namespace Pack.Solids;

/// <summary>A flat line: the outline of something extruded, or the profile of something turned on a lathe.</summary>
internal sealed record Contour(IReadOnlyList<Vector2> Points, bool Closed)
{
    // Corners flatter than this are meant as parts of one curve.
    private const float SmoothCosine = 0.8f;

    /// <summary>Whether it is one curve all along, in however few steps.</summary>
    public bool IsRound { get; init; }

    /// <summary>Twice the area that it goes round; negative when it runs clockwise.</summary>
    public float Turning => Enumerable.Range(0, Points.Count).Sum(i => Cross(Points[i], At(i + 1)));

    public Contour Reversed() => new(Points.Reverse().ToList(), Closed);

    public Contour Counterclockwise() => Turning < 0 ? Reversed() : this;

    /// <summary>Cuts every corner off with an arc, as large as its neighbours allow.</summary>
    public Contour Rounded(float radius, Fineness fineness)
    {
        if (radius <= 0)
            return this;

        var points = new List<Vector2>();
        for (var i = 0; i < Points.Count; i++)
            if (IsEnd(i))
                points.Add(Points[i]);
            else
                points.AddRange(Arc(At(i - 1), At(i), At(i + 1), radius, MathF.Min(Room(i, i - 1), Room(i, i + 1)), fineness));
        return new Contour(points, Closed);
    }

    /// <summary>Its points with normals to the right of its run. A sharp corner comes twice, once for each side.</summary>
    public List<Knot> Knots()
    {
        var knots = new List<Knot>();
        var count = Closed ? Points.Count + 1 : Points.Count;
        for (var i = 0; i < count; i++)
        {
            var before = Closed || i > 0 ? Normal(i - 1) : Normal(i);
            var after = Closed || i < count - 1 ? Normal(i) : before;
            AddCorner(knots, At(i), before, after);
        }

        return knots;
    }

    private void AddCorner(List<Knot> knots, Vector2 point, Vector2 before, Vector2 after)
    {
        var cosine = Vector2.Dot(before, after);
        var miter = (before + after) / MathF.Max(1 + cosine, 0.2f);
        if (IsRound || cosine > SmoothCosine)
        {
            knots.Add(new Knot(point, Vector2.Normalize(before + after), miter));
            return;
        }

        knots.Add(new Knot(point, before, miter));
        knots.Add(new Knot(point, after, miter));
    }

    private static IEnumerable<Vector2> Arc(Vector2 before, Vector2 corner, Vector2 after, float radius, float room, Fineness fineness)
    {
        Vector2 back = Vector2.Normalize(before - corner), on = Vector2.Normalize(after - corner);
        var half = MathF.Acos(Math.Clamp(Vector2.Dot(back, on), -1, 1)) / 2;
        if (half > 1.5f)
            return [corner];

        var cut = MathF.Min(radius / MathF.Tan(half), room);
        float arc = cut * MathF.Tan(half), angle = MathF.PI - (2 * half);
        return Arc(corner + (back * cut), corner + (on * cut), corner, arc, angle, fineness.Steps(arc, angle));
    }

    private static IEnumerable<Vector2> Arc(Vector2 from, Vector2 to, Vector2 corner, float radius, float angle, int steps)
    {
        var centre = corner + (Vector2.Normalize(((from + to) / 2) - corner) * (radius / MathF.Cos(angle / 2)));
        var turn = Cross(from - centre, to - centre) < 0 ? -angle : angle;
        for (var i = 0; i <= steps; i++)
            yield return centre + Vector2.TransformNormal(from - centre, Matrix3x2.CreateRotation(turn * i / steps));
    }

    // Two corners share the line between them; one at an open end has it for itself.
    private float Room(int corner, int neighbour) => Vector2.Distance(At(corner), At(neighbour)) * (IsEnd(neighbour) ? 0.999f : 0.499f);

    private bool IsEnd(int i) => !Closed && (i == 0 || i == Points.Count - 1);

    private Vector2 Normal(int i)
    {
        var run = Vector2.Normalize(At(i + 1) - At(i));
        return new Vector2(run.Y, -run.X);
    }

    private Vector2 At(int i) => Points[(i + Points.Count) % Points.Count];

    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);
}

/// <summary>A point of a contour. Moving it along the miter moves both lines that meet there by one.</summary>
internal readonly record struct Knot(Vector2 Point, Vector2 Normal, Vector2 Miter);
