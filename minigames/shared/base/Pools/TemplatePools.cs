using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Something of which copies come and go.</summary>
public sealed class TemplateItem
{
    /// <summary>The name by which it is asked for.</summary>
    public string assetPath = "";
    public SceneObject assetObj = null!;
}

/// <summary>Notes where a copy belongs.</summary>
public sealed class PoolItemInfo : Component
{
    public string assetPath = "";
}

/// <summary>A <see cref="CopyPool"/> for each template that a game lists, by name. The game's own class for it is one line.</summary>
public abstract class TemplatePools<T> : OneInLevel<T> where T : TemplatePools<T>
{
    /// <summary>Where copies wait.</summary>
    public SceneObject RootTrans = null!;
    public List<TemplateItem> mTemplateArr = [];

    private readonly Dictionary<string, CopyPool> pools = [];

    /// <param name="parent">Where it stands; else among those that wait.</param>
    /// <returns>Null if there is nothing of that name.</returns>
    public SceneObject? Get(string assetPath, SceneObject? parent = null)
    {
        if (!pools.TryGetValue(assetPath, out var pool))
            return null;

        var copy = pool.Take(parent);
        copy.GetOrAdd<PoolItemInfo>().assetPath = assetPath;
        return copy;
    }

    /// <summary>What a copy can do. The game must have such a template.</summary>
    public TPart Get<TPart>(string assetPath, SceneObject? parent = null) where TPart : Component => Get(assetPath, parent)!.Get<TPart>();

    /// <summary>Takes an object back; one that isn't from here is destroyed.</summary>
    /// <param name="delay">In seconds, unless the pool's routines are stopped before; below 0, it goes back at once.</param>
    public void Recycle(SceneObject go, float delay = -1)
    {
        if (delay < 0)
            Return(go);
        else
            StartRoutine(ReturnAfter(delay, go));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var item in mTemplateArr)
            pools.Add(item.assetPath, new CopyPool(item.assetObj, RootTrans));
    }

    private IEnumerator<Wait> ReturnAfter(float delay, SceneObject go)
    {
        yield return Wait.Seconds(delay);
        Return(go);
    }

    private void Return(SceneObject go)
    {
        if (go == null)
            return;

        var info = go.Find<PoolItemInfo>();
        if (info != null && pools.TryGetValue(info.assetPath, out var pool))
            pool.Return(go);
        else
            go.Destroy();
    }
}
