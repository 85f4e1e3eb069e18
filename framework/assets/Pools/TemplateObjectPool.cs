using Engine;

namespace War.Base;

/// <summary>Lends copies of templates that the caller has, at once.</summary>
public static class TemplateObjectPool
{
    private static State Now => Statics<State>.Now;

    /// <summary>A copy of a template. One that was used before is as it was when it came back.</summary>
    public static EngineObject? Get(EngineObject template)
    {
        if (!Now.Pools.TryGetValue(template, out var pool))
            Now.Pools[template] = pool = new TemplatePool<EngineObject>(template, Bring, Hide, Now.Loans.Add, static (obj, _) => Now.Loans.Remove(obj));
        return pool.Get();
    }

    /// <summary>Gives a copy back; what isn't on loan from here stays as it is.</summary>
    /// <param name="destroy">Whether it will not be needed again.</param>
    public static void Release(EngineObject? obj, bool destroy)
    {
        if (!ReferenceEquals(obj, null) && Now.Loans.TryGetValue(obj, out var pool))
            pool.Release(obj, destroy);
    }

    /// <summary>Destroys the idle copies, and forgets the templates of which none is on loan.</summary>
    public static void Clear()
    {
        foreach (var obj in Now.Loans.Keys)
            if (obj == null) // destroyed by others
                Release(obj, destroy: true);
        foreach (var (template, pool) in Now.Pools)
            if (pool.Clear())
                Now.Pools.Remove(template);
    }

    private static void Bring(EngineObject obj)
    {
        if (obj is SceneObject sceneObject)
            sceneObject.SetParent(null, keepWorldPose: false);
    }

    private static void Hide(EngineObject obj)
    {
        if (Now.Root == null)
            Now.Root = Copies.MakeRoot("TemplatePool");
        if (obj is SceneObject sceneObject)
            sceneObject.SetParent(Now.Root, keepWorldPose: false);
    }

    private sealed class State
    {
        public readonly Dictionary<EngineObject, TemplatePool<EngineObject>> Pools = [];
        public readonly Dictionary<EngineObject, TemplatePool<EngineObject>> Loans = [];
        public SceneObject? Root;
    }
}
