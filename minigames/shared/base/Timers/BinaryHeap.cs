namespace Vesk.MiniGameBase;

public enum BinaryHeapSortMode
{
    kMin,
    kMax,
}

public enum BinaryHeapBuildMode
{
    /// <summary>One by one.</summary>
    kNLog = 1,

    /// <summary>All at once; quicker for many.</summary>
    kN = 2,
}

public interface IBinaryHeapElement
{
    float SortScore { get; }

    /// <summary>Where it lies in its heap. The heap tells.</summary>
    int HeapIndex { set; }

    /// <summary>Finds its place anew, after its score has changed.</summary>
    void RebuildHeap<T>(BinaryHeap<T> heap) where T : class, IBinaryHeapElement;
}

/// <summary>Has the element with the smallest, or the largest, score on top.</summary>
public sealed class BinaryHeap<T> where T : class, IBinaryHeapElement
{
    private const int UsualSize = 10;
    private const int LeastGrowth = 4;
    private const int LargestSize = 1 << 30;
    private const float GrowthFactor = 1.6f;

    // From slot 1 on; those below slot i are 2i and 2i + 1.
    private T?[] slots;
    private BinaryHeapSortMode sortMode;
    private int count;

    public BinaryHeap(int minSize, BinaryHeapSortMode sortMode)
    {
        slots = new T?[Math.Max(minSize, 1)];
        this.sortMode = sortMode;
    }

    public BinaryHeap(T[] dataArray, BinaryHeapSortMode sortMode) : this(dataArray.Length + 1, sortMode) =>
        Insert(dataArray, BinaryHeapBuildMode.kN);

    public bool HasValue() => count > 0;

    public void Clear()
    {
        slots = new T?[UsualSize];
        count = 0;
    }

    public void Insert(T element)
    {
        Check(element);
        Append(element);
        SiftUp(count);
    }

    public void Insert(T[] dataArray, BinaryHeapBuildMode buildMode)
    {
        Check(dataArray);
        if (slots.Length < count + dataArray.Length + 1)
            Resize(count + dataArray.Length + 1);

        foreach (var element in dataArray)
        {
            if (buildMode == BinaryHeapBuildMode.kNLog)
                Insert(element);
            else
                Append(element);
        }

        if (buildMode != BinaryHeapBuildMode.kNLog)
            Build();
    }

    /// <summary>Takes the top element out; null if there is none.</summary>
    public T? Pop()
    {
        var top = Top();
        RemoveAt(1);
        return top;
    }

    public T? Top() => count > 0 ? slots[1] : null;

    public void Sort(BinaryHeapSortMode sortMode)
    {
        if (this.sortMode == sortMode)
            return;

        this.sortMode = sortMode;
        Build();
    }

    /// <summary>Puts the element of a slot in its right place, after its score has changed.</summary>
    public void RebuildAtIndex(int index)
    {
        if (index < 1 || index > count)
            return;

        if (index > 1 && IsBetter(slots[index]!, slots[index / 2]!))
            SiftUp(index);
        else
            SiftDown(index);
    }

    public void RemoveAt(int index)
    {
        if (index < 1 || index > count)
            return;

        var last = slots[count]!;
        slots[count--] = null;
        if (index > count)
            return;

        Put(last, index);
        RebuildAtIndex(index);
    }

    public T? GetElement(int index) => index >= 0 && index <= count ? slots[index] : null;

    private static void Check(object? value)
    {
        if (value == null)
            throw new NullReferenceException("BinaryHeap Not Support Insert Null Object");
    }

    private void Append(T element)
    {
        Check(element);
        if (count + 1 == slots.Length)
            Resize(Math.Max(slots.Length + LeastGrowth, (int)MathF.Round(slots.Length * GrowthFactor)));
        Put(element, ++count);
    }

    private void Build()
    {
        for (var i = count / 2; i >= 1; i--)
            SiftDown(i);
    }

    private void SiftUp(int index)
    {
        var element = slots[index]!;
        for (; index > 1 && IsBetter(element, slots[index / 2]!); index /= 2)
            Put(slots[index / 2]!, index);
        Put(element, index);
    }

    private void SiftDown(int index)
    {
        var element = slots[index]!;
        for (int child; (child = index * 2) <= count; index = child)
        {
            if (child < count && IsBetter(slots[child + 1]!, slots[child]!))
                child++;
            if (!IsBetter(slots[child]!, element))
                break;
            Put(slots[child]!, index);
        }

        Put(element, index);
    }

    private void Put(T element, int index)
    {
        slots[index] = element;
        element.HeapIndex = index;
    }

    private bool IsBetter(T a, T b) => sortMode == BinaryHeapSortMode.kMin ? a.SortScore < b.SortScore : a.SortScore > b.SortScore;

    private void Resize(int size)
    {
        if (size > LargestSize)
            throw new InvalidOperationException("Heap too large. \nLook for an endless loop that fills it");
        Array.Resize(ref slots, size);
    }
}
