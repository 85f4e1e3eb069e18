using System.Numerics;

namespace Diva;

/// <summary>Finds places by their distance along a row of points.</summary>
internal sealed class MeasuredLine
{
    private readonly List<Vector3> points;
    private readonly float[] lengths; // up to each point

    public MeasuredLine(List<Vector3> points)
    {
        this.points = points;
        lengths = new float[points.Count];
        for (var i = 1; i < points.Count; i++)
            lengths[i] = lengths[i - 1] + Vector3.Distance(points[i - 1], points[i]);
    }

    public float Length => lengths[^1];

    private bool IsClosed => points[0] == points[^1];

    /// <returns>Also where the line is heading there. It turns evenly between two points.</returns>
    public (Vector3 Place, Vector3 Way) At(float distance)
    {
        var next = 1;
        while (next < points.Count - 1 && lengths[next] < distance)
            next++;
        var size = lengths[next] - lengths[next - 1];
        var part = size > 0 ? Math.Clamp((distance - lengths[next - 1]) / size, 0, 1) : 0;
        return (Vector3.Lerp(points[next - 1], points[next], part), Vector3.Normalize(Vector3.Lerp(WayAt(next - 1), WayAt(next), part)));
    }

    private Vector3 WayAt(int point)
    {
        var before = point > 0 ? points[point - 1] : IsClosed ? points[^2] : points[0];
        var after = point < points.Count - 1 ? points[point + 1] : IsClosed ? points[1] : points[^1];
        return Vector3.Normalize(after - before);
    }
}
