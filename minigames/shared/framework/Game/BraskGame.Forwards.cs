using System.Numerics;
using Engine;

namespace BraskG;

// The way to the pools and to the events, which do nothing while there are none.
public abstract partial class BraskGame<TGame>
{
    private static BraskPoolMgr<TGame>? Pools => GetMgr<BraskPoolMgr<TGame>>();

    private static DelegateMgr<TGame>? Events => GetMgr<DelegateMgr<TGame>>();

    /// <param name="template">A template, or a component of one.</param>
    public static void WarmPool(string poolName, EngineObject? template, int size)
    {
        var pools = Pools;
        if (pools != null && !ApplicationIsQuitting)
            pools.warmPool(poolName, template, size);
    }

    /// <summary>Takes an object out of a pool; null if there is no such pool.</summary>
    public static SceneObject? PoolObject(string poolName, SceneObject? parent = null) => PoolObject(poolName, Vector3.Zero, Quaternion.Identity, parent);

    public static SceneObject? PoolObject(string poolName, Vector3 position, Quaternion rotation, SceneObject? parent = null)
    {
        var pools = Pools;
        return pools != null ? pools.spawnObject(poolName, position, rotation, parent) : null;
    }

    /// <summary>As above, and returns its component of that class.</summary>
    public static T? PoolObject<T>(string poolName, SceneObject? parent = null) where T : Component =>
        PoolObject<T>(poolName, Vector3.Zero, Quaternion.Identity, parent);

    public static T? PoolObject<T>(string poolName, Vector3 position, Quaternion rotation, SceneObject? parent = null) where T : Component
    {
        var taken = PoolObject(poolName, position, rotation, parent);
        return taken != null ? taken.Find<T>() : null;
    }

    /// <summary>Gives an object back to its pool, or destroys it.</summary>
    public static void ReturnObject(EngineObject? clone, bool returnToPool = true)
    {
        var pools = Pools;
        if (pools != null && clone != null && !ApplicationIsQuitting)
            pools.releaseObject(clone, returnToPool);
    }

    public static void DestroyBrask(SceneObject sceneObject) => sceneObject.Destroy();

    public static void SubAcion(IEventSuber suber, Action action, string? key, EngineObject? targerId = null)
    {
        var events = Events;
        if (events != null)
            events.SubAcion(suber, action, key, targerId);
    }

    public static void UnSubAction(IEventSuber suber, Action action, string? key, EngineObject? targerId = null)
    {
        var events = Events;
        if (events != null)
            events.UnSubAction(suber, action, key, targerId);
    }

    public static void FireAction(string? key, EngineObject? targerId = null)
    {
        var events = Events;
        if (events != null)
            events.FireAction(key, targerId);
    }

    public static void UnSubAll(IEventSuber suber)
    {
        var events = Events;
        if (events != null)
            events.UnSubAll(suber);
    }
}
