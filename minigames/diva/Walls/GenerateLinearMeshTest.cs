using System.Numerics;
using Engine;

namespace Diva;

/// <summary>Makes straight pieces of walls that fit together at their ends.</summary>
public static class GenerateLinearMeshTest
{
    // The corners of each side, in the order in which they go round it.
    private static readonly int[][] sides = [[0, 2, 3, 1], [4, 6, 2, 0], [6, 7, 3, 2], [7, 5, 1, 3], [5, 4, 0, 1], [4, 5, 7, 6]];

    /// <summary>A piece from the second point to the third. Where it has a neighbour, its end lies halfway between their directions.</summary>
    public static Mesh GenerateTest(Vector3? p1, Vector3 p2, Vector3 p3, Vector3? p4, float width, float height)
    {
        var way = p3 - p2;
        var start = Across(way + (p2 - (p1 ?? p2)), width);
        var end = Across(way + ((p4 ?? p3) - p3), width);
        Vector3[] corners = [p2 + start, p2 - start, p3 + end, p3 - end];
        corners = [.. corners, .. corners.Select(corner => corner + new Vector3(0, height, 0))];

        var mesh = new Mesh();
        for (var side = 0; side < sides.Length; side++)
        {
            var (a, b, c, d) = (corners[sides[side][0]], corners[sides[side][1]], corners[sides[side][2]], corners[sides[side][3]]);
            mesh.Vertices.AddRange([a, b, d, c]);
            mesh.Triangles.AddRange(new[] { 0, 2, 1, 1, 2, 3 }.Select(corner => (side * 4) + corner));
            var normal = side == 0 ? -Vector3.UnitY : side == 5 ? Vector3.UnitY : Across(b - a, 2);
            mesh.Normals.AddRange([normal, normal, normal, normal]);
        }

        mesh.Apply();
        return mesh;
    }

    /// <summary>Half of the width, to the left of a way.</summary>
    private static Vector3 Across(Vector3 way, float width)
    {
        way = Vector3.Normalize(way);
        return new Vector3(-way.Z, 0, way.X) * width / 2;
    }
}
