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
    private static readonly Dictionary<string, Stack<EngineObject>> assetTemplates = [];
    private static CachedSceneObjectPool cachedPool = new();
    private static TemplateObjPool<SceneObject, PoolType>? templateObjPool;
    private static SceneObject? battleRoot;

    /// <inheritdoc cref="CachedSceneObjectPool.GetAsyncWithCache"/>
    public static void GetAsyncWithCache(string cacheType, string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease) =>
        cachedPool.GetAsyncWithCache(cacheType, assetBundleName, assetName, callback, autoRelease);

    public static void ReleaseWithCache(string cacheType, EngineObject? obj) => cachedPool.Release(cacheType, obj);

    public static void ClearAllCachePool() => cachedPool.Clear();

    public static List<SceneObjectInfo> GetUsedCachedSceneObjectPool() => cachedPool.GetUsedCachedInfoDict();

    public static List<SceneObjectInfo> GetUnusedCachedSceneObjectPool() => cachedPool.GetUnusedCachedInfoDict();

    public static TemplateObjPool<SceneObject, PoolType>? GetTemplatePool() => templateObjPool;

    /// <summary>A copy of a template, at once, below a parent; null before the pools are made.</summary>
    public static SceneObject? GetTemplatePoolSceneObject(SceneObject template, PoolType poolType, Transform? parent, bool instantiateInWorldSpace)
    {
        if (templateObjPool == null)
            return null;

        var obj = templateObjPool.GetElement(template, poolType, template, null, instantiateInWorldSpace: false);
        obj.SetParent(parent != null ? parent.Object : null);
        return obj;
    }

    public static void ReleaseTemplatePoolSceneObject(PoolType poolType, SceneObject? obj)
    {
        if (ReferenceEquals(obj, null))
            return;

        if (templateObjPool != null)
            templateObjPool.ReleaseElement(poolType, obj);
        else
            obj.Destroy();
    }

    /// <summary>Keeps a template for others, with one load of its bundle.</summary>
    public static void AddAssetTemplate(string assetbundle, EngineObject? template)
    {
        if (template == null)
            return;

        if (!assetTemplates.TryGetValue(assetbundle, out var templates))
            assetTemplates[assetbundle] = templates = [];
        templates.Push(template);
    }

    public static EngineObject? GetAssetTemplate(string assetbundle) =>
        assetTemplates.TryGetValue(assetbundle, out var templates) ? templates.Peek() : null;

    /// <summary>Forgets these templates, and releases each bundle once.</summary>
    public static void ClearAssetTemplate()
    {
        foreach (var bundle in assetTemplates.Keys)
            AssetLoader.UnloadAssetBundle(bundle, unloadAllLoadedObjects: false);
        assetTemplates.Clear();
    }

    /// <summary>Ends the battle's pool; the others stay.</summary>
    public static void Destroy()
    {
        templateObjPool?.Destroy();
        templateObjPool = null;
        if (battleRoot != null)
            battleRoot.DestroyNow();
    }

    private static void InitializeTemplatePool()
    {
        if (templateObjPool != null)
            return;

        battleRoot = Copies.MakeRoot("BattleObjectPool");
        templateObjPool = new TemplateObjPool<SceneObject, PoolType>(battleRoot.Transform);
    }
}
