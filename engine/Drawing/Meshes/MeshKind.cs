using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>
/// Meshes as the packer writes them, little-endian: the number of vertices, their positions, normals and colours (four
/// bytes); the number of sub-meshes, and for each the number of its indices and the indices; the number of colours that go
/// by names, for each the length of its name, the name and the colour, and if there are any, a byte for each vertex: which
/// of them it has, counted from 1. If the file goes on, by how much the curves of a coarser mesh are off, and that mesh.
/// </summary>
internal sealed class MeshKind() : AssetKind(".mesh")
{
    public override EngineObject? Make(AssetFile file)
    {
        try
        {
            ReadOnlySpan<byte> rest = file.Bytes;
            var mesh = Read(ref rest, 0);
            for (var last = mesh; !rest.IsEmpty; last = last.Coarser)
                last.Coarser = Read(ref rest, Take<float>(ref rest, 1)[0]);
            return mesh;
        }
        catch (ArgumentOutOfRangeException)
        {
            Log.Error($"{file.Path}: the mesh is cut off or damaged.");
            return null;
        }
    }

    private static Mesh Read(ref ReadOnlySpan<byte> rest, float miss)
    {
        var mesh = new Mesh { Miss = miss };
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

        var dyeCount = Take<int>(ref rest, 1)[0];
        ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)dyeCount, (uint)rest.Length);
        var dyes = new (string, Color)[dyeCount];
        for (var i = 0; i < dyes.Length; i++)
            dyes[i] = (Encoding.UTF8.GetString(Take<byte>(ref rest, Take<int>(ref rest, 1)[0])), Color.FromBytes(Take<uint>(ref rest, 1)[0]));
        if (dyes.Length > 0)
            mesh.Dyes = new MeshDyes(dyes, Take<byte>(ref rest, count).ToArray());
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
