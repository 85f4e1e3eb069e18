using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>The ground on which things lie: a ring of triangles, whose inner edge goes wherever the hole is.</summary>
public sealed class Ring : HolePart
{
    public float radius = 10;
    public float innerRadius = 0.035f;
    public int segments = 20;

    private readonly Mesh mesh = new();
    private Vector3 hole;
    private float size = 1;

    /// <summary>Opens the ground at a place, in steps of the inner radius.</summary>
    public void Open(Vector3 place, float scale)
    {
        (hole, size) = (place, scale);
        if (mesh.Vertices.Count != segments * 2)
        {
            Build();
            return;
        }

        for (var i = 0; i < segments; i++)
            mesh.Vertices[i] = CornerOf(i);
        mesh.Apply();
    }

    protected override void OnCreate()
    {
        Manager.ring = this;
        Build();
        Get<MeshCollider3D>().Mesh = mesh;
    }

    private Vector3 CornerOf(int i) => hole + (DirectionOf(i) * innerRadius * size);

    private Vector3 DirectionOf(int i)
    {
        var (sin, cos) = MathF.SinCos(-i * MathF.Tau / segments);
        return new Vector3(cos, 0, sin);
    }

    private void Build()
    {
        segments = Math.Max(3, segments);
        mesh.Clear();
        for (var i = 0; i < segments; i++)
            mesh.Vertices.Add(CornerOf(i));
        for (var i = 0; i < segments; i++)
            mesh.Vertices.Add(DirectionOf(i) * radius);
        for (var i = 0; i < segments; i++)
        {
            var next = (i + 1) % segments;
            mesh.Triangles.AddRange([i, segments + i, segments + next, i, segments + next, next]);
        }

        mesh.Apply();
    }
}
