using Engine;

namespace War.Base;

/// <summary>Lends copies of templates that the caller has, at once.</summary>
public static class TemplateObjectPool
{
    private static readonly Dictionary<EngineObject, TemplatePool<EngineObject>> pools = [];
    private static readonly Dictionary<EngineObject, TemplatePool<EngineObject>> loans = [];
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
            pools[template] = pool = new TemplatePool<EngineObject>(template, Bring, Hide, loans.Add, static (obj, _) => loans.Remove(obj));
        return pool.Get();
    }

    /// <summary>Gives a copy back; what isn't on loan from here stays as it is.</summary>
    /// <param name="destroy">Whether it will not be needed again.</param>
    public static void Release(EngineObject? obj, bool destroy)
    {
        if (!ReferenceEquals(obj, null) && loans.TryGetValue(obj, out var pool))
            pool.Release(obj, destroy);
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

    private static void Bring(EngineObject obj)
    {
        if (obj is not SceneObject sceneObject)
            return;

        sceneObject.SetParent(null, keepWorldPose: false);
        Scene.Keep(sceneObject);
    }

    private static void Hide(EngineObject obj)
    {
        if (root == null)
            root = Copies.MakeRoot("TemplatePool");
        if (obj is SceneObject sceneObject)
            sceneObject.SetParent(root, keepWorldPose: false);
    }
}
