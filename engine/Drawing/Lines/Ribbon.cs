using System.Numerics;

namespace Engine;

/// <summary>
/// Makes the shape of a band: pairs of points on its two edges, and triangles between each pair and the next. At a corner
/// the inner edge stays where it is while the outer one goes round, so that nothing is drawn twice.
/// </summary>
internal sealed class Ribbon
{
    private readonly Shape shape = new();
    private readonly List<Vector3> path = []; // without points that lie on their neighbours
    private RibbonRenderer look = null!;
    private float length;
    private float gone; // the length up to the pair that is being added

    public Shape Fill(RibbonRenderer of, ReadOnlySpan<Vector3> points, DrawList list)
    {
        look = of;
        shape.Clear();
        Take(points);
        if (path.Count < 2)
            return shape;

        gone = 0;
        for (var i = 0; i < path.Count; i++)
        {
            var toEye = list.DirectionTo(path[i]);
            var before = i > 0 ? Vector3.Normalize(path[i] - path[i - 1]) : default;
            var after = i + 1 < path.Count ? Vector3.Normalize(path[i + 1] - path[i]) : default;
            if (i > 0)
                gone += Vector3.Distance(path[i], path[i - 1]);

            var half = HalfWidth();
            if (i == 0)
                AddEnd(path[i], -after, SideOf(after, toEye) * half, half, isStart: true);
            else if (i + 1 == path.Count)
                AddEnd(path[i], before, SideOf(before, toEye) * half, half, isStart: false);
            else
                AddCorner(path[i], SideOf(before, toEye), SideOf(after, toEye), before, half, Math.Min(Vector3.Distance(path[i], path[i - 1]), Vector3.Distance(path[i], path[i + 1])));
        }

        return shape;
    }

    private static Vector3 SideOf(Vector3 along, Vector3 toEye)
    {
        var side = Vector3.Cross(along, toEye);
        return side.LengthSquared() < 1e-8f ? Vector3.Zero : Vector3.Normalize(side);
    }

    private void Take(ReadOnlySpan<Vector3> points)
    {
        path.Clear();
        length = 0;
        foreach (var point in points)
        {
            var step = path.Count == 0 ? float.MaxValue : Vector3.Distance(path[^1], point);
            if (step < 1e-5f)
                continue;

            length += path.Count == 0 ? 0 : step;
            path.Add(point);
        }
    }

    private float HalfWidth() => look.Width / 2 * (look.Widths.Keys.Count == 0 ? 1 : look.Widths.At(gone / length));

    private void AddEnd(Vector3 point, Vector3 outward, Vector3 side, float half, bool isStart)
    {
        for (var step = 0; step <= look.Rounding; step++)
        {
            var part = look.Rounding == 0 ? 1 : (isStart ? step : look.Rounding - step) / (float)look.Rounding;
            var (sin, cos) = MathF.SinCos(part * MathF.PI / 2);
            var middle = point + (outward * half * cos);
            AddPair(middle + (side * sin), middle - (side * sin));
        }
    }

    /// <param name="room">How long the shorter of the two neighbours is: the inner edge can't reach farther.</param>
    private void AddCorner(Vector3 point, Vector3 sideBefore, Vector3 sideAfter, Vector3 before, float half, float room)
    {
        var middle = sideBefore + sideAfter;
        if (middle.LengthSquared() < 0.01f) // it turns back on itself
        {
            AddPair(point + (sideBefore * half), point - (sideBefore * half));
            AddPair(point + (sideAfter * half), point - (sideAfter * half));
            return;
        }

        middle = Vector3.Normalize(middle);
        var reach = Math.Min(half / Vector3.Dot(middle, sideBefore), MathF.Sqrt((room * room) + (half * half)));
        var turnsToSide = Vector3.Dot(sideAfter, before) < 0; // then that side is the inner one
        if (look.Rounding == 0 || Vector3.Dot(sideBefore, sideAfter) > 0.999f)
        {
            var sharp = Math.Min(reach, half * 2) * middle;
            AddPair(point + sharp, point - sharp);
            return;
        }

        for (var step = 0; step <= look.Rounding; step++)
        {
            var outer = Vector3.Normalize(Vector3.Lerp(sideBefore, sideAfter, step / (float)look.Rounding)) * half;
            if (turnsToSide)
                AddPair(point + (middle * reach), point - outer);
            else
                AddPair(point + outer, point - (middle * reach));
        }
    }

    private void AddPair(Vector3 left, Vector3 right)
    {
        var color = look.Colors.Keys.Count == 0 ? Color.White : look.Colors.At(gone / length);
        var along = look.TextureLength > 0 ? gone / look.TextureLength : gone / length;
        var first = shape.AddCorner(left, new Vector2(along, 1), color);
        shape.AddCorner(right, new Vector2(along, 0), color);
        if (first == 0)
            return;

        shape.AddTriangle(first - 2, first, first - 1);
        shape.AddTriangle(first - 1, first, first + 1);
    }
}
