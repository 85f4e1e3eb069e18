using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// Has the shape of a mesh, and follows its changes. A hollow one is a surface that holds others up on its front side; what
/// can be pushed around has to be solid, and is in any case.
/// </summary>
public sealed class MeshCollider3D : Collider3D
{
    private readonly Dictionary<JTriangle, RigidBodyShape> faces = []; // of a hollow one
    private readonly List<JTriangle> triangles = [];
    private readonly HashSet<JTriangle> kept = [];
    private readonly HashSet<RigidBodyShape> gone = [];
    private Mesh? mesh;
    private bool isSolid;
    private int version;
    private bool isSame = true; // but for the mesh's content

    [Stored]
    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            if (ReferenceEquals(mesh, value)) // a destroyed one equals null
                return;

            mesh = value;
            ChangeMesh();
        }
    }

    /// <summary>Whether it is filled, and has no dents.</summary>
    [Stored]
    public bool IsSolid
    {
        get => isSolid;
        set => Set(ref isSolid, value);
    }

    private bool IsHollow => !isSolid && (Body == null || !Body.IsMovable);

    internal override void Change()
    {
        isSame = false;
        base.Change();
    }

    /// <summary>Takes over what has been done to the mesh.</summary>
    internal void FollowMesh()
    {
        if (mesh != null && mesh.Version != version)
            ChangeMesh();
    }

    private protected override void Describe(ShapeBuilder3D shapes)
    {
        isSame = true;
        faces.Clear();
        if (mesh == null)
            return;

        version = mesh.Version;
        if (IsHollow)
        {
            shapes.GetTriangles(mesh, Offset, triangles);
            foreach (var face in MakeFaces())
                shapes.Add(face);
        }
        else
        {
            shapes.AddHull(mesh.Vertices, Offset);
        }
    }

    /// <summary>A ground that is dug up in each frame keeps the triangles that haven't changed: it is quicker, and nothing on them stirs.</summary>
    private protected override bool Renew()
    {
        if (!isSame || !IsHollow || mesh == null)
            return false;

        version = mesh.Version;
        Physics3D.Shapes.Begin(Fit);
        Physics3D.Shapes.GetTriangles(mesh, Offset, triangles);
        kept.Clear();
        foreach (var triangle in triangles)
            kept.Add(triangle);
        RemoveFaces();
        triangles.RemoveAll(triangle => faces.ContainsKey(triangle));
        foreach (var face in MakeFaces())
            Add(face);
        return true;
    }

    private void ChangeMesh()
    {
        var wasSame = isSame;
        Change();
        isSame = wasSame;
    }

    private void RemoveFaces()
    {
        gone.Clear();
        foreach (var (triangle, face) in faces)
        {
            if (kept.Contains(triangle))
                continue;

            faces.Remove(triangle);
            gone.Add(face);
        }

        if (gone.Count > 0)
            Remove(gone);
    }

    private IEnumerable<RigidBodyShape> MakeFaces()
    {
        if (triangles.Count == 0)
            yield break;

        var shared = new TriangleMesh(triangles, true);
        for (var i = 0; i < shared.Indices.Length; i++)
        {
            var (a, b, c) = (shared.Indices[i].IndexA, shared.Indices[i].IndexB, shared.Indices[i].IndexC);
            var face = new Face(shared, i);
            if (faces.TryAdd(new JTriangle(shared.Vertices[a], shared.Vertices[b], shared.Vertices[c]), face))
                yield return face;
        }
    }

    /// <summary>A triangle whose edges count for rays; the library's lets them through between two.</summary>
    private sealed class Face(TriangleMesh mesh, int index) : TriangleShape(mesh, index)
    {
        private const float Seam = 1e-5f;

        public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float distance)
        {
            normal = default;
            distance = 0;
            ref readonly var triangle = ref Mesh.Indices[Index];
            if (JVector.Dot(direction, triangle.Normal) >= 0)
                return false;

            var corner = Mesh.Vertices[triangle.IndexA];
            var (first, second) = (Mesh.Vertices[triangle.IndexB] - corner, Mesh.Vertices[triangle.IndexC] - corner);
            var across = JVector.Cross(direction, second);
            var size = JVector.Dot(first, across);
            if (MathF.Abs(size) < 1e-12f)
                return false;

            var way = origin - corner;
            var u = JVector.Dot(way, across) / size;
            var side = JVector.Cross(way, first);
            var v = JVector.Dot(direction, side) / size;
            if (u < -Seam || v < -Seam || u + v > 1 + Seam)
                return false;

            distance = JVector.Dot(second, side) / size;
            normal = triangle.Normal;
            return distance >= 0;
        }
    }
}
