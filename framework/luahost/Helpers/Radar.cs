using System.Numerics;
using Engine;
using War.Base;

namespace War.Script;

/// <summary>A figure's values as a web around its middle: the first points up, the others follow clockwise.</summary>
public sealed class Radar : Graphic
{
    public Color _edgeColor;
    public float _edgeWidth = 1.6f;

    private const int FewestValues = 5;
    private const int MostValues = 10_000;

    private static readonly Vector3 centre = new(0, 0, -1);

    private Vector3[] points = []; // the centre, then the corners
    private Vector2[] uv = [];
    private int[] triangles = [];

    public void EasyRadar(float[]? values)
    {
        if (values == null || values.Length < FewestValues)
        {
            SceneObjectPool.PrintError("not less than 5 value!!!");
            return;
        }

        points = [centre, .. values.Select((value, i) => centre + (Way(i, values.Length) * value))];
        SetTriangles(values.Length, points);
        SetDirty();
    }

    /// <param name="screenPos">The centre and a point for each edge; without the centre, if there are four at most.</param>
    public void SetTriangles(int edges, Vector3[] screenPos)
    {
        if (screenPos.Length != (edges >= FewestValues ? edges + 1 : edges))
        {
            Log.Info("invalid arguments->edges != pos's length!!!");
            return;
        }

        uv = [.. Enumerable.Range(0, screenPos.Length).Select(static i => i == 0 ? new Vector2(0.5f, 0) : new Vector2(i % 2, 1))];
        InitUV_Index(edges, out triangles);
    }

    /// <summary>The corners of triangles around the first point; a full fan is closed.</summary>
    public void InitUV_Index(int triangles, out int[] index)
    {
        if (triangles > MostValues)
            throw new ArgumentException($"A radar can't have {triangles} values, but {MostValues} at most.");

        index = [.. Enumerable.Range(1, Math.Max(triangles, 0)).SelectMany(static i => new[] { 0, i, i + 1 })];
        if (triangles >= FewestValues)
            index[^1] = 1;
    }

    /// <summary>The corners of one edge's line.</summary>
    public Vertex[] GenerateQuad(Vector3 pos1, Vector3 pos2)
    {
        var (start, end) = (new Vector2(pos1.X, pos1.Y), new Vector2(pos2.X, pos2.Y));
        var way = start == end ? Vector2.Zero : Vector2.Normalize(end - start) * _edgeWidth / 2;
        var side = way.X > 0 ? new Vector2(-way.Y, way.X) : new Vector2(way.Y, -way.X); // up, so that neighbours meet
        return Array.ConvertAll([start + side, end + side, end - side, start - side], corner => new Vertex(new Vector3(corner, 0), default, _edgeColor.ToBytes()));
    }

    public void TestFunc()
    {
    }

    public void TestFunc2() => Log.Info("TestFunc2---------");

    protected override void Fill(Shape shape)
    {
        if (points.Length == 0 || uv.Length != points.Length)
            return;

        for (var i = 0; i < points.Length; i++)
            shape.AddCorner(points[i], uv[i], Color);
        shape.Triangles.AddRange(triangles);

        var corners = points.AsSpan(1);
        for (var i = 0; i < corners.Length; i++)
            AddEdge(shape, GenerateQuad(corners[i], corners[(i + 1) % corners.Length]));
        for (var edge = points.Length; edge < shape.Corners.Count - 4; edge += 4)
        {
            // Fills the gap to the next edge, on both sides of the corner.
            shape.AddTriangle(edge + 1, edge + 2, edge + 4);
            shape.AddTriangle(edge + 1, edge + 2, edge + 7);
        }
    }

    private static Vector3 Way(int corner, int corners)
    {
        var (right, up) = Math.SinCos(Math.Tau / corners * corner);
        return new Vector3((float)right, (float)up, 0);
    }

    private static void AddEdge(Shape shape, Vertex[] corners)
    {
        var first = shape.Corners.Count;
        shape.Corners.AddRange(corners);
        shape.AddQuad(first);
    }
}
