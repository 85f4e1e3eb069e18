using Engine;

namespace BraskG;

public sealed class BraskObjectPoolContainer<T>(T item)
{
    public bool Used { get; private set; }

    public T Item { get; set; } = item;

    public void Consume() => Used = true;

    public void Release() => Used = false;
}

/// <summary>The copies of one template, handed out in turn. More are made when all are in use, or were destroyed.</summary>
public sealed class BraskObjectPool<T> where T : EngineObject
{
    private readonly Func<T> factoryFunc;
    private readonly List<BraskObjectPoolContainer<T>> list = [];
    private readonly Dictionary<T, BraskObjectPoolContainer<T>> lookup = [];
    private int lastIndex;

    public BraskObjectPool(Func<T> factoryFunc, int initialSize)
    {
        this.factoryFunc = factoryFunc;
        Warm(initialSize);
    }

    public int Count => list.Count;

    public int CountUsedItems => lookup.Count;

    public void Warm(int capacity)
    {
        for (var i = 0; i < capacity; i++)
            CreateContainer();
    }

    public T GetItem()
    {
        var slot = FindFree() ?? CreateContainer();
        if (slot.Item.IsDestroyed)
            slot.Item = factoryFunc();

        slot.Consume();
        lookup.Add(slot.Item, slot);
        return slot.Item;
    }

    /// <returns>False if the pool hasn't handed it out.</returns>
    public bool ReleaseItem(T item)
    {
        if (!lookup.Remove(item, out var slot))
            return false;

        slot.Release();
        return true;
    }

    /// <summary>Takes back whatever is in use.</summary>
    public void Dispose()
    {
        foreach (var slot in list)
            ReleaseItem(slot.Item);
    }

    private BraskObjectPoolContainer<T> CreateContainer()
    {
        var slot = new BraskObjectPoolContainer<T>(factoryFunc());
        list.Add(slot);
        return slot;
    }

    private BraskObjectPoolContainer<T>? FindFree()
    {
        for (var i = 0; i < list.Count; i++)
        {
            lastIndex = (lastIndex + 1) % list.Count;
            var slot = list[lastIndex];
            if (slot.Item.IsDestroyed)
                ReleaseItem(slot.Item); // its user won't give it back
            if (!slot.Used)
                return slot;
        }

        return null;
    }
}
