using System.Numerics;
using Engine;

namespace War.Game;

/// <summary>Tells the way that a player takes over the tiles of a map.</summary>
public sealed class PathFindingPlayer : Component
{
    public GameManager Game = null!;

    /// <summary>The player's number, for the handler.</summary>
    public int index;

    [NotStored]
    public PathHandler? pathHandle;

    /// <param name="positions">Where the tiles of the whole way are in the world.</param>
    /// <param name="realPositions">The cells up to the first event.</param>
    public delegate void PathHandler(int index, List<Vector3> positions, List<Vector2> realPositions);

    public int iType
    {
        get => index;
        set => index = value;
    }

    /// <summary>Calls the handler with the way between two cells. Without one, the lists are empty.</summary>
    public void GetPathRoute(Vector2 srcPos, Vector2 desPos)
    {
        var path = new List<Point>();
        for (var point = new Maze(Game.mazeArray).FindPath(CellAt(srcPos), CellAt(desPos), IsIgnoreCorner: true); point != null; point = point.ParentPoint)
            path.Add(point);
        path.Reverse();

        var tiles = path.ConvertAll(point => Game.GetTargetMapGrid(GameManager.KeyOf(point.X, point.Y)));
        var positions = tiles.FindAll(static tile => tile != null).ConvertAll(static tile => tile!.Position);
        pathHandle?.Invoke(index, positions, CheckEvents(path, tiles));
    }

    protected override void OnDestroy() => pathHandle = null;

    private static Point CellAt(Vector2 place) => new(checked((int)MathF.Round(place.X)), checked((int)MathF.Round(place.Y)));

    private static List<Vector2> CheckEvents(List<Point> path, List<Transform?> tiles)
    {
        var cells = new List<Vector2>();
        for (var i = 0; i < path.Count; i++)
        {
            var tile = tiles[i];
            var grid = tile != null ? tile.Find<MapGrid>() : null;
            if (grid == null)
                continue;
            if (i > 0 && grid.eventSid != 0)
                break;

            cells.Add(new Vector2(path[i].X, path[i].Y));
            if (Array.Exists(grid.autoEventSid, static id => id != 0))
                break;
        }

        return cells;
    }
}
