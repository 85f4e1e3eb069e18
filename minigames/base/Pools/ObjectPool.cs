namespace Vesk.MiniGameBase;

/// <summary>What is made ready when it leaves a pool, and tidied up when it comes back.</summary>
public interface IPoolable
{
    void Init();

    void Reset();
}

/// <summary>The one pool of each class.</summary>
[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class ObjectPool<T> where T : class, new()
{
    private static readonly SimpleObjectPool<T> pool = new();

    static ObjectPool() => MiniGameEntry.Closed += static () => pool.Count = 0;

    public static int Count
    {
        get => pool.Count;
        set => pool.Count = value;
    }

    public static int Capacity
    {
        get => pool.Capacity;
        set => pool.Capacity = value;
    }

    public static void SetMinCount(int count) => pool.SetMinCount(count);

    public static T Acquire() => pool.Acquire();

    public static void Release(T item) => pool.Release(item);

    public static string GetDetails() => pool.GetDetails();
}

/// <summary>Takes from the pools, and gives back.</summary>
[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class ObjectPool
{
    public static T Acquire<T>() where T : class, IPoolable, new()
    {
        var item = ObjectPool<T>.Acquire();
        item.Init();
        return item;
    }

    public static void Release<T>(T item) where T : class, IPoolable, new()
    {
        item.Reset();
        ObjectPool<T>.Release(item);
    }

    /// <summary>As above, and empties the caller's variable.</summary>
    public static void Release<T>(ref T? item) where T : class, IPoolable, new()
    {
        Release(item!);
        item = null;
    }

    public static LinkedList<T> AcquireLinkedList<T>() => ObjectPool<LinkedList<T>>.Acquire();

    public static void Release<T>(LinkedList<T> list)
    {
        list.Clear();
        ObjectPool<LinkedList<T>>.Release(list);
    }
}
