using Engine;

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
    private static SimpleObjectPool<T> Pool => Statics<SimpleObjectPool<T>>.Now;

    public static int Count
    {
        get => Pool.Count;
        set => Pool.Count = value;
    }

    public static int Capacity
    {
        get => Pool.Capacity;
        set => Pool.Capacity = value;
    }

    public static void SetMinCount(int count) => Pool.SetMinCount(count);

    public static T Acquire() => Pool.Acquire();

    public static void Release(T item) => Pool.Release(item);

    public static string GetDetails() => Pool.GetDetails();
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
