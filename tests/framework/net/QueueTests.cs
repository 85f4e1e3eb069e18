using War.Base;

namespace Framework.Tests;

public sealed class QueueTests
{
    private const int Count = 200_000;

    [Fact]
    public void Items_cross_threads_in_their_order()
    {
        var bare = new ThreadQueueEx<int>();
        bare.Create();
        Check(i => bare.Push(i + 1), () => bare.Pop() - 1);
        Assert.Equal(0, bare.Pop());

        var switched = new SwitchQueue<int>();
        Check(switched.Push, () =>
        {
            if (switched.Empty())
                switched.Switch();
            return switched.Empty() ? -1 : switched.Pop();
        });

        var buffers = new ThreadDataSwap();
        buffers.Create();
        var made = new HashSet<ByteData>();
        Check(
            i =>
            {
                buffers.Update();
                var node = buffers.Aloc(4);
                made.Add(node.item!);
                BitConverter.TryWriteBytes(node.item!.data, i);
                buffers.Push(node);
                SpinWait.SpinUntil(() => buffers.DataCount() < 10);
            },
            () =>
            {
                if (buffers.Pop() is not { } node)
                    return -1;
                var number = BitConverter.ToInt32(node.item!.data);
                buffers.Recycle(node);
                return number;
            });
        Assert.InRange(made.Count, 1, Count / 10); // most have been used again
    }

    [Theory]
    [InlineData(0, 8)]
    [InlineData(7, 8)]
    [InlineData(8, 16)]
    [InlineData(128, 256)]
    [InlineData(1023, 1024)]
    [InlineData(1024, 0)]
    public void Buffers_have_a_few_sizes(int needed, int size)
    {
        var pool = new MemPool();
        pool.Create();
        Assert.Equal(size, pool.GetBoundSize(needed));
        var node = pool.Aloc(needed);
        var buffer = node.item!;
        Assert.Equal(size == 0 ? needed : size, buffer.data.Length);
        pool.Recycle(node);
        Assert.Equal(size != 0, pool.Aloc(needed).item == buffer);
    }

    /// <param name="take">Gives -1 if nothing is there.</param>
    private static void Check(Action<int> add, Func<int> take)
    {
        var adder = new Thread(() =>
        {
            for (var i = 0; i < Count; i++)
                add(i);
        });
        adder.Start();
        for (var next = 0; next < Count;)
        {
            var item = take();
            if (item == -1)
                continue;
            Assert.Equal(next++, item);
        }

        adder.Join();
    }
}
