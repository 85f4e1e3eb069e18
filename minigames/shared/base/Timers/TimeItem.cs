namespace Vesk.MiniGameBase;

/// <summary>A call that a <see cref="Timer"/> makes later. Its holder can cancel it, and see how often it has been made.</summary>
[Obsolete("Use Tweens.CallLater, or a routine with Wait.Seconds.", DiagnosticId = OldNames.Timers)]
public sealed class TimeItem : IBinaryHeapElement, IPoolable
{
    private float delayTime;
    private int repeatCount;

    public Action? callback { get; private set; }

    /// <summary>When it is due, on the clock of its queue.</summary>
    public float SortScore { get; set; }

    public int HeapIndex { get; set; }

    /// <summary>False once it has been cancelled.</summary>
    public bool isEnable { get; private set; } = true;

    /// <summary>Whether it is back in the pool, where others may take it.</summary>
    public bool IsRecycled { get; set; }

    /// <summary>How often the call has been made.</summary>
    public float Ticks { get; private set; }

    /// <param name="repeatCount">How often in all; a negative number means for ever, 0 once.</param>
    public static TimeItem Acquire(Action callback, float delayTime, int repeatCount = 1)
    {
        var item = ObjectPool.Acquire<TimeItem>();
        item.Set(callback, delayTime, repeatCount);
        return item;
    }

    public void Set(Action callback, float delayTime, int repeatCount)
    {
        Ticks = 0;
        this.callback = callback;
        this.delayTime = Math.Max(delayTime, 0); // else a repeated call would be due again and again in the same frame
        this.repeatCount = repeatCount;
    }

    public void Recycle() => ObjectPool.Release(this);

    public void Init()
    {
        IsRecycled = false;
        isEnable = true;
        Ticks = 0;
        HeapIndex = 0;
    }

    public void Reset()
    {
        IsRecycled = true;
        callback = null;
    }

    public void OnTimeTick()
    {
        try
        {
            if (callback != null)
            {
                Ticks++;
                callback();
            }
        }
        finally
        {
            if (repeatCount > 0)
                repeatCount--;
        }
    }

    public void Cancel()
    {
        isEnable = false;
        callback = null;
    }

    public bool NeedRepeat() => repeatCount != 0;

    public float DelayTime() => delayTime;

    public void RebuildHeap<T>(BinaryHeap<T> heap) where T : class, IBinaryHeapElement => heap.RebuildAtIndex(HeapIndex);
}
