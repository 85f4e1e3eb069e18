using System.Collections.Concurrent;

namespace BraskG.Pool;

// Collections that are used again and again. Each game has its own. What comes from New goes to Free once, and isn't
// touched after that.

public static class BraskListPool<TGame, T>
{
    private static readonly Stock<List<T>> stock = new("list", "list");

    public static List<T> New() => stock.Take(static () => []);

    public static void Free(List<T> list) => stock.Return(list, static list => list.Clear());
}

public static class ArrayPool<TGame, T>
{
    private static readonly ConcurrentDictionary<int, Stock<T[]>> stocks = new();

    public static T[] New(int length) => Of(length).Take(() => new T[length]);

    public static void Free(T[] array) => Of(array.Length).Return(array, static array => Array.Clear(array));

    private static Stock<T[]> Of(int length) => stocks.GetOrAdd(length, static _ => new Stock<T[]>("array", "array"));
}

public static class DictionaryPool<TGame, TKey, TValue> where TKey : notnull
{
    private static readonly Stock<Dictionary<TKey, TValue>> stock = new("dictionary", "dictionary");

    /// <param name="source">What it holds at first.</param>
    public static Dictionary<TKey, TValue> New(Dictionary<TKey, TValue>? source = null)
    {
        var dictionary = stock.Take(static () => []);
        foreach (var (key, value) in source ?? [])
            dictionary.Add(key, value);
        return dictionary;
    }

    public static void Free(Dictionary<TKey, TValue> dictionary) => stock.Return(dictionary, static dictionary => dictionary.Clear());
}

public static class HashSetPool<TGame, T>
{
    private static readonly Stock<HashSet<T>> stock = new("polyh set", "HashSet");

    public static HashSet<T> New() => stock.Take(static () => []);

    public static void Free(HashSet<T> HashSet) => stock.Return(HashSet, static set => set.Clear());
}

public static class QueuePool<TGame, T>
{
    private static readonly Stock<Queue<T>> stock = new("queue", "queue");

    public static Queue<T> New() => stock.Take(static () => new Queue<T>());

    public static void Free(Queue<T> queue) => stock.Return(queue, static queue => queue.Clear());
}

public static class StackPool<TGame, T>
{
    private static readonly Stock<Stack<T>> stock = new("stack", "stack");

    public static Stack<T> New() => stock.Take(static () => new Stack<T>());

    public static void Free(Stack<T> stack) => stock.Return(stack, static stack => stack.Clear());
}

/// <summary>What is told when it leaves its pool, and when it comes back.</summary>
public interface IPoolable
{
    void New();

    void Free();
}

public static class GenericPool<TGame, T> where T : class, IPoolable
{
    private static readonly Stock<T> stock = new("item", "item");

    public static T New(Func<T> constructor) => stock.Take(constructor, static item => item.New());

    public static void Free(T item) => stock.Return(item, static item => item.Free());
}

/// <summary>Hands things out as they came back.</summary>
public static class ManualPool<TGame, T> where T : class
{
    private static readonly Stock<T> stock = new("item", "item");

    public static T New(Func<T> constructor) => stock.Take(constructor);

    public static void Free(T item) => stock.Return(item);
}
