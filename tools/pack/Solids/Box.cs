using System.Numerics;

namespace Pack.Solids;

/// <summary>A box whose edges and corners are rounded.</summary>
internal static class Box
{
    private static readonly (Vector3 Right, Vector3 Up, Vector3 Front)[] faces =
    [
        (Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ), (Vector3.UnitX, Vector3.UnitY, -Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitY, Vector3.UnitX), (Vector3.UnitZ, Vector3.UnitY, -Vector3.UnitX),
        (Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY), (Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitY),
    ];

    public static Surface Of(Vector3 size, float bevel, Fineness fineness)
    {
        var surface = new Surface();
        var core = (size / 2) - new Vector3(bevel);
        var bends = Bends(bevel > 0 ? fineness.Steps(bevel, MathF.PI / 4) : 0);
        foreach (var (right, up, front) in faces)
        {
            var first = surface.Positions.Count;
            foreach (var (rise, top) in bends)
                foreach (var (lean, side) in bends)
                {
                    var normal = Vector3.Normalize(front + (right * lean) + (up * rise));
                    surface.Add(((front + (right * side) + (up * top)) * core) + (normal * bevel), normal);
                }

            surface.Weave(first, bends.Count, bends.Count);
        }

        return surface;
    }

    // How far the normals of a face lean over, from one of its edges to the other, and on which side they stand.
    private static List<(float Lean, float Side)> Bends(int steps)
    {
        var bends = new List<(float, float)>();
        for (var i = steps; i >= 0; i--)
            bends.Add((-MathF.Tan(MathF.PI / 4 * i / Math.Max(1, steps)), -1));
        for (var i = 0; i <= steps; i++)
            bends.Add((MathF.Tan(MathF.PI / 4 * i / Math.Max(1, steps)), 1));
        return bends;
    }
}
