using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The pools of scene objects, by their names.</summary>
public sealed class SceneObjectPoolManager : Singleton<SceneObjectPoolManager>
{
    private readonly Dictionary<string, BaseSceneObjectPool> pools = [];
    private readonly SceneObject root = Scene.Create(nameof(SceneObjectPoolManager));

    /// <summary>The pool of that name, made if there is none.</summary>
    public T CreatSceneObjectPool<T>(string poolName) where T : BaseSceneObjectPool, new()
    {
        if (pools.TryGetValue(poolName, out var known))
            return (T)known;

        var pool = new T { Name = poolName, Parent = Scene.Create(poolName, root) };
        pools.Add(poolName, pool);
        return pool;
    }

    /// <returns>Null if there is no such pool.</returns>
    public SceneObject? GetSceneObject(string poolName, Vector3 position, float lifeTime) =>
        pools.TryGetValue(poolName, out var pool) ? pool.Get(position, lifeTime) : null;

    public void RemoveSceneObject(string poolName, SceneObject go)
    {
        if (pools.TryGetValue(poolName, out var pool))
            pool.Remove(go);
    }

    public void Destroy()
    {
        foreach (var pool in pools.Values)
            pool.Destroy();
        pools.Clear();
        root.Destroy();
    }

    protected override void OnDispose() => Destroy();
}
