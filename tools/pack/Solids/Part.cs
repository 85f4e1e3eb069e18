using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Pack.Solids;

/// <summary>A rigid part of a solid, with the parts that hang on it.</summary>
internal sealed class Part(string name, Vector3 pivot, Quaternion turn)
{
    public string Name { get; } = name;

    /// <summary>The point about which it turns, seen from the pivot of the part that it hangs on.</summary>
    public Vector3 Pivot { get; } = pivot;

    /// <summary>How it is turned at rest.</summary>
    public Quaternion Turn { get; } = turn;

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
            Mesh.Add(Cover.Uncovered(shape.Surface, others.ToList()), shape.Color, shape.Dye);
            if (shape.Edge is { } edge && outlineWidth > 0)
                Mesh.AddOutline(Cover.Uncovered(Shell.Around(shape.Surface, outlineWidth), covers.Values.ToList()), edge, shape.Dye);
        }

        foreach (var part in Parts)
            part.BuildMeshes(outlineWidth);
    }
}

/// <summary>A coloured surface, perhaps with an outline.</summary>
/// <param name="Covers">Whether it hides what lies inside it.</param>
internal sealed record Shape(Surface Surface, Rgba Color, Rgba? Edge, Dye? Dye, bool Covers);

/// <summary>Triangles with a normal and a colour at each corner. From outside, their corners go clockwise.</summary>
internal sealed class Mesh
{
    private readonly Dictionary<(Vector3, Vector3, Rgba, Dye?), int> corners = [];
    private readonly List<Dye> dyes = [];
    private readonly List<byte> dyeOf = []; // counted from 1, for each corner

    public List<Vector3> Positions { get; } = [];
    public List<Vector3> Normals { get; } = [];
    public List<Rgba> Colors { get; } = [];
    public List<int> Triangles { get; } = [];

    /// <summary>Those that one can see through.</summary>
    public List<int> Glass { get; } = [];

    public void Add(Surface surface, Rgba color, Dye? dye) => Add(surface, color, dye, color.A < 255 ? Glass : Triangles);

    /// <summary>A thin dark shell turned inside out, so that it shows as a line round a surface.</summary>
    /// <remarks>It takes no light: its normals are zero.</remarks>
    public void AddOutline(Surface shell, Rgba color, Dye? dye)
    {
        for (var i = 0; i < shell.Normals.Count; i++)
            shell.Normals[i] = Vector3.Zero;
        Add(shell, color, dye, Triangles);
    }

    /// <summary>As the engine reads it: each list behind its count.</summary>
    /// <param name="coarser">The same part for smaller pictures, with what its curves miss.</param>
    public byte[] ToFile(IEnumerable<(float Miss, Mesh Mesh)> coarser)
    {
        using var content = new MemoryStream();
        using var file = new BinaryWriter(content);
        WriteTo(file, hasGlass: Glass.Count > 0);
        var least = Positions.Count;
        foreach (var (miss, mesh) in coarser)
        {
            if (mesh.Positions.Count > least * 0.8f)
                continue; // not worth it

            least = mesh.Positions.Count;
            file.Write(miss);
            mesh.WriteTo(file, hasGlass: Glass.Count > 0);
        }

        return content.ToArray();
    }

    private void WriteTo(BinaryWriter file, bool hasGlass)
    {
        file.Write(Positions.Count);
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Positions)));
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Normals)));
        file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(Colors)));

        List<int>[] subMeshes = hasGlass ? [Triangles, Glass] : [Triangles];
        file.Write(subMeshes.Length);
        foreach (var triangles in subMeshes)
        {
            file.Write(triangles.Count);
            file.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(triangles)));
        }

        file.Write(dyes.Count);
        foreach (var dye in dyes)
        {
            var name = Encoding.UTF8.GetBytes(dye.Name);
            file.Write(name.Length);
            file.Write(name);
            file.Write(MemoryMarshal.AsBytes([dye.Usual]));
        }

        if (dyes.Count > 0)
            file.Write(CollectionsMarshal.AsSpan(dyeOf));
    }

    private byte NumberOf(Dye? dye)
    {
        if (dye == null)
            return 0;
        if (!dyes.Contains(dye))
            dyes.Add(dye);
        return (byte)(dyes.IndexOf(dye) + 1);
    }

    private void Add(Surface surface, Rgba color, Dye? dye, List<int> triangles)
    {
        foreach (var corner in surface.Triangles)
            triangles.Add(Corner(surface.Positions[corner], surface.Normals[corner], color, dye));
    }

    // Triangles share the corners that look the same.
    private int Corner(Vector3 position, Vector3 normal, Rgba color, Dye? dye)
    {
        if (corners.TryGetValue((position, normal, color, dye), out var known))
            return known;

        Positions.Add(position);
        Normals.Add(normal);
        Colors.Add(color);
        dyeOf.Add(NumberOf(dye));
        return corners[(position, normal, color, dye)] = Positions.Count - 1;
    }
}
