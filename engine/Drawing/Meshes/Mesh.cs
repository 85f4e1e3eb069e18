using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>How far the vertices of a mesh move when it takes another shape, up to a weight of 1.</summary>
public sealed record BlendShape(string Name, Vector3[] Moves);

/// <summary>Which bones move a vertex, and how much each.</summary>
public readonly record struct BoneWeights(int Bone0, float Weight0, int Bone1 = 0, float Weight1 = 0, int Bone2 = 0, float Weight2 = 0, int Bone3 = 0, float Weight3 = 0);

/// <summary>
/// Triangles in space. Seen from the front, their corners go clockwise. After changes of its lists, call
/// <see cref="Apply"/>. Normals, colours and UVs are there for all vertices or for none.
/// </summary>
public sealed class Mesh : EngineObject
{
    private (int Version, int Parts) whole = (-1, 0); // as it was last checked

    public List<Vector3> Vertices { get; } = [];

    /// <summary>Where the surface looks. One without length takes no light and keeps its colour.</summary>
    public List<Vector3> Normals { get; } = [];

    public List<Color> Colors { get; } = [];

    /// <summary>In fractions of the texture, from its lower left corner.</summary>
    public List<Vector2> Uv { get; } = [];

    public List<Vector2> SecondUv { get; } = [];

    /// <summary>Three numbers of vertices for each triangle; one list for each material.</summary>
    public List<List<int>> SubMeshes { get; } = [];

    public List<BlendShape> BlendShapes { get; } = [];

    public List<BoneWeights> BoneWeights { get; } = [];

    /// <summary>For each bone, the matrix from the mesh into the bone's own space.</summary>
    public List<Matrix4x4> BonePoses { get; } = [];

    /// <summary>The triangles of the first sub-mesh, which is made if there is none.</summary>
    public List<int> Triangles
    {
        get
        {
            if (SubMeshes.Count == 0)
                SubMeshes.Add([]);
            return SubMeshes[0];
        }
    }

    /// <summary>The box around all vertices, as of the last <see cref="Apply"/>.</summary>
    public Box Bounds { get; private set; } = Box.Empty;

    /// <summary>Counts the changes.</summary>
    internal int Version { get; private set; }

    /// <summary>The same with fewer vertices, for where it is seen small. It goes with the first change.</summary>
    internal Mesh? Coarser { get; set; }

    /// <summary>By how much the curves of a coarser one are off.</summary>
    internal float Miss { get; init; }

    internal MeshDyes? Dyes { get; set; }

    /// <summary>The last frame in which a dyed one was drawn.</summary>
    internal int LastSeen { get; set; }

    /// <summary>Makes changes seen, and works out the bounds.</summary>
    public void Apply()
    {
        DropCopies();
        Bounds = Box.Of(CollectionsMarshal.AsSpan(Vertices));
        Version++;
    }

    public void Clear()
    {
        Vertices.Clear();
        Normals.Clear();
        Colors.Clear();
        Uv.Clear();
        SecondUv.Clear();
        SubMeshes.Clear();
        BlendShapes.Clear();
        BoneWeights.Clear();
        BonePoses.Clear();
        Apply();
    }

    /// <summary>Lets each vertex look where its triangles look on the whole. Triangles that share none keep sharp edges.</summary>
    public void RecalculateNormals()
    {
        CollectionsMarshal.SetCount(Normals, Vertices.Count);
        var normals = CollectionsMarshal.AsSpan(Normals);
        normals.Clear();
        foreach (var triangles in SubMeshes)
        {
            for (var i = 0; i + 2 < triangles.Count; i += 3)
            {
                var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
                var normal = Vector3.Cross(Vertices[b] - Vertices[a], Vertices[c] - Vertices[a]); // larger ones count more
                normals[a] += normal;
                normals[b] += normal;
                normals[c] += normal;
            }
        }

        foreach (ref var normal in normals)
            normal = normal == Vector3.Zero ? normal : Vector3.Normalize(normal);
    }

    /// <summary>Throws if a triangle names a vertex that isn't there: the graphics card would take whatever it finds.</summary>
    internal void Check()
    {
        if (whole == (Version, SubMeshes.Count)) // new parts are drawn before they are applied, too
            return;

        foreach (var triangles in SubMeshes)
            foreach (var corner in triangles)
                if ((uint)corner >= (uint)Vertices.Count)
                    throw new InvalidOperationException($"A triangle of its mesh has the vertex {corner}, of {Vertices.Count}.");
        whole = (Version, SubMeshes.Count);
    }

    /// <summary>Itself, or a coarser one that nobody can tell from it.</summary>
    /// <param name="seen">The smallest length that matters.</param>
    internal Mesh For(float seen)
    {
        var found = this;
        while (found.Coarser != null && found.Coarser.Miss <= seen)
            found = found.Coarser;
        return found;
    }

    /// <summary>A mesh of its own with the same content.</summary>
    public Mesh Copy()
    {
        var copy = new Mesh();
        copy.CopyFrom(this);
        return copy;
    }

    public void CopyFrom(Mesh other)
    {
        Clear();
        Vertices.AddRange(other.Vertices);
        Normals.AddRange(other.Normals);
        Colors.AddRange(other.Colors);
        Uv.AddRange(other.Uv);
        SecondUv.AddRange(other.SecondUv);
        SubMeshes.AddRange(other.SubMeshes.Select(static triangles => triangles.ToList()));
        BlendShapes.AddRange(other.BlendShapes);
        BoneWeights.AddRange(other.BoneWeights);
        BonePoses.AddRange(other.BonePoses);
        Apply();
    }

    private protected override void Remove() => DropCopies();

    private void DropCopies()
    {
        if (Coarser != null)
            Coarser.DestroyNow();
        Coarser = null;
        Dyes?.Clear();
    }
}
