using Engine;
using GenericObjectPool;

namespace War.Base;

/// <summary>What the objects of the battle's pool are for.</summary>
public enum PoolType
{
    ParticleSystemDriver = 0,
    BuffFx = 1,
    BuffIcon = 2,
    MpEffect = 3,
    HudEffect = 4,
    IntroductionBubble = 5,
    WinningStreak = 6,
}

// The other pools, as scripts reach them: the caches, the battle's effects, and templates that scripts keep.
public static partial class SceneObjectPool
{
    /// <inheritdoc cref="CachedSceneObjectPool.GetAsyncWithCache"/>
    public static void GetAsyncWithCache(string cacheType, string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease) =>
        Now.Caches.GetAsyncWithCache(cacheType, assetBundleName, assetName, callback, autoRelease);

    public static void ReleaseWithCache(string cacheType, EngineObject? obj) => Now.Caches.Release(cacheType, obj);

    public static void ClearAllCachePool() => Now.Caches.Clear();

    public static List<SceneObjectInfo> GetUsedCachedSceneObjectPool() => Now.Caches.GetUsedCachedInfoDict();

    public static List<SceneObjectInfo> GetUnusedCachedSceneObjectPool() => Now.Caches.GetUnusedCachedInfoDict();

    public static TemplateObjPool<SceneObject, PoolType>? GetTemplatePool() => Now.BattlePool;

    /// <summary>A copy of a template, at once, below a parent; null before the pools are made.</summary>
    public static SceneObject? GetTemplatePoolSceneObject(SceneObject template, PoolType poolType, Transform? parent, bool instantiateInWorldSpace)
    {
        if (Now.BattlePool == null)
            return null;

        var obj = Now.BattlePool.GetElement(template, poolType, template, null, instantiateInWorldSpace: false);
        var (place, usual) = (obj.Transform, template.Transform);
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (usual.LocalPosition, usual.LocalRotation, usual.LocalScale); // it may have been used before
        obj.SetParent(parent != null ? parent.Object : null);
        return obj;
    }

    public static void ReleaseTemplatePoolSceneObject(PoolType poolType, SceneObject? obj)
    {
        if (ReferenceEquals(obj, null))
            return;

        if (Now.BattlePool != null)
            Now.BattlePool.ReleaseElement(poolType, obj);
        else
            obj.Destroy();
    }

    /// <summary>Keeps a template for others, with one load of its bundle.</summary>
    public static void AddAssetTemplate(string assetbundle, EngineObject? template)
    {
        if (template == null)
            return;

        if (!Now.AssetTemplates.TryGetValue(assetbundle, out var templates))
            Now.AssetTemplates[assetbundle] = templates = [];
        templates.Push(template);
    }

    public static EngineObject? GetAssetTemplate(string assetbundle) =>
        Now.AssetTemplates.TryGetValue(assetbundle, out var templates) ? templates.Peek() : null;

    /// <summary>Forgets these templates, and releases each bundle once.</summary>
    public static void ClearAssetTemplate()
    {
        foreach (var bundle in Now.AssetTemplates.Keys)
            AssetLoader.UnloadAssetBundle(bundle, unloadAllLoadedObjects: false);
        Now.AssetTemplates.Clear();
    }

    /// <summary>Ends the battle's pool; the others stay.</summary>
    public static void Destroy()
    {
        Now.BattlePool?.Destroy();
        Now.BattlePool = null;
        if (Now.BattleRoot != null)
            Now.BattleRoot.DestroyNow();
    }

    private static void InitializeTemplatePool()
    {
        if (Now.BattlePool != null)
            return;

        Now.BattleRoot = Copies.MakeRoot("BattleObjectPool");
        Now.BattlePool = new TemplateObjPool<SceneObject, PoolType>(Now.BattleRoot.Transform);
    }
}
