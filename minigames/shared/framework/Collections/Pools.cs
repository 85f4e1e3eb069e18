using System.Collections.Concurrent;
using Engine;

namespace BraskG.Pool;

// Collections that are used again and again. Each game has its own. What comes from New goes to Free once, and isn't
// touched after that.

public static class BraskListPool<TGame, T>
{
    public static List<T> New() => Statics<Home>.Now.Take(static () => []);

    public static void Free(List<T> list) => Statics<Home>.Now.Return(list, static list => list.Clear());

    private sealed class Home() : Stock<List<T>>("list", "list");
}

public static class ArrayPool<TGame, T>
{
    public static T[] New(int length) => Of(length).Take(() => new T[length]);

    public static void Free(T[] array) => Of(array?.Length ?? 0).Return(array!, static array => Array.Clear(array));

    private static Stock<T[]> Of(int length) => Statics<Home>.Now.GetOrAdd(length, static _ => new Stock<T[]>("array", "array"));

    private sealed class Home : ConcurrentDictionary<int, Stock<T[]>>;
}

public static class DictionaryPool<TGame, TKey, TValue> where TKey : notnull
{
    /// <param name="source">What it holds at first.</param>
    public static Dictionary<TKey, TValue> New(Dictionary<TKey, TValue>? source = null)
    {
        var dictionary = Statics<Home>.Now.Take(static () => []);
        foreach (var (key, value) in source ?? [])
            dictionary.Add(key, value);
        return dictionary;
    }

    public static void Free(Dictionary<TKey, TValue> dictionary) => Statics<Home>.Now.Return(dictionary, static dictionary => dictionary.Clear());

    private sealed class Home() : Stock<Dictionary<TKey, TValue>>("dictionary", "dictionary");
}

public static class HashSetPool<TGame, T>
{
    public static HashSet<T> New() => Statics<Home>.Now.Take(static () => []);

    public static void Free(HashSet<T> HashSet) => Statics<Home>.Now.Return(HashSet, static set => set.Clear());

    private sealed class Home() : Stock<HashSet<T>>("polyh set", "HashSet");
}

public static class QueuePool<TGame, T>
{
    public static Queue<T> New() => Statics<Home>.Now.Take(static () => new Queue<T>());

    public static void Free(Queue<T> queue) => Statics<Home>.Now.Return(queue, static queue => queue.Clear());

    private sealed class Home() : Stock<Queue<T>>("queue", "queue");
}

public static class StackPool<TGame, T>
{
    public static Stack<T> New() => Statics<Home>.Now.Take(static () => new Stack<T>());

    public static void Free(Stack<T> stack) => Statics<Home>.Now.Return(stack, static stack => stack.Clear());

    private sealed class Home() : Stock<Stack<T>>("stack", "stack");
}

/// <summary>What is told when it leaves its pool, and when it comes back.</summary>
public interface IPoolable
{
    void New();

    void Free();
}

public static class GenericPool<TGame, T> where T : class, IPoolable
{
    public static T New(Func<T> constructor) => Statics<Home>.Now.Take(constructor, static item => item.New());

    public static void Free(T item) => Statics<Home>.Now.Return(item, static item => item.Free());

    private sealed class Home() : Stock<T>("item", "item");
}

/// <summary>Hands things out as they came back. These may also be a script's tables, which C# sees as another object each time.</summary>
public static class ManualPool<TGame, T> where T : class
{
    public static T New(Func<T> constructor) => Statics<Home>.Now.Take(constructor);

    public static void Free(T item) => Statics<Home>.Now.Return(item);

    private sealed class Home() : Stock<T>("item", "item", EqualityComparer<T>.Default);
}
