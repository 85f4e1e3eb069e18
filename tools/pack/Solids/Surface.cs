using System.Numerics;

namespace Pack.Solids;

/// <summary>Triangles without colour, as the shapes make them.</summary>
internal sealed class Surface
{
    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<int> Triangles { get; } = [];

    public int Add(Vector3 position, Vector3 normal)
    {
        Positions.Add(position);
        Normals.Add(normal);
        return Positions.Count - 1;
    }

    /// <summary>Adds a triangle, turned to the side that its normals point to. Leaves out one without area.</summary>
    public void AddTriangle(int a, int b, int c)
    {
        var face = Vector3.Cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
        if (face.LengthSquared() < 1e-16f)
            return;

        var looksInwards = Vector3.Dot(face, Normals[a] + Normals[b] + Normals[c]) < 0;
        Triangles.AddRange(looksInwards ? [a, c, b] : [a, b, c]);
    }

    /// <summary>Joins neighbours in a field of points that were added row by row.</summary>
    public void Weave(int first, int rows, int columns)
    {
        for (var row = 0; row < rows - 1; row++)
            for (var column = 0; column < columns - 1; column++)
            {
                var corner = first + (row * columns) + column;
                AddTriangle(corner, corner + 1, corner + columns);
                AddTriangle(corner + 1, corner + columns + 1, corner + columns);
            }
    }

    public Surface Moved(Matrix4x4 place)
    {
        Matrix4x4.Invert(place, out var inverse);
        var forNormals = Matrix4x4.Transpose(inverse);
        return Changed((position, normal) => (Vector3.Transform(position, place), Vector3.TransformNormal(normal, forNormals)));
    }

    /// <summary>Narrows (or widens) it upwards, so that its top has the given share of its width and depth.</summary>
    public Surface Tapered(Vector2 top)
    {
        float bottom = Positions.Min(p => p.Y), height = Positions.Max(p => p.Y) - bottom;
        var slope = (top - Vector2.One) / height;
        return Changed((position, normal) =>
        {
            var width = Vector2.One + (slope * (position.Y - bottom));
            var sideways = new Vector2(normal.X, normal.Z) / Vector2.Max(width, new Vector2(1e-4f)); // the sides of a tip look sideways, too
            var upwards = normal.Y - Vector2.Dot(sideways * slope, new Vector2(position.X, position.Z));
            return (position * new Vector3(width.X, 1, width.Y), new Vector3(sideways.X, upwards, sideways.Y));
        });
    }

    /// <summary>The same with a normal for each triangle, so that every facet shows.</summary>
    public Surface Faceted()
    {
        var result = new Surface();
        foreach (var corners in Triangles.Chunk(3))
        {
            var points = corners.Select(corner => Positions[corner]).ToArray();
            var normal = Vector3.Normalize(Vector3.Cross(points[1] - points[0], points[2] - points[0]));
            result.AddTriangle(result.Add(points[0], normal), result.Add(points[1], normal), result.Add(points[2], normal));
        }

        return result;
    }

    private Surface Changed(Func<Vector3, Vector3, (Vector3 Position, Vector3 Normal)> change)
    {
        var result = new Surface();
        for (var i = 0; i < Positions.Count; i++)
        {
            var (position, normal) = change(Positions[i], Normals[i]);
            result.Add(position, Vector3.Normalize(normal));
        }

        foreach (var corners in Triangles.Chunk(3))
            result.AddTriangle(corners[0], corners[1], corners[2]);
        return result;
    }
}
