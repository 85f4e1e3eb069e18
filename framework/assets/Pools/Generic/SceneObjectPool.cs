using Engine;

namespace GenericObjectPool;

/// <summary>Keeps idle scene objects, some of each kind. What moves in them begins anew when they go out again.</summary>
public class SceneObjectPool<TType> where TType : notnull
{
    private readonly BasePool<TType, SceneObjectInfo> pool = new();
    private readonly Dictionary<SceneObject, SceneObjectInfo> known = [];
    private readonly Transform root;
    private readonly Action<SceneObjectInfo>? forgotten;
    private readonly Action<SceneObjectInfo> destroy;

    /// <param name="rootTransform">What idle objects are put below.</param>
    /// <param name="forgotten">Told of each object that doesn't belong to the pool any more.</param>
    public SceneObjectPool(Transform rootTransform, Action<SceneObjectInfo>? forgotten = null)
    {
        (root, this.forgotten) = (rootTransform, forgotten);
        destroy = info =>
        {
            Forget(info);
            info.sceneObject!.DestroyNow();
        };
    }

    public void SetMaxCachedCount(TType type, int maxCount) => pool.SetMaxCachedCount(type, maxCount);

    public int TotalCount() => pool.TotalCount();

    /// <summary>An idle object, wherever it is, or else a copy below a parent.</summary>
    /// <param name="instantiateInWorldSpace">Whether a copy has the original's place in the world, or the same relative to the parent.</param>
    /// <returns>Whether it is a copy.</returns>
    public bool GetElement(TType type, SceneObject original, Transform? parent, bool instantiateInWorldSpace, out SceneObject element)
    {
        var info = pool.GetElement(type);
        while (!info.IsNew && info.sceneObject == null) // destroyed by others
        {
            Forget(info);
            info = pool.GetElement(type);
        }

        var isNew = info.IsNew;
        if (isNew)
        {
            info.Take(Copy(original, parent, instantiateInWorldSpace));
            known.Add(info.sceneObject!, info);
        }

        element = info.sceneObject!;
        info.IsIdle = false;
        info.SetActive(true);
        return isNew;
    }

    /// <summary>Takes an object back; a second time, nothing happens. One that isn't from here is destroyed.</summary>
    /// <param name="destroyFunc">Told of each object that is destroyed, since it is one too many.</param>
    public void ReleaseElement(TType type, SceneObject element, Action<SceneObjectInfo>? destroyFunc = null)
    {
        var info = known.GetValueOrDefault(element);
        if (info == null || element == null)
        {
            Drop(element!);
            return;
        }

        if (info.IsIdle)
        {
            War.Base.SceneObjectPool.PrintError("Object released to its pool twice.");
            return;
        }

        info.IsIdle = true;
        info.SetActive(false);
        element.SetParent(root.Object);
        pool.ReleaseElement(type, info, destroyFunc == null ? destroy : destroy + destroyFunc);
    }

    public void SetActive(SceneObjectInfo? element, bool bActive) => element?.SetActive(bActive);

    public void Destroy() => pool.Destroy(destroy);

    public void ClearPool(TType type)
    {
        pool.Destroy(type, destroy);
        foreach (var (element, info) in known)
            if (element == null) // destroyed by others
                Forget(info);
    }

    /// <summary>Destroys an object, wherever it is from.</summary>
    internal void Drop(SceneObject element)
    {
        Forget(known.GetValueOrDefault(element) ?? new SceneObjectInfo { sceneObject = element });
        element.Destroy();
    }

    private void Forget(SceneObjectInfo info)
    {
        known.Remove(info.sceneObject!);
        forgotten?.Invoke(info);
    }

    private static SceneObject Copy(SceneObject original, Transform? parent, bool inWorldSpace)
    {
        var above = parent != null ? parent.Object : null;
        return inWorldSpace
            ? Scene.Create(original, original.Transform.Position, original.Transform.Rotation, above)
            : Scene.Create(original, above);
    }
}
