using Engine;

namespace War.Game;

/// <summary>A grid of free and blocked cells, and the tiles that show them. A tile's name tells its cell: "3_7".</summary>
public sealed class GameManager : Component
{
    public const int version = 1;

    public int gridWidth;
    public int gridHeight;

    /// <summary>Cells of 0 are free.</summary>
    [NotStored]
    public int[,] mazeArray = new int[0, 0];

    private readonly List<Transform> allMapTile = [];

    /// <summary>Frees all cells.</summary>
    public void InitMazeArray() => mazeArray = new int[gridWidth, gridHeight];

    /// <param name="mapTileRoot">The parent of tiles.</param>
    public void AddMapTile(Transform mapTileRoot) => allMapTile.Add(mapTileRoot);

    public void ClearMapTile() => allMapTile.Clear();

    /// <param name="canReach">0 frees the cell, anything else blocks it.</param>
    public void SetReachable(int x, int y, int canReach)
    {
        mazeArray[x, y] = canReach;
        var key = KeyOf(x, y);
        var tile = GetTargetMapGrid(key);
        if (tile == null)
            return;

        var grid = tile.Find<MapGrid>();
        if (grid != null)
            grid.isWall = canReach;
        else
            Log.Error($"MapGrid Error , X_Y : {key}");
    }

    /// <param name="index">The tile's name.</param>
    public Transform? GetTargetMapGrid(string index)
    {
        if (allMapTile.Count == 0)
            return null;

        foreach (var root in allMapTile)
        {
            var tile = root != null ? root.Object.FindChild(index) : null;
            if (tile != null)
                return tile.Transform;
        }

        Log.Error($"Searching Grid Error , X_Y : {index} , mapTileCount : {allMapTile.Count} ");
        return null;
    }

    internal static string KeyOf(int x, int y) => $"{x}_{y}";
}
