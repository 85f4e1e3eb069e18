using Engine;
using Vesk.MiniGameBase;

namespace RocketAim;

/// <summary>Makes calls later, in the game's time: nothing is due while it is paused.</summary>
public sealed class TimerSvc : OneInLevel<TimerSvc>
{
    private readonly Dictionary<int, Tween> tasks = [];
    private int lastId;

    /// <param name="callback">Gets the task's number.</param>
    /// <param name="delay">In milliseconds.</param>
    /// <returns>The number by which the task can be cancelled.</returns>
    public int AddTimerTask(Action<int> callback, double delay)
    {
        var id = ++lastId;
        tasks[id] = Tweens.CallLater((float)(delay / 1000), () =>
        {
            tasks.Remove(id);
            callback(id);
        }).For(this);
        return id;
    }

    public void DelTimerTask(int id)
    {
        if (tasks.Remove(id, out var task))
            task.Kill();
    }

    /// <summary>In milliseconds.</summary>
    public double GetNowTime() => Time.Now * 1000d;
}
