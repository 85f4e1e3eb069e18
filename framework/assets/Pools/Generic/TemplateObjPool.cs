using Engine;

namespace GenericObjectPool;

/// <summary>
/// Lends copies of templates at once, for effects that come and go. Kinds for which that isn't switched on get new copies, which
/// are destroyed when they come back.
/// </summary>
public class TemplateObjPool<TTemplate, TType>(Transform rootTransform) where TTemplate : notnull where TType : notnull
{
    private readonly Dictionary<TTemplate, SceneObjectPool<TType>> pools = [];
    private readonly Dictionary<SceneObject, TTemplate> templates = [];
    private readonly HashSet<TType> pooled = [];
    private readonly Dictionary<TType, int> maxCounts = [];

    /// <summary>Whether objects of a kind are kept.</summary>
    public void SetActive(TType type, bool bActive)
    {
        if (bActive)
            pooled.Add(type);
        else
            pooled.Remove(type);
    }

    /// <summary>How many idle objects of a kind are kept for each template; 20 unless told.</summary>
    public void SetMaxCachedCount(TType type, int maxCount)
    {
        maxCounts[type] = maxCount;
        foreach (var pool in pools.Values)
            pool.SetMaxCachedCount(type, maxCount);
    }

    /// <inheritdoc cref="SceneObjectPool{TType}.GetElement"/>
    public SceneObject GetElement(TTemplate template, TType type, SceneObject original, Transform? parent, bool instantiateInWorldSpace)
    {
        if (!pooled.Contains(type))
            return Scene.Create(original, parent != null ? parent.Object : null);

        if (!pools.TryGetValue(template, out var pool))
            pools[template] = pool = MakePool();
        if (pool.GetElement(type, original, parent, instantiateInWorldSpace, out var element))
            templates.Add(element, template);
        return element;
    }

    /// <summary>Takes an object back. While its kind is kept, objects that aren't from here stay as they are.</summary>
    public void ReleaseElement(TType type, SceneObject element)
    {
        var pool = templates.TryGetValue(element, out var template) ? pools.GetValueOrDefault(template) : null;
        if (pool != null && pooled.Contains(type))
            pool.ReleaseElement(type, element);
        else if (pool != null)
            pool.Drop(element);
        else if (templates.Remove(element) || !pooled.Contains(type))
            element.Destroy();
    }

    /// <summary>Forgets an object that was destroyed.</summary>
    public void DestroySceneObject(SceneObjectInfo sceneObjectInfo) => templates.Remove(sceneObjectInfo.sceneObject!);

    /// <summary>Destroys the idle objects of a kind.</summary>
    /// <param name="removeContainer">Whether templates without idle objects are forgotten.</param>
    public void ClearPool(TType type, bool removeContainer)
    {
        foreach (var (template, pool) in pools)
        {
            pool.ClearPool(type);
            if (removeContainer && pool.TotalCount() == 0)
                pools.Remove(template);
        }
    }

    public void Destroy()
    {
        foreach (var pool in pools.Values)
            pool.Destroy();
        pools.Clear();
        templates.Clear();
    }

    private SceneObjectPool<TType> MakePool()
    {
        var pool = new SceneObjectPool<TType>(rootTransform, DestroySceneObject);
        foreach (var (type, maxCount) in maxCounts)
            pool.SetMaxCachedCount(type, maxCount);
        return pool;
    }
}
