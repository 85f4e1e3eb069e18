using System.Numerics;

namespace YvexViziDiva;

/// <summary>A place on the grid, or a way from one to another: x to the right, y up.</summary>
public readonly record struct Cell(int X, int Y)
{
    public static readonly Cell Up = new(0, 1);
    public static readonly Cell Down = new(0, -1);
    public static readonly Cell Left = new(-1, 0);
    public static readonly Cell Right = new(1, 0);

    /// <summary>All four, in the order in which sides are looked at.</summary>
    public static readonly Cell[] Directions = [Down, Left, Up, Right];

    public static Cell operator +(Cell a, Cell b) => new(a.X + b.X, a.Y + b.Y);

    public static Cell operator -(Cell a, Cell b) => new(a.X - b.X, a.Y - b.Y);

    /// <summary>The cell around a point of the world.</summary>
    public static Cell At(Vector3 point) => new((int)MathF.Round(point.X), (int)MathF.Round(point.Y));

    public Cell Below(int depth) => new(X, Y - depth);

    public Vector3 ToWorld(float depth = 0) => new(X, Y, depth);

    public override string ToString() => $"({X}, {Y})";
}
