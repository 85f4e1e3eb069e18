using System.Numerics;
using Engine;

namespace Races;

/// <summary>Makes round wooden bars of drawn lines, with the outline that all solids have.</summary>
public static class DrawnBar
{
    private const int Sides = 7;
    private const int CapRings = 1; // of each round end: wheels have many bars
    private const float OutlineWidth = 0.025f;

    /// <summary>Adds a bar that is seen from its right side: x runs along z. After the last one, <see cref="Mesh.Apply"/> is due.</summary>
    public static void Add(Mesh mesh, Bar bar, float radius, Color color, Color edge)
    {
        if (bar.From == bar.To)
            return;

        var (from, to) = (new Vector3(0, bar.From.Y, bar.From.X), new Vector3(0, bar.To.Y, bar.To.X));
        AddCapsule(mesh, from, to, radius, color, isShell: false);
        AddCapsule(mesh, from, to, radius + OutlineWidth, edge, isShell: true);
    }

    /// <param name="isShell">Seen from within: what shows of it round the bar is the outline.</param>
    private static void AddCapsule(Mesh mesh, Vector3 from, Vector3 to, float radius, Color color, bool isShell)
    {
        var along = Vector3.Normalize(to - from);
        var other = Vector3.Cross(along, Vector3.UnitX);
        var first = mesh.Vertices.Count;
        for (var ring = 0; ring < 2 * (CapRings + 1); ring++)
        {
            var isStart = ring <= CapRings;
            var lean = MathF.PI / 2 * (isStart ? ring - CapRings : ring - CapRings - 1) / CapRings;
            var (outwards, across) = MathF.SinCos(lean);
            for (var side = 0; side <= Sides; side++)
            {
                var (sine, cosine) = MathF.SinCos(MathF.Tau * side / Sides);
                var normal = (((Vector3.UnitX * cosine) + (other * sine)) * across) + (along * outwards);
                mesh.Vertices.Add((isStart ? from : to) + (normal * radius));
                mesh.Normals.Add(isShell ? -normal : normal);
                mesh.Colors.Add(color);
            }
        }

        for (var ring = 0; ring < (2 * CapRings) + 1; ring++)
        {
            for (var side = 0; side < Sides; side++)
            {
                var corner = first + (ring * (Sides + 1)) + side;
                AddQuad(mesh.Triangles, corner, corner + 1, corner + Sides + 1, corner + Sides + 2, isShell);
            }
        }
    }

    private static void AddQuad(List<int> triangles, int a, int b, int c, int d, bool isShell) =>
        triangles.AddRange(isShell ? [a, c, b, b, c, d] : [a, b, c, b, d, c]);
}
