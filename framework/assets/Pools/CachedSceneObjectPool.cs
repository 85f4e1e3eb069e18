using Engine;

namespace War.Base;

/// <summary>How many idle objects a kind of cache keeps.</summary>
public class CachedTypeInfo
{
    public string cacheType = "";
    public int maxCachedCount;
}

/// <summary>
/// Keeps objects of a <see cref="SceneObjectPool"/> that are needed again soon, as those of the last battle, and lends them at
/// once. There is a cache for each kind.
/// </summary>
public class CachedSceneObjectPool
{
    public const int defaultCachedCount = 20;

    private readonly Dictionary<string, CachedInfo> caches = [];

    public static string Cached_Type_Character
    {
        get => Now.Character;
        set => Now.Character = value;
    }

    /// <summary>No cache that is made from now on keeps more.</summary>
    public static int AllMaxCachedCount
    {
        get => Now.MaxCount;
        set => Now.MaxCount = value;
    }

    public static List<CachedTypeInfo> cachedTypeInfo => Now.Types;

    private static State Now => Statics<State>.Now;

    /// <summary>Lowers the number for all kinds; caches that are there keep theirs.</summary>
    public static void ResetAllMaxCachedCount(int count)
    {
        AllMaxCachedCount = count;
        foreach (var type in cachedTypeInfo)
            type.maxCachedCount = Math.Min(type.maxCachedCount, count);
    }

    public static void Initialize()
    {
        if (Now.Root == null)
            Now.Root = Copies.MakeRoot(nameof(CachedSceneObjectPool));
    }

    /// <summary>
    /// Requests an object. An idle one comes at once, inside this call, as it was when it came back: the caller gives it its
    /// place. Any other comes in a later frame, or null if there can't be one.
    /// </summary>
    public void GetAsyncWithCache(string cacheType, string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease)
    {
        if (!caches.TryGetValue(cacheType, out var cache))
            caches[cacheType] = cache = new CachedInfo(MaxCountOf(cacheType));
        cache.GetAsyncWithCache(assetBundleName, assetName, callback, autoRelease);
    }

    /// <summary>Gives an object back to the cache from which it came.</summary>
    public void Release(string cacheType, EngineObject? obj)
    {
        if (!caches.TryGetValue(cacheType, out var cache))
            return;

        if (obj != null && obj is SceneObject sceneObject && cache.IsUsed(obj))
            sceneObject.SetParent(Now.Root);
        cache.Release(obj);
    }

    /// <summary>Gives all idle objects to the <see cref="SceneObjectPool"/>.</summary>
    public void Clear()
    {
        foreach (var cache in caches.Values)
            cache.ClearCache();
    }

    public List<SceneObjectInfo> GetUsedCachedInfoDict() => [.. caches.Values.SelectMany(static cache => cache.GetUsedObj().Values)];

    public List<SceneObjectInfo> GetUnusedCachedInfoDict() => [.. caches.Values.SelectMany(static cache => cache.GetUnusedObj())];

    /// <summary>An object goes back to the <see cref="SceneObjectPool"/>, whoever sends it there.</summary>
    internal void Forget(EngineObject obj)
    {
        foreach (var cache in caches.Values)
            cache.Forget(obj);
    }

    private static int MaxCountOf(string cacheType)
    {
        var type = cachedTypeInfo.FindLast(type => type.cacheType == cacheType);
        return Math.Min(type?.maxCachedCount ?? defaultCachedCount, AllMaxCachedCount);
    }

    private sealed class State
    {
        public readonly List<CachedTypeInfo> Types = [new() { cacheType = "character", maxCachedCount = 40 }];
        public string Character = "character";
        public int MaxCount = 60;
        public SceneObject? Root;
    }
}
