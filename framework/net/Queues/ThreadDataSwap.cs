namespace War.Base;

/// <summary>One thread fills buffers; another uses them and gives them back. The pool belongs to the first.</summary>
public sealed class ThreadDataSwap
{
    private readonly MemPool pool = new();
    private readonly ThreadQueue<ByteData> filled = new();
    private readonly ThreadQueue<ByteData> used = new();

    public bool Create() => pool.Create() && filled.Create() && used.Create();

    public QueueNode<ByteData> Aloc(int nSize) => pool.Aloc(nSize);

    public void Push(QueueNode<ByteData> node) => filled.Push(node);

    public QueueNode<ByteData>? Pop() => filled.Pop();

    public void Recycle(QueueNode<ByteData> node) => used.Push(node);

    /// <summary>Brings back to the pool what has been used.</summary>
    public void Update()
    {
        while (used.Pop() is { } node)
            pool.Recycle(node);
    }

    public int DataCount() => filled.Size();

    public void Release()
    {
        pool.Release();
        filled.Release();
        used.Release();
    }
}
