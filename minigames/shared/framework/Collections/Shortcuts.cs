namespace BraskG.Pool;

// The pools of a game without the types of what they hold, and collections that are filled at once.

public static class XListPool<TGame>
{
    public static void Free<T>(List<T> list) => BraskListPool<TGame, T>.Free(list);

    public static List<T> ToListPooled<T>(IEnumerable<T> source)
    {
        var list = BraskListPool<TGame, T>.New();
        list.AddRange(source);
        return list;
    }
}

public static class XArrayPool<TGame>
{
    public static void Free<T>(T[] array) => ArrayPool<TGame, T>.Free(array);

    public static T[] ToArrayPooled<T>(IEnumerable<T> source)
    {
        var array = ArrayPool<TGame, T>.New(source.Count());
        var count = 0;
        foreach (var item in source)
            array[count++] = item;
        return array;
    }
}

public static class XDictionaryPool<TGame>
{
    public static void Free<TKey, TValue>(Dictionary<TKey, TValue> dictionary) where TKey : notnull => DictionaryPool<TGame, TKey, TValue>.Free(dictionary);
}

public static class XHashSetPool<TGame>
{
    public static void Free<T>(HashSet<T> HashSet) => HashSetPool<TGame, T>.Free(HashSet);

    public static HashSet<T> ToHashSetPooled<T>(IEnumerable<T> source)
    {
        var set = HashSetPool<TGame, T>.New();
        set.UnionWith(source);
        return set;
    }
}

public static class XQueuePool<TGame>
{
    public static void Free<T>(Queue<T> queue) => QueuePool<TGame, T>.Free(queue);

    public static Queue<T> ToQueuePooled<T>(IEnumerable<T> source)
    {
        var queue = QueuePool<TGame, T>.New();
        foreach (var item in source)
            queue.Enqueue(item);
        return queue;
    }
}

public static class XStackPool<TGame>
{
    public static void Free<T>(Stack<T> stack) => StackPool<TGame, T>.Free(stack);

    public static Stack<T> ToStackPooled<T>(IEnumerable<T> source)
    {
        var stack = StackPool<TGame, T>.New();
        foreach (var item in source)
            stack.Push(item);
        return stack;
    }
}
