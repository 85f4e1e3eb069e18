using System.Numerics;

namespace Pack.Solids;

/// <summary>Where a piece and its copies stand in the group that holds them.</summary>
internal static class Placing
{
    public static IEnumerable<(Matrix4x4 Place, bool Mirrored)> Copies(Piece piece)
    {
        var scale = piece.Scale is [var x, var y, var z] ? new Vector3(x, y, z) : new Vector3(piece.Scale[0]);
        var place = Matrix4x4.CreateScale(scale) * Moved(piece.Turn, piece.At);
        foreach (var row in Rows(piece.Repeat))
            foreach (var (mirror, mirrored) in Mirrors(piece.Mirror))
                yield return (place * row * mirror, mirrored);
    }

    private static IEnumerable<Matrix4x4> Rows(Repeat? repeat)
    {
        var place = Matrix4x4.Identity;
        for (var i = 0; i < (repeat?.Count ?? 1); i++)
        {
            yield return place;
            place *= Moved(repeat?.Turn ?? default, repeat?.At ?? default);
        }
    }

    // Each axis named doubles what the axes before it made.
    private static IEnumerable<(Matrix4x4, bool)> Mirrors(string axes)
    {
        IEnumerable<(Matrix4x4, bool)> mirrors = [(Matrix4x4.Identity, false)];
        foreach (var axis in axes)
        {
            var flip = Matrix4x4.CreateScale(axis == 'x' ? -1 : 1, axis == 'y' ? -1 : 1, axis == 'z' ? -1 : 1);
            mirrors = mirrors.Concat(mirrors.Select(mirror => (mirror.Item1 * flip, mirror.Item2 || axis == 'x'))).ToList();
        }

        return mirrors;
    }

    /// <summary>Turned by degrees about z, then x, then y.</summary>
    public static Matrix4x4 Turned(Vector3 degrees)
    {
        var turn = degrees * (MathF.PI / 180);
        return Matrix4x4.CreateRotationZ(turn.Z) * Matrix4x4.CreateRotationX(turn.X) * Matrix4x4.CreateRotationY(turn.Y);
    }

    /// <summary>A turn by degrees about axes that are turned, scaled or mirrored themselves.</summary>
    public static Quaternion TurnedIn(Matrix4x4 axes, Vector3 degrees)
    {
        if (degrees == Vector3.Zero || !Matrix4x4.Invert(axes, out var back))
            return Quaternion.Identity;
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(back * Turned(degrees) * axes));
    }

    private static Matrix4x4 Moved(Vector3 degrees, Vector3 by) => Turned(degrees) * Matrix4x4.CreateTranslation(by);
}
