using Engine;
using Vesk.MiniGameBase;

namespace Flights;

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

public sealed class TemplatePoolManager : OneInLevel<TemplatePoolManager>
{
    /// <summary>Where copies wait.</summary>
    public SceneObject RootTrans = null!;
    public List<TemplateItem> mTemplateArr = [];

    private readonly Dictionary<string, CopyPool> pools = [];

    /// <returns>Null if there is nothing of that name.</returns>
    public SceneObject? Get(string assetPath)
    {
        if (!pools.TryGetValue(assetPath, out var pool))
            return null;

        var copy = pool.Take();
        var info = copy.GetOrAdd<PoolItemInfo>();
        info.assetPath = assetPath;
        return copy;
    }

    /// <param name="delay">In seconds; below 0, it goes back at once.</param>
    public void Recycle(SceneObject go, float delay)
    {
        if (delay < 0)
            Return(go);
        else
            Tweens.CallLater(delay, () => Return(go)).For(this);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var item in mTemplateArr)
            pools.Add(item.assetPath, new CopyPool(item.assetObj, RootTrans));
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
