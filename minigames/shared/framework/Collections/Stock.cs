namespace BraskG.Pool;

/// <summary>What the pools of collections have in common. It may be used on any thread, and is forgotten after each game.</summary>
/// <param name="name">What its things are called in errors.</param>
/// <param name="comparer">Tells its things apart; without one, each is only equal to itself.</param>
internal class Stock<T>(string name, string parameter, IEqualityComparer<T>? comparer = null) where T : class
{
    private readonly Stack<T> free = new();
    private readonly HashSet<T> busy = new(comparer ?? ReferenceEqualityComparer.Instance);
    private readonly Lock gate = new();

    /// <summary>Hands out the one that came back last, or a new one.</summary>
    /// <param name="prepare">Done to it first.</param>
    public T Take(Func<T> make, Action<T>? prepare = null)
    {
        lock (gate)
        {
            if (free.Count == 0)
                free.Push(make());
            var item = free.Pop();
            prepare?.Invoke(item);
            busy.Add(item);
            return item;
        }
    }

    /// <param name="clean">Done to it first.</param>
    public void Return(T item, Action<T>? clean = null)
    {
        lock (gate)
        {
            if (!busy.Remove(item))
                throw new ArgumentException($"The {name} to free is not in use by the pool.", parameter);
            clean?.Invoke(item);
            free.Push(item);
        }
    }
}
