using Engine;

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

    public virtual T Alloc()
    {
        if (!unused.TryDequeue(out var item))
            return func();

        isUnused.Remove(item);
        return item;
    }

    /// <summary>Takes an object back as it is. A second time, nothing happens, or it would get two owners.</summary>
    public virtual void Recycle(T? t)
    {
        if (t != null && isUnused.Add(t))
            unused.Enqueue(t);
    }
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class ListPoolStatic<T>
{
    public static List<T> Get() => Statics<Pool>.Now.Alloc();

    public static void Recycle(List<T> list)
    {
        list.Clear();
        Statics<Pool>.Now.Recycle(list);
    }

    private sealed class Pool() : ObjectPool<List<T>>(static () => [], 0);
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class DictionaryPoolStatic<TKey, TValue> where TKey : notnull
{
    public static Dictionary<TKey, TValue> Get() => Statics<Pool>.Now.Alloc();

    public static void Recycle(Dictionary<TKey, TValue> dictionary)
    {
        dictionary.Clear();
        Statics<Pool>.Now.Recycle(dictionary);
    }

    private sealed class Pool() : ObjectPool<Dictionary<TKey, TValue>>(static () => [], 0);
}

[Obsolete(OldNames.UseCopyPool, DiagnosticId = OldNames.Pools)]
public static class ObjectPoolStatic<T> where T : class, new()
{
    public static T Get() => Statics<Pool>.Now.Alloc();

    public static void Recycle(T t) => Statics<Pool>.Now.Recycle(t);

    private sealed class Pool() : ObjectPool<T>(static () => new T(), 0);
}
