using System.Numerics;
using Engine;

namespace Diva;

public enum SplineType
{
    Linear,
    Curved,
}

/// <summary>Where a curve is measured.</summary>
public enum SampleMode
{
    /// <summary>As often between each two points.</summary>
    Default,

    /// <summary>At equal lengths.</summary>
    Uniform,

    /// <summary>Only where it bends.</summary>
    Optimized,
}

/// <summary>A line through some points, seen from its object.</summary>
public sealed class Spline : Component
{
    private const int Steps = 12; // between two points
    private const float Straight = 0.9995f; // the cosine of a bend that nobody sees

    public SplineType Type = SplineType.Curved;
    public SampleMode SampleMode;

    /// <summary>Its end is joined to its start.</summary>
    public bool IsClosed;

    public List<Vector3> Points = [];

    public List<Vector3> GetWorldPoints() => [.. Points.Select(Transform.PointToWorld)];

    /// <summary>Places along the line, from its start to its end. Those of a closed one end where they began.</summary>
    public List<Vector3> Sample()
    {
        var spans = IsClosed ? Points.Count : Points.Count - 1;
        var steps = Type == SplineType.Linear ? 1 : Steps;
        List<Vector3> places = [.. Enumerable.Range(0, Math.Max(spans, 0) * steps).Select(i => At(i / steps, i % steps / (float)steps))];
        if (Points.Count > 0)
            places.Add(IsClosed ? Points[0] : Points[^1]);
        return Type == SplineType.Linear || SampleMode == SampleMode.Default ? places
            : SampleMode == SampleMode.Uniform ? Space(places)
            : Thin(places);
    }

    private static List<Vector3> Space(List<Vector3> places)
    {
        var line = new MeasuredLine(places);
        return [.. Enumerable.Range(0, places.Count).Select(i => line.At(line.Length * i / (places.Count - 1)).Place)];
    }

    private static List<Vector3> Thin(List<Vector3> places)
    {
        List<Vector3> kept = [places[0]];
        for (var i = 1; i < places.Count - 1; i++)
            if (Vector3.Dot(Vector3.Normalize(places[i] - kept[^1]), Vector3.Normalize(places[i + 1] - places[i])) < Straight)
                kept.Add(places[i]);
        kept.Add(places[^1]);
        return kept;
    }

    private Vector3 At(int span, float part)
    {
        var (from, to) = (PointAt(span), PointAt(span + 1));
        return part == 0 ? from : SmoothLine.Between(PointAt(span - 1), from, to, PointAt(span + 2), part);
    }

    /// <summary>Beyond the ends of an open line, it goes on as it came.</summary>
    private Vector3 PointAt(int number) =>
        IsClosed ? Points[(number + Points.Count) % Points.Count]
        : number < 0 ? (2 * Points[0]) - Points[1]
        : number >= Points.Count ? (2 * Points[^1]) - Points[^2]
        : Points[number];
}
