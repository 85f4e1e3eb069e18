using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Meshes as the packer writes them, little-endian: the number of vertices, their positions, normals and colours (four
/// bytes); the number of sub-meshes, and for each the number of its indices and the indices; if the file goes on, a UV for
/// each vertex.
/// </summary>
internal sealed class MeshKind() : AssetKind(".mesh")
{
    public override EngineObject? Make(AssetFile file)
    {
        try
        {
            return Read(file.Bytes);
        }
        catch (ArgumentOutOfRangeException)
        {
            Log.Error($"{file.Path}: the mesh is cut off or damaged.");
            return null;
        }
    }

    private static Mesh Read(ReadOnlySpan<byte> rest)
    {
        var mesh = new Mesh();
        var count = Take<int>(ref rest, 1)[0];
        mesh.Vertices.AddRange(Take<Vector3>(ref rest, count));
        mesh.Normals.AddRange(Take<Vector3>(ref rest, count));
        foreach (var color in Take<uint>(ref rest, count))
            mesh.Colors.Add(Color.FromBytes(color));

        var subMeshes = Take<int>(ref rest, 1)[0];
        for (var i = 0; i < subMeshes; i++)
        {
            var triangles = Take<int>(ref rest, Take<int>(ref rest, 1)[0]);
            foreach (var corner in triangles)
                ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual((uint)corner, (uint)count);
            mesh.SubMeshes.Add([.. triangles]);
        }

        if (!rest.IsEmpty)
            mesh.Uv.AddRange(Take<Vector2>(ref rest, count));
        mesh.Apply();
        return mesh;
    }

    private static ReadOnlySpan<T> Take<T>(ref ReadOnlySpan<byte> rest, int count) where T : unmanaged
    {
        var size = checked((int)Math.Min((long)Marshal.SizeOf<T>() * count, int.MaxValue));
        var taken = MemoryMarshal.Cast<byte, T>(rest[..size]);
        rest = rest[size..];
        return taken;
    }
}
