namespace War.Common;

/// <summary>Gives out the smallest of its items first.</summary>
public class PriorityQueue<T> where T : IComparable<T>
{
    // A heap: none is smaller than its parent, which stands at half its index.
    private readonly FastList<T> data = [];

    public void Enqueue(T item)
    {
        var child = data.Count;
        data.Add(item);
        while (child > 0)
        {
            var parent = (child - 1) / 2;
            if (data[child].CompareTo(data[parent]) >= 0)
                return;

            (data[child], data[parent]) = (data[parent], data[child]);
            child = parent;
        }
    }

    /// <summary>Takes out the smallest; there must be one.</summary>
    public T Dequeue()
    {
        var smallest = data[0];
        data.RemoveAtSwap(0);
        for (var parent = 0; ;)
        {
            var child = (2 * parent) + 1;
            if (child + 1 < data.Count && data[child + 1].CompareTo(data[child]) < 0)
                child++;
            if (child >= data.Count || data[parent].CompareTo(data[child]) <= 0)
                return smallest;

            (data[child], data[parent]) = (data[parent], data[child]);
            parent = child;
        }
    }

    /// <summary>The smallest; there must be one.</summary>
    public T Peek() => data[0];

    public int Count() => data.Count;

    /// <summary>The items themselves, in the order in which they are kept.</summary>
    public FastList<T> GetData() => data;

    public void Clear() => data.Clear();

    public override string ToString() => string.Concat(data.Select(static item => item + " ")) + "count = " + data.Count;

    /// <summary>Whether the order is right; it isn't if items were changed while they waited.</summary>
    public bool IsConsistent()
    {
        for (var child = 1; child < data.Count; child++)
            if (data[(child - 1) / 2].CompareTo(data[child]) > 0)
                return false;
        return true;
    }
}
