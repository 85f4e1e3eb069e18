namespace Vesk.MiniGameBase.StaticPools;

// Spare lists, dictionaries and objects for code that needs one for a moment in each frame: one pool for each type, which is
// emptied when a game has been closed.

/// <summary>Hands out first what came back first.</summary>
[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public class ObjectPool<T> where T : class
{
    private readonly Func<T> func;
    private readonly Queue<T> unused = [];
    private readonly HashSet<T> isUnused = new(ReferenceEqualityComparer.Instance);

    public ObjectPool(Func<T> func, int initPoolSize)
    {
        this.func = func;
        Init(initPoolSize);
    }

    /// <summary>How many are idle.</summary>
    public int Count => unused.Count;

    /// <summary>Makes some ahead.</summary>
    public void Init(int initPoolSize)
    {
        for (var i = 0; i < initPoolSize; i++)
            Recycle(func());
    }

    public T Alloc()
    {
        if (!unused.TryDequeue(out var item))
            return func();

        isUnused.Remove(item);
        return item;
    }

    /// <summary>Takes an object back as it is. A second time, nothing happens, or it would get two owners.</summary>
    public void Recycle(T? t)
    {
        if (t != null && isUnused.Add(t))
            unused.Enqueue(t);
    }

    internal void Empty()
    {
        unused.Clear();
        isUnused.Clear();
    }
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class ListPoolStatic<T>
{
    private static readonly ObjectPool<List<T>> pool = new(static () => [], 0);

    static ListPoolStatic() => MiniGameEntry.Closed += pool.Empty;

    public static List<T> Get() => pool.Alloc();

    public static void Recycle(List<T> list)
    {
        list.Clear();
        pool.Recycle(list);
    }
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class DictionaryPoolStatic<TKey, TValue> where TKey : notnull
{
    private static readonly ObjectPool<Dictionary<TKey, TValue>> pool = new(static () => [], 0);

    static DictionaryPoolStatic() => MiniGameEntry.Closed += pool.Empty;

    public static Dictionary<TKey, TValue> Get() => pool.Alloc();

    public static void Recycle(Dictionary<TKey, TValue> dictionary)
    {
        dictionary.Clear();
        pool.Recycle(dictionary);
    }
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class ObjectPoolStatic<T> where T : class, new()
{
    private static readonly ObjectPool<T> pool = new(static () => new T(), 0);

    static ObjectPoolStatic() => MiniGameEntry.Closed += pool.Empty;

    public static T Get() => pool.Alloc();

    public static void Recycle(T t) => pool.Recycle(t);
}
