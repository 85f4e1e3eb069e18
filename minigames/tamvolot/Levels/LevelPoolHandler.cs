using Engine;

namespace TamvoLot;

/// <summary>The pools of cars and obstacles, one for each kind.</summary>
public static class LevelPoolHandler
{
    private const int StartCount = 5;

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
            Now.ObstaclePools[Kinds.GetObstacle(i)] = new Pool($"Obstacle_{i}", template, StartCount, LevelController.PoolHolder);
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
                Now.MovablePools[kind] = new Pool($"Movable_{kind.size.X}x{kind.size.Y}", template, StartCount, LevelController.PoolHolder);
        }
    }

    public static Pool GetObstaclePool(Obstacle obstacle) => Now.ObstaclePools[obstacle];

    public static Pool GetMovablePool(MovableObject movable) => Now.MovablePools[movable];

    public static void ReturnObstaclesToPool()
    {
        foreach (var pool in Now.ObstaclePools.Values)
            pool.ReturnAll();
    }

    public static void ReturnMovablesToPool()
    {
        foreach (var pool in Now.MovablePools.Values)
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

    public static void DeleteObstaclePools() => Delete(Now.ObstaclePools);

    public static void DeleteMovablesPools() => Delete(Now.MovablePools);

    private static void Delete<T>(Dictionary<T, Pool> pools) where T : notnull
    {
        foreach (var pool in pools.Values)
            pool.Delete();
        pools.Clear();
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public readonly Dictionary<Obstacle, Pool> ObstaclePools = [];
        public readonly Dictionary<MovableObject, Pool> MovablePools = [];
    }
}
