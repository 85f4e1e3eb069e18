using Engine;
using GenericObjectPool;

namespace War.Base;

/// <summary>
/// Lends scene objects that are copied from templates in bundles, and takes them back. The answer to a request comes in a
/// later frame.
/// </summary>
public static partial class SceneObjectPool
{
    /// <summary>Seconds between two clearings. It is the scripts that clear.</summary>
    public static float m_TimeDelayCheckClear
    {
        get => Now.ClearInterval;
        set => Now.ClearInterval = value;
    }

    private static State Now => Statics<State>.Now;

    /// <summary>Makes what the pools need, as far as it isn't there.</summary>
    public static void Initialize()
    {
        if (Now.Root == null)
        {
            Scene.Keep(Scene.Create(nameof(SceneObjectPool)).Add<PoolUpdate>().Object);
            Now.Root = Copies.MakeRoot("Pool");
            CachedSceneObjectPool.Initialize();
        }

        InitializeTemplatePool();
    }

    /// <summary>Requests an object.</summary>
    /// <param name="assetName">An asset of the bundle; null or "" for its main one.</param>
    /// <param name="callback">Gets the object, in a later frame, or null if there can't be one.</param>
    /// <param name="autoRelease">Counts for the first request only.</param>
    public static void GetAsync(string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease)
    {
        assetName ??= "";
        if (!Now.Pools.TryGetValue((assetBundleName, assetName), out var pool) || pool.GetLoadState() == LoadState.STOP)
            Now.Pools[(assetBundleName, assetName)] = pool = new ObjectPool<EngineObject>(assetBundleName, assetName, ActiveObject, DeactiveObject, Now.Loans.Add, OnObjectRemove, autoRelease);

        pool.Touch();
        Now.Requests.Add(new Request(callback, pool, Time.Frame));
    }

    /// <summary>Gives an object back.</summary>
    public static void Release(EngineObject? obj)
    {
        if (FindPool(obj) is not { } pool)
            return;

        if (obj != null)
            CheckRef(obj);
        pool.Release(obj!);
    }

    /// <summary>Destroys the idle objects, and the pools from which nothing is on loan.</summary>
    /// <param name="bDestroy">Whether the other pools end too. Then objects on loan are destroyed when they come back.</param>
    public static void Clear(bool bDestroy)
    {
        foreach (var (obj, pool) in Now.Loans)
            if (obj == null) // destroyed by others
                pool.Release(obj!);
        foreach (var (key, pool) in Now.Pools)
            if (pool.Clear(bDestroy))
                Now.Pools.Remove(key);
    }

    private static void ActiveObject(EngineObject obj)
    {
        if (obj is SceneObject sceneObject)
            sceneObject.SetParent(null, keepWorldPose: false);
    }

    private static void DeactiveObject(EngineObject obj)
    {
        if (obj is not SceneObject sceneObject || Now.Root == null)
            return;

        sceneObject.Active = false;
        sceneObject.SetParent(Now.Root, keepWorldPose: false);
    }

    private static void OnObjectRemove(EngineObject obj, ObjectPool<EngineObject> pool)
    {
        Now.Caches.Forget(obj);
        Now.Loans.Remove(obj);
    }

    /// <summary>Answers requests in the order in which they were made, as far as their templates are there.</summary>
    private static void AnswerAll()
    {
        var requests = Now.Requests;
        var count = requests.Count; // callbacks add more
        var (seen, kept) = (0, 0);
        try
        {
            while (seen < count)
            {
                var request = requests[seen++];
                if (request.Frame == Time.Frame || request.Pool.GetLoadState() == LoadState.LOADING)
                    requests[kept++] = request;
                else
                    Answer(request);
            }
        }
        finally // none is answered twice, whatever happens
        {
            requests.RemoveRange(kept, seen - kept);
        }
    }

    private static void Answer(in Request request)
    {
        var (callback, pool, _) = request;
        if (pool.IsCorrupted() || pool.WasCorrupted)
        {
            Log.Error($"缓存池损坏 AssetBundleName: {pool.AssetBundleName}, AssetName: {pool.AssetName}");
            if (pool.IsCorrupted())
                pool.ClearCorrupted(true);
            GetAsync(pool.AssetBundleName, pool.AssetName, callback, false);
        }
        else if (pool.GetLoadState() != LoadState.STOP)
        {
            pool.Process(callback);
        }
    }

    /// <summary>The pool that has lent an object; if there is none, it says so in the log.</summary>
    private static ObjectPool<EngineObject>? FindPool(EngineObject? obj)
    {
        if (obj == null)
            PrintError("Release obj is null! ");
        if (ReferenceEquals(obj, null))
            return null;

        // One that was destroyed on loan is still known.
        var pool = Now.Loans.GetValueOrDefault(obj);
        if (pool == null && obj != null)
            PrintError($"object pool not found, object name: {Copies.NameOf(obj)}! ");
        return pool;
    }

    private sealed class PoolUpdate : Component
    {
        protected override void OnUpdate() => AnswerAll();
    }

    private readonly record struct Request(Action<EngineObject?>? Callback, ObjectPool<EngineObject> Pool, int Frame);

    private sealed class State
    {
        public readonly Dictionary<(string Bundle, string Asset), ObjectPool<EngineObject>> Pools = [];
        public readonly Dictionary<EngineObject, ObjectPool<EngineObject>> Loans = [];
        public readonly List<Request> Requests = [];
        public readonly CachedSceneObjectPool Caches = new();
        public readonly Dictionary<string, Stack<EngineObject>> AssetTemplates = [];
        public SceneObject? Root;
        public TemplateObjPool<SceneObject, PoolType>? BattlePool;
        public SceneObject? BattleRoot;
        public Func<string?>? Trace;
        public float ClearInterval = 2;
    }
}
