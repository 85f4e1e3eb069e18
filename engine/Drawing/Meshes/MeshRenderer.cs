using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Shows a mesh in the world, with a material for each sub-mesh. If there are too few, the last one serves for the rest;
/// without any, it is plainly lit.
/// </summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh;

    public bool CastsShadows = true;
    public bool ReceivesShadows = true;

    /// <summary>Whether a coarser mesh may be drawn while it is small. Not where its edge is all there is to see.</summary>
    public bool MayBeCoarser = true;

    /// <summary>How far the mesh takes each of its other shapes; 1 is all the way.</summary>
    public List<float> BlendWeights = [];

    /// <summary>What moves the vertices of a mesh with bones (skinning), in the order of <see cref="Engine.Mesh.BonePoses"/>.</summary>
    public List<Transform> Bones = [];

    // A coarser mesh is off by half of what it tells, and its outlines hide the rest.
    private const float UnseenPixels = 2.5f;

    private Mesh? bent; // as its other shapes and bones make it
    private (Mesh? Mesh, int Version) bentFrom;
    private readonly List<float> bentWeights = [];
    private (Mesh Mesh, int Version, Mesh Made)? dyed;

    public override Box Bounds => Mesh == null ? Box.Empty : ShownMesh.Bounds.Moved(Bones.Count > 0 ? Matrix4x4.Identity : Transform.ToWorld);

    /// <summary>Who gives it other colours.</summary>
    internal Dyed? Dye
    {
        get;
        set => (field, dyed) = (value, null);
    }

    internal override bool ThrowsShadow => CastsShadows;

    private protected override Material UsualMaterial => Material.Lit;

    /// <summary>The mesh as it is seen, bent by its other shapes and bones. With bones, it lies in the world.</summary>
    private Mesh ShownMesh
    {
        get
        {
            if (Bones.Count == 0 && BlendWeights.TrueForAll(static weight => weight == 0))
                return Mesh!;
            if (bent == null || Bones.Count > 0 || bentFrom != (Mesh, Mesh!.Version) || !SameWeights())
                Bend();
            return bent!;
        }
    }

    /// <summary>Puts the mesh, in the shape that it has now, into another one.</summary>
    public void Bake(Mesh into)
    {
        into.CopyFrom(ShownMesh);
        if (Bones.Count == 0 || !Matrix4x4.Invert(Transform.ToWorld, out var toLocal))
            return;

        foreach (ref var vertex in CollectionsMarshal.AsSpan(into.Vertices))
            vertex = Vector3.Transform(vertex, toLocal);
        foreach (ref var normal in CollectionsMarshal.AsSpan(into.Normals))
            normal = Vector3.TransformNormal(normal, toLocal);
        into.Apply();
    }

    protected internal override void Draw(DrawList list)
    {
        if (Mesh == null)
            return;

        var toWorld = Bones.Count > 0 ? Matrix4x4.Identity : Transform.ToWorld;
        var shown = InOwnColors(ShownMesh);
        if (MayBeCoarser && shown.Coarser != null)
            shown = shown.For(UnseenPixels * list.PixelAt(toWorld.Translation) / LargestScale(toWorld));
        list.Shadows = (CastsShadows ? Shadows.Cast : 0) | (ReceivesShadows ? Shadows.Receive : 0);
        for (var i = 0; i < shown.SubMeshes.Count; i++)
            list.Add(shown, i, Materials.Count > 0 ? Materials[Math.Min(i, Materials.Count - 1)] : UsualMaterial, toWorld);
        list.Shadows = default;
    }

    private static float LargestScale(in Matrix4x4 matrix) =>
        MathF.Sqrt(MathF.Max(matrix.X.LengthSquared(), MathF.Max(matrix.Y.LengthSquared(), matrix.Z.LengthSquared())));

    private Mesh InOwnColors(Mesh mesh)
    {
        if (Dye == null || mesh.Dyes == null)
            return mesh;

        if (dyed is not { } last || !ReferenceEquals(last.Mesh, mesh) || last.Version != Dye.Version || last.Made.IsDestroyed)
            dyed = last = (mesh, Dye.Version, mesh.Dyes.Dye(mesh, Dye.Colors));
        last.Made.LastSeen = Time.Frame;
        return last.Made;
    }

    private bool SameWeights() =>
        CollectionsMarshal.AsSpan(bentWeights).SequenceEqual(CollectionsMarshal.AsSpan(BlendWeights));

    private void Bend()
    {
        if (bent == null || bentFrom != (Mesh, Mesh!.Version))
        {
            if (bent == null)
                bent = new Mesh();
            bent.CopyFrom(Mesh!);
            bentFrom = (Mesh, Mesh!.Version);
        }

        bentWeights.Clear();
        bentWeights.AddRange(BlendWeights);
        var vertices = CollectionsMarshal.AsSpan(bent.Vertices);
        CollectionsMarshal.AsSpan(Mesh.Vertices).CopyTo(vertices);
        for (var shape = 0; shape < Math.Min(BlendWeights.Count, Mesh.BlendShapes.Count); shape++)
        {
            var weight = BlendWeights[shape];
            var moves = Mesh.BlendShapes[shape].Moves;
            for (var i = 0; weight != 0 && i < vertices.Length; i++)
                vertices[i] += moves[i] * weight;
        }

        if (Bones.Count > 0)
            FollowBones(vertices, CollectionsMarshal.AsSpan(bent.Normals));
        else if (bent.Normals.Count > 0)
            Shade(bent);
        bent.Apply();
    }

    /// <summary>Works out the normals, but those of outlines stay without length.</summary>
    private void Shade(Mesh changed)
    {
        changed.RecalculateNormals();
        for (var i = 0; i < changed.Normals.Count; i++)
            if (Mesh!.Normals[i] == Vector3.Zero)
                changed.Normals[i] = Vector3.Zero;
    }

    private void FollowBones(Span<Vector3> vertices, Span<Vector3> normals)
    {
        Span<Matrix4x4> bones = stackalloc Matrix4x4[Math.Min(Bones.Count, 256)];
        for (var i = 0; i < bones.Length; i++)
            bones[i] = (i < Mesh!.BonePoses.Count ? Mesh.BonePoses[i] : Matrix4x4.Identity) * Bones[i].ToWorld;

        for (var i = 0; i < Math.Min(vertices.Length, Mesh!.BoneWeights.Count); i++)
        {
            var weights = Mesh.BoneWeights[i];
            var pose = (bones[weights.Bone0] * weights.Weight0) + (bones[weights.Bone1] * weights.Weight1)
                + (bones[weights.Bone2] * weights.Weight2) + (bones[weights.Bone3] * weights.Weight3);
            vertices[i] = Vector3.Transform(vertices[i], pose);
            if (i < normals.Length)
                normals[i] = Vector3.TransformNormal(Mesh.Normals[i], pose);
        }
    }
}
