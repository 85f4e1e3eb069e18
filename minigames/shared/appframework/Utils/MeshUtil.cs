using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>Measures meshes.</summary>
public static class MeshUtil
{
    /// <summary>The volume between a triangle and the origin; below 0 if it is seen from behind there.</summary>
    public static float CalculateVolume(Vector3 pt0, Vector3 pt1, Vector3 pt2, Vector3 scale) => Vector3.Dot(pt0 * scale, Vector3.Cross(pt1 * scale, pt2 * scale)) / 6;

    /// <summary>The middle of a triangle and the origin.</summary>
    public static Vector3 GetTetrahedronCenter(Vector3 v1, Vector3 v2, Vector3 v3) => (v1 + v2 + v3) / 4;

    /// <summary>The volume of a closed mesh.</summary>
    /// <param name="centerOfMass">In the mesh's own size; zero if it has no volume.</param>
    public static float CalculateSumVolume(Mesh mesh, Vector3 scale, out Vector3 centerOfMass)
    {
        var (volume, center) = (0f, Vector3.Zero);
        foreach (var (a, b, c) in TrianglesOf(mesh))
        {
            var part = CalculateVolume(a, b, c, scale);
            volume += part;
            center += GetTetrahedronCenter(a, b, c) * part;
        }

        centerOfMass = volume != 0 ? center / volume : Vector3.Zero;
        return volume;
    }

    public static float CalculateArea(Vector3 pt0, Vector3 pt1, Vector3 pt2, Vector3 scale) => Vector3.Cross((pt1 - pt0) * scale, (pt2 - pt0) * scale).Length() / 2;

    public static float CalculateSumArea(Mesh mesh, Vector3 scale) => TrianglesOf(mesh).Sum(triangle => CalculateArea(triangle.A, triangle.B, triangle.C, scale));

    private static IEnumerable<(Vector3 A, Vector3 B, Vector3 C)> TrianglesOf(Mesh mesh) =>
        mesh.SubMeshes.SelectMany(static corners => corners.Chunk(3)).Select(corners => (mesh.Vertices[corners[0]], mesh.Vertices[corners[1]], mesh.Vertices[corners[2]]));
}
