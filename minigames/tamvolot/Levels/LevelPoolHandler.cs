using Engine;

namespace TamvoLot;

/// <summary>The pools of cars and obstacles, one for each kind.</summary>
public static class LevelPoolHandler
{
    private static LevelDatabase Kinds => GameController.instance.levelDatabase;

    public static void InitPools()
    {
        InitObstaclePools();
        InitMovablePools();
    }

    public static void InitObstaclePools()
    {
        for (var i = 0; i < Kinds.ObstaclesCount; i++)
            Now.Obstacles.Add(Kinds.GetObstacle(i), GameController.EnvironmentSkinProduct!.ObstacleModels[i].obstacleTemplate);
    }

    public static void InitMovablePools()
    {
        foreach (var kind in Kinds.movableObjects)
        {
            var template = kind.MovableTemplate;
            if (template == null)
                Log.Error($"The car skin {GameController.CarsSkinId} has nothing at {kind.index}.");
            else
                Now.Movables.Add(kind, template);
        }
    }

    public static CopyPool GetObstaclePool(Obstacle obstacle) => Now.Obstacles.Pools[obstacle];

    public static CopyPool GetMovablePool(MovableObject movable) => Now.Movables.Pools[movable];

    public static void ReturnObstaclesToPool() => Now.Obstacles.ReturnAll();

    public static void ReturnMovablesToPool() => Now.Movables.ReturnAll();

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

    public static void DeleteObstaclePools() => Now.Obstacles.Delete();

    public static void DeleteMovablesPools() => Now.Movables.Delete();

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public readonly Family<Obstacle> Obstacles = new();
        public readonly Family<MovableObject> Movables = new();
    }

    private sealed class Family<T> where T : notnull
    {
        private const int StartCount = 5;

        public readonly Dictionary<T, CopyPool> Pools = [];
        private SceneObject? home;

        public void Add(T kind, SceneObject template)
        {
            if (home == null)
                home = Scene.Create(typeof(T).Name, LevelController.PoolHolder);
            Pools[kind] = new CopyPool(template, home);
            Pools[kind].Warm(StartCount);
        }

        public void ReturnAll()
        {
            foreach (var pool in Pools.Values)
                pool.ReturnAll();
        }

        public void Delete()
        {
            if (home != null)
                home.DestroyNow();
            Pools.Clear();
        }
    }
}
