using System.Numerics;
using Engine;

namespace orvikgreedysnake;

/// <summary>The outline of a tube: one point more than it has segments, so that the last one closes it.</summary>
public sealed class RopeSection : DataAsset
{
    public List<Vector2> vertices = [];

    public int Segments => vertices.Count - 1;
}

/// <summary>Draws a tube along a chain of bodies, the first of which is the head.</summary>
[Needs(typeof(MeshRenderer))]
public sealed class Sankrender : Component
{
    public RopeSection? section;
    public Vector2 uvScale = Vector2.One;
    public float uvAnchor;
    public float thicknessScale = 0.8f;

    [NotStored]
    public List<Body3D> allrig = [];

    [NotStored]
    public Mesh? extrudedMesh;

    /// <summary>Gives the chain a new head.</summary>
    public void ShuaXiRig(SceneObject a) => allrig.Insert(0, a.Get<Body3D>());

    /// <summary>Takes the head off.</summary>
    public void ShanChuRig()
    {
        if (allrig.Count > 0)
            allrig.RemoveAt(0);
    }

    protected override void OnStart() => allrig = Object.FindAll<Body3D>(In.Children);

    protected override void OnUpdate()
    {
        allrig.RemoveAll(static body => body == null);
        if (section == null || allrig.Count == 0)
            return;

        if (extrudedMesh == null)
            Get<MeshRenderer>().Mesh = extrudedMesh = new Mesh();
        extrudedMesh.Vertices.Clear();
        extrudedMesh.Normals.Clear();
        extrudedMesh.Uv.Clear();
        extrudedMesh.Triangles.Clear();
        AddRings(extrudedMesh, section);
        AddTriangles(extrudedMesh.Triangles, section.Segments);
        extrudedMesh.Apply();
    }

    private void AddRings(Mesh mesh, RopeSection section)
    {
        var length = allrig[0].Transform.LocalScale.X * allrig.Count;
        var v = -uvAnchor * uvScale.Y * length;
        for (var i = 0; i < allrig.Count; i++)
        {
            var place = allrig[i].Transform;
            var way = Vector3.Distance(place.Position, allrig[Math.Max(i - 1, 0)].Transform.Position);
            for (var j = 0; j <= section.Segments; j++)
            {
                var point = section.vertices[j];
                var offset = place.LocalScale.Z * thicknessScale * ((point.X * place.Up) - (point.Y * place.Right));
                v += uvScale.Y * way / length;
                mesh.Vertices.Add(place.Position + offset);
                mesh.Normals.Add(offset);
                mesh.Uv.Add(new Vector2(j / (float)section.Segments * uvScale.X, v));
            }
        }
    }

    private void AddTriangles(List<int> triangles, int segments)
    {
        var ring = segments + 1;
        for (var i = 0; i < allrig.Count - 1; i++)
            for (var j = 0; j < segments; j++)
            {
                var (here, next) = ((i * ring) + j, ((i + 1) * ring) + j);
                triangles.AddRange([here, next, here + 1, here + 1, next, next + 1]);
            }
    }
}
