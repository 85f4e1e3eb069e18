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

/// <summary>A plain box, one unit large.</summary>
public sealed class Block : Component
{
    public Color Color = Color.White;

    protected override void OnCreate()
    {
        var mesh = new Mesh();
        foreach (var turn in (Vector3[])[new(0, 0, 0), new(0, 90, 0), new(0, 180, 0), new(0, 270, 0), new(90, 0, 0), new(-90, 0, 0)])
        {
            var toSide = Matrix4x4.CreateFromQuaternion(Euler.ToRotation(turn));
            var first = mesh.Vertices.Count;
            foreach (var corner in (Vector3[])[new(-0.5f, -0.5f, -0.5f), new(-0.5f, 0.5f, -0.5f), new(0.5f, 0.5f, -0.5f), new(0.5f, -0.5f, -0.5f)])
            {
                mesh.Vertices.Add(Vector3.Transform(corner, toSide));
                mesh.Normals.Add(Vector3.TransformNormal(-Vector3.UnitZ, toSide));
                mesh.Colors.Add(Color);
            }

            mesh.Triangles.AddRange([first, first + 1, first + 2, first + 2, first + 3, first]);
        }

        mesh.Apply();
        Add<MeshRenderer>().Mesh = mesh;
    }
}

/// <summary>Turns about its own upright axis.</summary>
public sealed class Turns : Component
{
    public float Speed = 30; // degrees a second

    protected override void OnUpdate() => Transform.Angles += new Vector3(0, Speed * Time.Step, 0);
}
