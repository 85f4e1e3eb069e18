using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>Copies of templates that are used again. They hear of it by "OnSpawned" and "OnDespawned".</summary>
public sealed class PoolManager : OneInLevel<PoolManager>
{
    private readonly Dictionary<SceneObject, CopyPool> pools = [];
    private readonly Dictionary<SceneObject, CopyPool> owners = [];

    /// <summary>Makes copies ahead, once for each template.</summary>
    public void WarmPool(SceneObject template, int size)
    {
        if (pools.ContainsKey(template))
            return;

        var pool = new CopyPool(template, Object);
        pool.Warm(size);
        pools.Add(template, pool);
    }

    public SceneObject SpawnObject(SceneObject template, Vector3 position = default, Quaternion? rotation = null, SceneObject? parent = null)
    {
        WarmPool(template, 1);
        var copy = pools[template].Take(position, rotation, parent);
        copy.Send("OnSpawned", where: In.AllChildren);
        owners[copy] = pools[template];
        return copy;
    }

    /// <param name="delay">Seconds until it comes back, also while time stands still.</param>
    /// <returns>False if it isn't in use from here.</returns>
    public bool ReleaseObject(SceneObject clone, float delay = 0)
    {
        if (!owners.ContainsKey(clone))
            return false;

        if (delay > 0)
            Tweens.CallLater(delay, () => Release(clone)).InRealTime().For(this);
        else
            Release(clone);
        return true;
    }

    public void Release(SceneObject clone)
    {
        if (!owners.Remove(clone, out var pool))
            return;

        if (clone != null)
            clone.Send("OnDespawned", where: In.AllChildren);
        pool.Return(clone!);
    }

    /// <summary>Destroys all copies, also those in use, and forgets their pools.</summary>
    public void ClearPool()
    {
        foreach (var copy in (List<SceneObject>)[.. owners.Keys, .. Object.Children])
            if (copy != null)
                copy.Destroy();
        owners.Clear();
        pools.Clear();
    }
}
