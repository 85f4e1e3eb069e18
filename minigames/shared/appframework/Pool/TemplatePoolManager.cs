using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;

/// <summary>For components that want to know when their object leaves the pool, and when it comes back.</summary>
public interface IPoolItem
{
    void OnSpawnFromPool();

    void OnRecoverToPool();
}

public abstract class PoolBehaviour : Component, IPoolItem
{
    public abstract void OnSpawnFromPool();

    public virtual void OnRecoverToPool()
    {
    }
}

/// <summary>Tells which template an object was made from. Its effects begin anew when it is used again.</summary>
public sealed class TemplateInfo : Component, IPoolItem
{
    public string templateName = "";

    public void OnSpawnFromPool() => FindAll<ParticleSystem>(In.AllChildren).ForEach(static system => system.Play());

    public void OnRecoverToPool()
    {
        FindAll<ParticleSystem>(In.AllChildren).ForEach(static system => system.Stop(clear: true));
        FindAll<TrailRenderer>(In.AllChildren).ForEach(static trail => trail.Clear());
    }
}

/// <summary>Keeps objects by the names of their templates. What nobody has wanted for two minutes goes.</summary>
public sealed class TemplatePoolManager : BaseManager<TemplatePoolManager>
{
    private const float Patience = 120;
    private const float BetweenSweeps = 10;

    private readonly Dictionary<string, TemplatePool> pools = [];
    private readonly HashSet<string> leaving = [];
    private float nextSweep;

    /// <returns>Null if none is idle.</returns>
    public SceneObject? Get(string name)
    {
        leaving.Remove(name);
        if (!pools.TryGetValue(name, out var pool))
            return null;

        pool.LastUse = Time.Now;
        while (pool.Idle.TryDequeue(out var taken))
        {
            if (taken == null)
                continue;

            taken.Active = true;
            taken.FindAll<IPoolItem>(In.AllChildren).ForEach(static item => item.OnSpawnFromPool());
            return taken;
        }

        return null;
    }

    /// <summary>Takes back an object and all below it that have a template. One without a template is destroyed.</summary>
    public void Recycle(SceneObject? obj)
    {
        if (obj == null)
            return;

        foreach (var info in obj.FindAll<TemplateInfo>(In.AllChildren).AsEnumerable().Reverse()) // the innermost first, so that each is told once
            Keep(info);
        if (obj.Find<TemplateInfo>() == null)
            obj.Destroy();
    }

    /// <summary>Lets an object go that could be used again.</summary>
    public void Destroy(SceneObject obj) => obj.Destroy();

    /// <summary>Lets idle objects go: those of one template in each frame, unless somebody uses it again before its turn.</summary>
    /// <param name="name">Of the template; all if there is none.</param>
    public void Clear(string? name = null) => leaving.UnionWith(string.IsNullOrEmpty(name) ? pools.Keys : [name]);

    protected override void OnUpdate()
    {
        if (leaving.Count > 0)
            Remove(leaving.First());
        if (Time.Now < nextSweep)
            return;

        nextSweep = Time.Now + BetweenSweeps;
        foreach (var (name, pool) in pools)
            if (pool.Idle.Count > 0 && Time.Now - pool.LastUse > Patience)
                Clear(name);
    }

    private void Remove(string name)
    {
        leaving.Remove(name);
        if (!pools.Remove(name, out var pool))
            return;

        foreach (var idle in pool.Idle)
            if (idle != null)
                idle.Destroy();
    }

    private void Keep(TemplateInfo info)
    {
        leaving.Remove(info.templateName);
        if (!pools.TryGetValue(info.templateName, out var pool))
            pools[info.templateName] = pool = new TemplatePool();
        if (pool.Idle.Contains(info.Object))
            return;

        info.Object.FindAll<IPoolItem>(In.AllChildren).ForEach(static item => item.OnRecoverToPool());
        info.Object.Active = false;
        info.Object.SetParent(Object, keepWorldPose: false);
        pool.LastUse = Time.Now;
        pool.Idle.Enqueue(info.Object);
    }

    private sealed class TemplatePool
    {
        public readonly Queue<SceneObject> Idle = [];
        public float LastUse;
    }
}
