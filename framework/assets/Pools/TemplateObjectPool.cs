using Engine;

namespace War.Base;

/// <summary>Lends copies of templates that the caller has, at once.</summary>
public static class TemplateObjectPool
{
    private static readonly Dictionary<EngineObject, TemplatePool> pools = [];
    private static readonly Dictionary<EngineObject, TemplatePool> loans = [];
    private static SceneObject? root;

    static TemplateObjectPool() => Game.Ended += static () =>
    {
        pools.Clear();
        loans.Clear();
    };

    /// <summary>A copy of a template. One that was used before is as it was when it came back.</summary>
    public static EngineObject? Get(EngineObject template)
    {
        if (!pools.TryGetValue(template, out var pool))
            pools[template] = pool = new TemplatePool(template);

        var obj = pool.Get();
        if (obj == null)
            return null;

        loans.Add(obj, pool);
        if (obj is SceneObject sceneObject)
        {
            sceneObject.SetParent(null, keepWorldPose: false);
            Scene.Keep(sceneObject);
        }

        return obj;
    }

    /// <summary>Gives a copy back; what isn't on loan from here stays as it is.</summary>
    /// <param name="destroy">Whether it will not be needed again.</param>
    public static void Release(EngineObject? obj, bool destroy)
    {
        if (ReferenceEquals(obj, null) || !loans.Remove(obj, out var pool))
            return;

        if (!destroy && obj != null && obj is SceneObject sceneObject)
            sceneObject.SetParent(FindRoot(), keepWorldPose: false);
        pool.Release(obj!, destroy);
    }

    /// <summary>Destroys the idle copies, and forgets the templates of which none is on loan.</summary>
    public static void Clear()
    {
        foreach (var obj in loans.Keys)
            if (obj == null) // destroyed by others
                Release(obj, destroy: true);
        foreach (var (template, pool) in pools)
            if (pool.Clear())
                pools.Remove(template);
    }

    private static SceneObject FindRoot()
    {
        if (root == null)
            root = Copies.MakeRoot("TemplatePool");
        return root;
    }
}
