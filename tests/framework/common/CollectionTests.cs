using System.Collections.Concurrent;
using Common;
using Engine.Tests;
using War.Common;

namespace Framework.Tests.Common;

public class CollectionTests : EngineTest
{
    [Fact]
    public void A_fast_list_fills_gaps_with_its_last_item()
    {
        FastList<string> list = ["a", "b", "c"];
        Assert.Equal("c", list.RemoveAtSwap(0));
        Assert.Null(list.RemoveAtSwap(1));
        Assert.Equal(["c"], list);
        Assert.Throws<ArgumentOutOfRangeException>(() => list.RemoveAtSwap(1));
        Assert.Single(list);
    }

    [Fact]
    public void A_priority_queue_gives_the_smallest_first()
    {
        var queue = new PriorityQueue<int>();
        foreach (var number in (int[])[5, 1, 3])
            queue.Enqueue(number);
        Assert.Equal("1 5 3 count = 3", queue.ToString());

        var chance = new System.Random(1);
        for (var i = 0; i < 200; i++)
            queue.Enqueue(chance.Next(50));
        Assert.True(queue.IsConsistent());

        var given = Enumerable.Range(0, queue.Count()).Select(_ => queue.Dequeue()).ToList();
        Assert.Equal(given.Order(), given);
        Assert.Equal("count = 0", queue.ToString());
    }

    [Fact]
    public void Arrays_with_equal_numbers_are_equal_keys()
    {
        var comparer = new IntArrayComparer();
        Assert.True(comparer.Equals([1, 2], [1, 2]) && !comparer.Equals([1, 2], [1]) && !comparer.Equals([1, 2], [2, 1]));
        Assert.Equal((17, 9018), (comparer.GetHashCode([]), comparer.GetHashCode([1, 2])));
    }

    [Fact]
    public void A_safe_dictionary_can_be_read_while_it_is_walked()
    {
        var map = new SafeDictionary<string, int>(-1) { ["a"] = 1 };
        Assert.Throws<KeyNotFoundException>(() => map["b"]);
        Parallel.For(0, 1000, i => map[$"{i}"] = i);

        var sum = 0;
        map.IterExe((key, value) => sum += map.ContainsKey(key) ? value : 0);
        Assert.Equal(1 + (999 * 1000 / 2), sum);
    }

    [Fact]
    public void Work_is_done_in_order_and_errors_do_not_end_it()
    {
        var done = new ConcurrentQueue<object?>();
        using var end = new ManualResetEventSlim();
        var pool = new ScriptThreadPool(1);
        pool.QueueUserWorkItem(null, null);
        pool.QueueUserWorkItem(static _ => throw new InvalidOperationException("bad work"), null);
        pool.QueueUserWorkItem(done.Enqueue, 1);
        pool.QueueUserWorkItem(done.Enqueue, 2);
        pool.QueueUserWorkItem(_ => end.Set(), null);
        Assert.True(end.Wait(10_000, TestContext.Current.CancellationToken));

        pool.Abort();
        pool.QueueUserWorkItem(done.Enqueue, 3);
        Assert.Equal([1, 2], done);
        Assert.Contains("bad work", Assert.Single(Play.Errors));
        new ScriptThreadPool(0).Abort();
    }

    [Fact]
    public void Scripts_are_called_on_the_main_thread_only()
    {
        using var state = new Scripting.ScriptState();
        var count = (Scripting.ScriptFunction)state.Run("return function(step) total = (total or 0) + step end")[0]!;
        var pool = new ScriptThreadPool(2);
        pool.QueueUserWorkItem(count.As<ScriptThreadPool.WaitCallback>(), 5);

        for (var i = 0; i < 1000 && state.Run("return total")[0] == null; i++)
        {
            Thread.Sleep(1);
            Play.RunFrames(1);
        }

        pool.Abort();
        Assert.Equal(5, Convert.ToInt32(state.Run("return total")[0]));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_a_script_has_planned_ends_with_the_pool()
    {
        using var state = new Scripting.ScriptState();
        var count = (Scripting.ScriptFunction)state.Run("return function() total = (total or 0) + 1 end")[0]!;
        var pool = new ScriptThreadPool(1);
        for (var i = 0; i < 3; i++)
            pool.QueueUserWorkItem(count.As<ScriptThreadPool.WaitCallback>(), null);
        Assert.True(SpinWait.SpinUntil(() => pool.m_JobQueue.Count == 0, 10_000));

        pool.Abort();
        Play.RunFrames(3);
        Assert.Null(state.Run("return total")[0]);
    }

    [Fact]
    public void A_grow_list_keeps_its_array()
    {
        var list = new GrowList<string>();
        Assert.Null(list.ToArray());
        for (var i = 0; i < 33; i++)
            list.Add($"{i % 10}{(char)('a' + i / 10)}");
        Assert.Equal(64, list.buffer!.Length);

        list.Insert(-1, "end");
        list.Insert(0, "start");
        Assert.Equal(("start", "end", 35), (list[0], list.Pop()!, list.size + 1));
        Assert.True(list.Remove("start"));
        Assert.False(list.Remove("start"));
        list.Sort(static (a, b) => a[0] - b[0]);
        Assert.Equal(["0a", "0b", "0c", "0d", "1a"], list.Take(5));
        list.Sort(static (a, b) => a[1] < b[1] ? 1 : 0); // only tells who belongs behind
        Assert.Equal(["0d", "1d", "2d", "0c"], list.Take(4));
        Assert.Equal(33, list.ToArray()!.Length);
    }
}
