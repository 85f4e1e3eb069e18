using System.Numerics;
using System.Runtime.InteropServices;

namespace Pack.Solids;

/// <summary>A rigid part of a solid, with the parts that hang on it. At rest none is turned.</summary>
internal sealed class Part(string name, Vector3 pivot)
{
    public string Name { get; } = name;

    /// <summary>The point about which it turns, seen from the pivot of the part that it hangs on.</summary>
    public Vector3 Pivot { get; } = pivot;

    /// <summary>Its triangles, seen from its own pivot.</summary>
    public Mesh Mesh { get; } = new();

    public List<Part> Parts { get; } = [];
}

/// <summary>Triangles with a normal and a colour at each corner. From outside, their corners go clockwise.</summary>
internal sealed class Mesh
{
    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<Rgba> Colors { get; } = [];
    public List<int> Triangles { get; } = [];

    /// <summary>Those that one can see through.</summary>
    public List<int> Glass { get; } = [];

    public void Add(Surface surface, Rgba color) => Add(surface, color, color.A < 255 ? Glass : Triangles);

    /// <summary>A thin dark shell turned inside out, so that it shows as a line round the surface.</summary>
    /// <remarks>It takes no light: its normals are zero.</remarks>
    public void AddOutline(Surface surface, Rgba color, float width)
    {
        var first = Normals.Count;
        Add(Shell.Around(surface, width), color, Triangles);
        for (var i = first; i < Normals.Count; i++)
            Normals[i] = Vector3.Zero;
    }

    /// <summary>As the engine reads it: each list behind its count.</summary>
    public byte[] ToFile()
    {
        using var content = new MemoryStream();
        using var file = new BinaryWriter(content);
        file.Write(Positions.Count);
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Positions)));
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Normals)));
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Colors)));

        List<int>[] subMeshes = Glass.Count > 0 ? [Triangles, Glass] : [Triangles];
        file.Write(subMeshes.Length);
        foreach (var triangles in subMeshes)
        {
            file.Write(triangles.Count);
            file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(triangles)));
        }

        return content.ToArray();
    }

    private void Add(Surface surface, Rgba color, List<int> triangles)
    {
        triangles.AddRange(surface.Triangles.Select(corner => corner + Positions.Count));
        Positions.AddRange(surface.Positions);
        Normals.AddRange(surface.Normals);
        Colors.AddRange(Enumerable.Repeat(color, surface.Positions.Count));
    }
}
