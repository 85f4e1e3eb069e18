using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Makes calls later, once or again and again, in game time ("Scale") or in real time ("Really").</summary>
[Obsolete("Use Tweens.CallLater, or a routine with Wait.Seconds.", DiagnosticId = OldNames.Timers)]
public sealed class Timer : SceneSingleton<Timer>
{
    private const int MinSize = 128;

    private readonly BinaryHeap<TimeItem> realQueue = new(MinSize, BinaryHeapSortMode.kMin);
    private readonly BinaryHeap<TimeItem> scaledQueue = new(MinSize, BinaryHeapSortMode.kMin);

    /// <summary>The clocks as they were in the last pass; new calls count from there.</summary>
    public float currentScaleTime { get; private set; } = -1;

    public float currentUnScaleTime { get; private set; } = -1;

    public TimeItem Post2Scale(Action callback, float delay, int repeat = 1)
    {
        var item = TimeItem.Acquire(callback, delay, repeat);
        Post2Scale(item);
        return item;
    }

    public void Post2Scale(TimeItem item) => Post(item, scaledQueue, currentScaleTime);

    public TimeItem Post2Really(Action callback, float delay, int repeat = 1)
    {
        var item = TimeItem.Acquire(callback, delay, repeat);
        Post2Really(item);
        return item;
    }

    /// <summary>At a time of the device's clock, to the second.</summary>
    public TimeItem Post2Really(Action callback, DateTime toTime)
    {
        var seconds = (toTime - DateTime.Now).TotalSeconds;
        if (seconds <= -1)
            Log.Warning("Timer Set Pass Time...");
        return Post2Really(callback, (float)Math.Truncate(Math.Max(seconds, 0)));
    }

    public void Post2Really(TimeItem item) => Post(item, realQueue, currentUnScaleTime);

    public void StartMgr()
    {
        currentUnScaleTime = Time.RealNow;
        currentScaleTime = Time.Now;
    }

    /// <summary>Drops all calls.</summary>
    public void ResetMgr()
    {
        realQueue.Clear();
        scaledQueue.Clear();
    }

    public void UpdateMgr()
    {
        StartMgr();
        Run(realQueue, currentUnScaleTime);
        Run(scaledQueue, currentScaleTime);
    }

    protected override void OnSingletonInit()
    {
        ResetMgr();
        StartMgr();
    }

    protected override void OnUpdate() => UpdateMgr();

    /// <summary>A call may have closed the game: those due in the same pass aren't made.</summary>
    protected override void OnDestroy() => ResetMgr();

    private static void Post(TimeItem item, BinaryHeap<TimeItem> queue, float now)
    {
        item.SortScore = now + item.DelayTime();
        queue.Insert(item);
    }

    private static void Run(BinaryHeap<TimeItem> queue, float now)
    {
        while (queue.Top() is { } item && (!item.isEnable || item.SortScore < now))
        {
            queue.Pop();
            if (item.isEnable)
                Call(item);
            if (item.isEnable && item.NeedRepeat())
                Post(item, queue, now);
            else
                item.Recycle();
        }
    }

    private static void Call(TimeItem item)
    {
        try
        {
            item.OnTimeTick();
        }
        catch (Exception error)
        {
            Log.Error(error, "a timer");
        }
    }
}
