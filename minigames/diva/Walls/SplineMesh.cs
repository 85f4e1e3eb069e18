using System.Numerics;
using Engine;

namespace Diva;

/// <summary>Lays copies of a mesh along the spline of its object, one behind the other, and bends them with it.</summary>
[Needs(typeof(Spline))]
[Needs(typeof(MeshRenderer))]
public sealed class SplineMesh : Component
{
    private readonly Mesh result = new();

    /// <summary>A piece that begins at z 0 and ends at z 1.</summary>
    public Mesh? Piece;

    /// <summary>Of the piece, to the right and up.</summary>
    public Vector3 Offset;

    public Vector3 Scale = Vector3.One;

    /// <summary>As many pieces as the line is long.</summary>
    public void Rebuild()
    {
        result.Clear();
        var places = Get<Spline>().Sample();
        if (Piece != null && places.Count > 1)
        {
            var line = new MeasuredLine(places);
            var count = Math.Max((int)MathF.Round(line.Length / Scale.Z), 1);
            for (var i = 0; i < count; i++)
                Add(Piece, line, line.Length * i / count, line.Length / count, isFirst: i == 0 && places[0] != places[^1], isLast: i == count - 1 && places[0] != places[^1]);
        }

        result.Apply();
        Get<MeshRenderer>().Mesh = result;
    }

    private void Add(Mesh piece, MeasuredLine line, float start, float length, bool isFirst, bool isLast)
    {
        var first = result.Vertices.Count;
        for (var i = 0; i < piece.Vertices.Count; i++)
        {
            var vertex = piece.Vertices[i];
            var (place, way) = line.At(start + (vertex.Z * length));
            var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
            result.Vertices.Add(place + (right * ((vertex.X * Scale.X) + Offset.X)) + (Vector3.UnitY * ((vertex.Y * Scale.Y) + Offset.Y)));
            if (piece.Normals.Count > 0)
                result.Normals.Add((right * piece.Normals[i].X) + (Vector3.UnitY * piece.Normals[i].Y) + (way * piece.Normals[i].Z));
            if (piece.Colors.Count > 0)
                result.Colors.Add(piece.Colors[i]);
        }

        // Where two pieces meet, neither needs its end.
        var triangles = piece.Triangles;
        for (var i = 0; i < triangles.Count; i += 3)
        {
            var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
            var (low, high) = (Least(a, b, c), Most(a, b, c));
            if ((high <= 0 && !isFirst) || (low >= 1 && !isLast))
                continue;

            result.Triangles.AddRange([first + a, first + b, first + c]);
        }

        float Least(int a, int b, int c) => MathF.Min(piece.Vertices[a].Z, MathF.Min(piece.Vertices[b].Z, piece.Vertices[c].Z));

        float Most(int a, int b, int c) => MathF.Max(piece.Vertices[a].Z, MathF.Max(piece.Vertices[b].Z, piece.Vertices[c].Z));
    }
}
