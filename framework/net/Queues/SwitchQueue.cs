namespace War.Base;

/// <summary>Two queues: one thread fills the one, another empties the other and then exchanges them.</summary>
public sealed class SwitchQueue<T>(int capacity)
{
    private readonly Lock gate = new();
    private Queue<T> consumed = new(capacity);
    private Queue<T> produced = new(capacity);

    public SwitchQueue()
        : this(16)
    {
    }

    public void Push(T obj)
    {
        lock (gate)
            produced.Enqueue(obj);
    }

    public T Pop() => consumed.Dequeue();

    public bool Empty() => consumed.Count == 0;

    /// <summary>Brings what was pushed until now to the thread that pops.</summary>
    public void Switch()
    {
        lock (gate)
            (consumed, produced) = (produced, consumed);
    }

    public void Clear()
    {
        lock (gate)
        {
            consumed.Clear();
            produced.Clear();
        }
    }
}
