using System.Numerics;
using Engine;

namespace Showcase.Drawing;

/// <summary>A flat piece of ground, one unit large, that takes shadows and throws none.</summary>
public sealed class Ground : Component
{
    public Color Color = Color.White;

    protected override void OnCreate()
    {
        var mesh = new Mesh();
        foreach (var corner in (Vector3[])[new(-1, 0, -1), new(-1, 0, 1), new(1, 0, 1), new(1, 0, -1)])
        {
            mesh.Vertices.Add(corner / 2);
            mesh.Normals.Add(Vector3.UnitY);
            mesh.Colors.Add(Color);
        }

        mesh.Triangles.AddRange([0, 1, 2, 2, 3, 0]);
        mesh.Apply();
        var renderer = Add<MeshRenderer>();
        (renderer.Mesh, renderer.CastsShadows) = (mesh, false);
    }
}
