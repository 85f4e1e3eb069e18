using System.Numerics;

namespace War.Base;

/// <summary>Bytes of which the first <see cref="nLen"/> count.</summary>
public sealed class ByteData
{
    public byte[] data = [];
    public int nLen;
}

public interface IMemPool
{
    bool Create();

    void Release();

    QueueNode<ByteData> Aloc(int nSize);

    void Recycle(QueueNode<ByteData> node);

    void SetMaxQueueSize(int nSize);
}

/// <summary>Lends buffers, of a few sizes, to one thread at a time. Large ones are made anew each time.</summary>
public sealed class MemPool : IMemPool
{
    public const int MIN_SIZE = 8;
    public const int MAX_SIZE = 1024;

    private readonly Dictionary<int, ThreadQueue<ByteData>> free = [];
    private int mostFree = 30; // of each size

    public bool Create()
    {
        for (var size = MIN_SIZE; size <= MAX_SIZE; size *= 2)
            (free[size] = new ThreadQueue<ByteData>()).Create();
        return true;
    }

    /// <returns>An empty buffer with room for the bytes.</returns>
    public QueueNode<ByteData> Aloc(int nSize)
    {
        var size = GetBoundSize(nSize);
        if (free.TryGetValue(size, out var queue) && queue.Pop() is { } known)
        {
            known.item!.nLen = 0;
            return known;
        }

        return new QueueNode<ByteData> { item = new ByteData { data = new byte[size != 0 ? size : nSize] } };
    }

    /// <summary>Takes a buffer back. The caller forgets it.</summary>
    public void Recycle(QueueNode<ByteData> node)
    {
        if (node.item != null && free.TryGetValue(node.item.data.Length, out var queue) && queue.Size() < mostFree)
            queue.Push(node);
    }

    /// <summary>The smallest size above the one that is needed; 0 if there is none.</summary>
    public int GetBoundSize(int nSize) =>
        nSize >= MAX_SIZE ? 0 : Math.Max(MIN_SIZE, (int)BitOperations.RoundUpToPowerOf2((uint)Math.Max(nSize, 0) + 1));

    public void SetMaxQueueSize(int nSize) => mostFree = nSize;

    public void Release() => free.Clear();
}
