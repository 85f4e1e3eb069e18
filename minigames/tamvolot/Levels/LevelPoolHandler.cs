using Engine;

namespace TamvoLot;

/// <summary>The pools of cars and obstacles, one for each kind.</summary>
public static class LevelPoolHandler
{
    private const int StartCount = 5;

    private static readonly Dictionary<Obstacle, Pool> obstaclePools = [];
    private static readonly Dictionary<MovableObject, Pool> movablePools = [];

    private static LevelDatabase Kinds => GameController.instance.levelDatabase;

    public static void InitPools()
    {
        InitObstaclePools();
        InitMovablePools();
    }

    public static void InitObstaclePools()
    {
        for (var i = 0; i < Kinds.ObstaclesCount; i++)
        {
            var template = GameController.EnvironmentSkinProduct!.ObstacleModels[i].obstacleTemplate;
            obstaclePools[Kinds.GetObstacle(i)] = new Pool($"Obstacle_{i}", template, StartCount, LevelController.PoolHolder);
        }
    }

    public static void InitMovablePools()
    {
        foreach (var kind in Kinds.movableObjects)
        {
            var template = kind.MovableTemplate;
            if (template == null)
                Log.Error($"The car skin {GameController.CarsSkinId} has nothing at {kind.index}.");
            else
                movablePools[kind] = new Pool($"Movable_{kind.size.X}x{kind.size.Y}", template, StartCount, LevelController.PoolHolder);
        }
    }

    public static Pool GetObstaclePool(Obstacle obstacle) => obstaclePools[obstacle];

    public static Pool GetMovablePool(MovableObject movable) => movablePools[movable];

    public static void ReturnObstaclesToPool()
    {
        foreach (var pool in obstaclePools.Values)
            pool.ReturnAll();
    }

    public static void ReturnMovablesToPool()
    {
        foreach (var pool in movablePools.Values)
            pool.ReturnAll();
    }

    public static void ReturnEverythingToPool()
    {
        ReturnObstaclesToPool();
        ReturnMovablesToPool();
    }

    public static void ResetObstaclesSkinPools()
    {
        DeleteObstaclePools();
        InitObstaclePools();
    }

    public static void DeleteObstaclePools() => Delete(obstaclePools);

    public static void DeleteMovablesPools() => Delete(movablePools);

    private static void Delete<T>(Dictionary<T, Pool> pools) where T : notnull
    {
        foreach (var pool in pools.Values)
            pool.Delete();
        pools.Clear();
    }
}
