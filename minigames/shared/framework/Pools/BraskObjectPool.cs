using Engine;

namespace BraskG;

/// <summary>What a <see cref="BraskPoolMgr{TGame}"/> keeps of one template.</summary>
public sealed class BraskObjectPool<T> where T : EngineObject
{
    private readonly Reserve<T> reserve;

    public BraskObjectPool(Func<T> factoryFunc, int initialSize)
    {
        reserve = new Reserve<T>(factoryFunc);
        Warm(initialSize);
    }

    public int Count => reserve.Count;

    public int CountUsedItems => reserve.LentCount;

    public void Warm(int capacity) => reserve.Warm(capacity);

    public T GetItem() => reserve.Take();

    /// <returns>False if the pool hasn't handed it out.</returns>
    public bool ReleaseItem(T item) => reserve.Return(item);

    /// <summary>Takes back whatever is in use.</summary>
    public void Dispose()
    {
        foreach (var item in reserve.ListLent())
            ReleaseItem(item);
    }
}
