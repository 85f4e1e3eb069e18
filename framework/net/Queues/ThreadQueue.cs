namespace War.Base;

/// <summary>Carries an item through queues, and is used again afterwards.</summary>
public sealed class QueueNode<T>
{
    public T? item;
    public QueueNode<T>? next;
}

/// <summary>
/// Hands nodes from one thread to another without a lock. The item of a pushed node travels in the node that was pushed
/// before it, so what is popped is never the node that was pushed.
/// </summary>
public sealed class ThreadQueue<T>
{
    private QueueNode<T>? head;
    private QueueNode<T>? tail;
    private int pushed;
    private int popped;

    public bool Create()
    {
        head = tail = new QueueNode<T>();
        return true;
    }

    public void Push(QueueNode<T> node)
    {
        var last = tail!;
        last.item = node.item;
        node.item = default;
        node.next = null;
        tail = node;
        Volatile.Write(ref pushed, pushed + 1);
        Volatile.Write(ref last.next, node); // from here on, the other thread may take the item
    }

    public QueueNode<T>? Pop()
    {
        var first = head;
        if (first == null || Volatile.Read(ref first.next) is not { } next)
            return null;

        Volatile.Write(ref popped, popped + 1);
        head = next;
        first.next = null;
        return first;
    }

    public bool IsEmpty() => head == null || Volatile.Read(ref head.next) == null;

    /// <summary>About how many wait, while both threads are at work.</summary>
    public int Size() => Volatile.Read(ref pushed) - Volatile.Read(ref popped);

    public void Release()
    {
        while (Pop() != null)
        {
        }
    }
}

/// <summary>The same for bare items: it keeps the nodes.</summary>
public sealed class ThreadQueueEx<T>
{
    private readonly ThreadQueue<T> waiting = new();
    private readonly ThreadQueue<T> free = new();

    public bool Create() => waiting.Create() && free.Create();

    public void Push(T item)
    {
        var node = free.Pop() ?? new QueueNode<T>();
        node.item = item;
        waiting.Push(node);
    }

    public T? Pop()
    {
        if (waiting.Pop() is not { } node)
            return default;

        var item = node.item;
        node.item = default;
        free.Push(node);
        return item;
    }

    public bool IsEmpty() => waiting.IsEmpty();

    public int Size() => waiting.Size();

    public void Release()
    {
        waiting.Release();
        free.Release();
    }
}
