using Engine;
using Vesk.MiniGameBase;

namespace BlobArena;

public sealed class TemplateItem
{
    public string assetPath = "";
    public SceneObject assetObj = null!;

    [NotStored] public CopyPool? Copies;
}

/// <summary>Copies of the game's templates, by their paths.</summary>
public sealed class TemplatePoolManager : OneInLevel<TemplatePoolManager>
{
    public List<TemplateItem> mTemplateArr = [];

    private readonly Dictionary<string, TemplateItem> byPath = [];
    private readonly Dictionary<SceneObject, CopyPool> owners = [];

    /// <summary>What a copy of the template can do; an error if the game has no such template.</summary>
    /// <param name="parent">Where it stands; else among the idle ones.</param>
    public T Get<T>(string assetPath, SceneObject? parent = null) where T : Component
    {
        var item = byPath[assetPath];
        item.Copies ??= new CopyPool(item.assetObj, Object);
        var copy = item.Copies.Take(parent);
        owners[copy] = item.Copies;
        return copy.Get<T>();
    }

    /// <summary>Takes an object back; one that isn't from here is destroyed.</summary>
    /// <param name="delay">Seconds until then.</param>
    public void Recycle(SceneObject go, float delay = 0)
    {
        if (delay > 0)
            Tweens.CallLater(delay, () => Recycle(go)).For(go);
        else if (owners.Remove(go, out var copies))
            copies.Return(go);
        else
            go.Destroy();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var item in mTemplateArr)
            byPath.Add(item.assetPath, item);
    }
}
