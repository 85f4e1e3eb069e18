using System.Numerics;
using Engine;

namespace Showcase.Diagnostics;

/// <summary>A round floor, one unit wide, whose second UVs span the circle.</summary>
public sealed class Disc : Component
{
    private const int Corners = 48;

    public Color Color = Color.White;

    protected override void OnCreate()
    {
        var mesh = new Mesh();
        Add(mesh, Vector2.Zero);
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            Add(mesh, new Vector2(cos, sin) / 2);
            mesh.Triangles.AddRange([0, ((i + 1) % Corners) + 1, i + 1]);
        }

        mesh.Apply();
        Get<MeshRenderer>().Mesh = mesh;
    }

    private void Add(Mesh mesh, Vector2 point)
    {
        mesh.Vertices.Add(new Vector3(point.X, 0, point.Y));
        mesh.Normals.Add(Vector3.UnitY);
        mesh.Colors.Add(Color);
        mesh.SecondUv.Add(point + new Vector2(0.5f));
    }
}
