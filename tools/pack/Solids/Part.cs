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

    /// <summary>What it's made of.</summary>
    public List<Shape> Shapes { get; } = [];

    /// <summary>Makes the meshes of this part and those on it from all that shows of their shapes.</summary>
    public void BuildMeshes(float outlineWidth)
    {
        var covers = Shapes.Where(shape => shape.Covers).ToDictionary(shape => shape, shape => new Cover(shape.Surface));
        foreach (var shape in Shapes)
        {
            var others = covers.Where(cover => cover.Key != shape).Select(cover => cover.Value);
            Mesh.Add(Cover.Uncovered(shape.Surface, others.ToList()), shape.Color);
            if (shape.Edge is { } edge && outlineWidth > 0)
                Mesh.AddOutline(Cover.Uncovered(Shell.Around(shape.Surface, outlineWidth), covers.Values.ToList()), edge);
        }

        foreach (var part in Parts)
            part.BuildMeshes(outlineWidth);
    }
}

/// <summary>A coloured surface, perhaps with an outline.</summary>
/// <param name="Covers">Whether it hides what lies inside it.</param>
internal sealed record Shape(Surface Surface, Rgba Color, Rgba? Edge, bool Covers);

/// <summary>Triangles with a normal and a colour at each corner. From outside, their corners go clockwise.</summary>
internal sealed class Mesh
{
    private readonly Dictionary<(Vector3, Vector3, Rgba), int> corners = [];

    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<Rgba> Colors { get; } = [];
    public List<int> Triangles { get; } = [];

    /// <summary>Those that one can see through.</summary>
    public List<int> Glass { get; } = [];

    public void Add(Surface surface, Rgba color) => Add(surface, color, color.A < 255 ? Glass : Triangles);

    /// <summary>A thin dark shell turned inside out, so that it shows as a line round a surface.</summary>
    /// <remarks>It takes no light: its normals are zero.</remarks>
    public void AddOutline(Surface shell, Rgba color)
    {
        for (var i = 0; i < shell.Normals.Count; i++)
            shell.Normals[i] = Vector3.Zero;
        Add(shell, color, Triangles);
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
        foreach (var corner in surface.Triangles)
            triangles.Add(Corner(surface.Positions[corner], surface.Normals[corner], color));
    }

    // Triangles share the corners that look the same.
    private int Corner(Vector3 position, Vector3 normal, Rgba color)
    {
        if (corners.TryGetValue((position, normal, color), out var known))
            return known;

        Positions.Add(position);
        Normals.Add(normal);
        Colors.Add(color);
        return corners[(position, normal, color)] = Positions.Count - 1;
    }
}
