namespace GenericObjectPool;

/// <summary>A <see cref="CorePool{T}"/> for each kind.</summary>
public class BasePool<TType, T> where TType : notnull where T : class, new()
{
    private const int DefaultCount = 20;

    private readonly Dictionary<TType, CorePool<T>> pools = [];
    private readonly Dictionary<TType, int> maxCounts = [];

    public void SetMaxCachedCount(TType type, int maxCount)
    {
        maxCounts[type] = maxCount;
        if (pools.TryGetValue(type, out var pool))
            pool.MaxCachedCount = maxCount;
    }

    public T GetElement(TType type, Func<T>? createElement = null) => PoolOf(type).GetElement(createElement);

    public void ReleaseElement(TType type, T element, Action<T>? destroyFunc) => PoolOf(type).ReleaseElement(element, destroyFunc);

    public void Destroy(Action<T>? destroy)
    {
        foreach (var type in pools.Keys)
            Destroy(type, destroy);
    }

    public void Destroy(TType type, Action<T>? destroy)
    {
        if (pools.Remove(type, out var pool))
            pool.Clear(destroy);
    }

    /// <summary>The number of all that are idle.</summary>
    public int TotalCount() => pools.Values.Sum(static pool => pool.Count);

    private CorePool<T> PoolOf(TType type)
    {
        if (!pools.TryGetValue(type, out var pool))
            pools[type] = pool = new CorePool<T> { MaxCachedCount = maxCounts.GetValueOrDefault(type, DefaultCount) };
        return pool;
    }
}
