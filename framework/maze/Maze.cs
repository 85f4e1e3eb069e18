namespace War.Game;

/// <summary>A cell that a search has come to.</summary>
public sealed class Point(int x, int y)
{
    public Point? ParentPoint { get; set; }

    public int X { get; set; } = x;

    public int Y { get; set; } = y;

    /// <summary>The cost from the start.</summary>
    public int G { get; set; }

    /// <summary>The least cost to the end.</summary>
    public int H { get; set; }

    public int F { get; set; }

    public void CalcF() => F = G + H;
}

/// <summary>Finds the shortest way through a grid, from cell to neighbouring cell. Cells of 0 are free. Each search needs a new one.</summary>
public sealed class Maze(int[,] maze)
{
    public const int STEP = 10;

    private readonly HashSet<(int X, int Y)> closed = []; // the cells of CloseList, which is long in the end

    public int[,] MazeArray => maze;

    public List<Point> OpenList { get; } = new(maze.Length);

    public List<Point> CloseList { get; } = new(maze.Length);

    /// <param name="IsIgnoreCorner">Has no effect: there are no ways across corners.</param>
    /// <returns>The end, whose parents lead back to the start; null if there is no way.</returns>
    public Point? FindPath(Point start, Point end, bool IsIgnoreCorner)
    {
        OpenList.Add(start);
        while (OpenList.Count > 0)
        {
            var from = ListHelper.MinPoint(OpenList);
            OpenList.Remove(from);
            CloseList.Add(from);
            foreach (var next in SurrroundPoints(from, IsIgnoreCorner))
                Reach(next, from, end);
            if (ListHelper.Get(OpenList, end) is { } found)
                return found;
        }

        return null;
    }

    public List<Point> SurrroundPoints(Point point, bool IsIgnoreCorner)
    {
        var points = new List<Point>(9);
        for (var x = Math.Max(point.X - 1, 0); x <= point.X + 1 && x < maze.GetLength(0); x++)
            for (var y = Math.Max(point.Y - 1, 0); y <= point.Y + 1 && y < maze.GetLength(1); y++)
                if (CanReach(point, x, y, IsIgnoreCorner))
                    ListHelper.Add(points, x, y);
        return points;
    }

    public bool CanReach(Point start, int x, int y, bool IsIgnoreCorner) =>
        maze[x, y] == 0 && Math.Abs(x - start.X) + Math.Abs(y - start.Y) == 1 && !IsClosed(x, y);

    private bool IsClosed(int x, int y)
    {
        for (var i = closed.Count; i < CloseList.Count; i++)
            closed.Add((CloseList[i].X, CloseList[i].Y));
        return closed.Contains((x, y));
    }

    private void Reach(Point next, Point from, Point end)
    {
        var known = ListHelper.Get(OpenList, next);
        var point = known ?? next;
        if (known != null && from.G + STEP >= known.G)
            return;

        point.ParentPoint = from;
        point.G = from.G + STEP;
        if (known == null)
        {
            point.H = STEP * (Math.Abs(next.X - end.X) + Math.Abs(next.Y - end.Y));
            OpenList.Add(next);
        }

        point.CalcF();
    }
}

/// <summary>Points in lists are the same if they are the same cell.</summary>
public static class ListHelper
{
    public static bool Exists(List<Point> points, Point point) => Exists(points, point.X, point.Y);

    public static bool Exists(List<Point> points, int x, int y) => Find(points, x, y) != null;

    public static Point? Get(List<Point> points, Point point) => Find(points, point.X, point.Y);

    public static void Add(List<Point> points, int x, int y) => points.Add(new Point(x, y));

    /// <summary>The first of those with the lowest F.</summary>
    public static Point MinPoint(List<Point> points) => points.MinBy(static point => point.F) ?? throw new ArgumentException("There are no points.");

    private static Point? Find(List<Point> points, int x, int y)
    {
        foreach (var point in points)
            if (point.X == x && point.Y == y)
                return point;
        return null;
    }
}
