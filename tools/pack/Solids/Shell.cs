using System.Numerics;

namespace Pack.Solids;

/// <summary>A surface grown on all sides and turned inside out, so that only its far side shows, as a rim.</summary>
internal static class Shell
{
    public static Surface Around(Surface surface, float width)
    {
        var shell = new Surface();
        var corners = new Dictionary<(int, int, int), int>();
        var joined = surface.Positions.Select(position => Join(shell, corners, position)).ToArray();
        var sides = surface.Normals.Zip(joined).Distinct().ToLookup(side => side.Second, side => side.First);
        for (var i = 0; i < shell.Normals.Count; i++)
            shell.Normals[i] = Outwards(sides[i]);

        // It stays above what the surface stands on, where it shows as a line round the foot.
        var foot = surface.Positions.Min(position => position.Y) + (width * 0.1f);
        for (var i = 0; i < shell.Positions.Count; i++)
        {
            var grown = shell.Positions[i] + (shell.Normals[i] * width);
            shell.Positions[i] = grown with { Y = MathF.Max(grown.Y, foot) };
        }

        foreach (var triangle in surface.Triangles.Chunk(3))
            shell.Triangles.AddRange([joined[triangle[0]], joined[triangle[2]], joined[triangle[1]]]);
        return shell;
    }

    // Sharp corners move further, so that the line is as wide along straight edges as round ones.
    private static Vector3 Outwards(IEnumerable<Vector3> normals)
    {
        var middle = Vector3.Normalize(normals.Aggregate(Vector3.Add));
        return middle / MathF.Max(0.57f, normals.Min(normal => Vector3.Dot(normal, middle)));
    }

    // Corners that meet in one point stay together.
    private static int Join(Surface shell, Dictionary<(int, int, int), int> corners, Vector3 position)
    {
        var (x, y, z) = (position.X * 2000, position.Y * 2000, position.Z * 2000);
        var key = ((int)MathF.Round(x), (int)MathF.Round(y), (int)MathF.Round(z));
        return corners.TryGetValue(key, out var corner) ? corner : corners[key] = shell.Add(position, Vector3.Zero);
    }
}
