using Engine;
namespace War.Script;

/// <summary>What scripts make to get frames and timers without a scene object. It has a clock of its own.</summary>
public class BaseObject : IDisposable
{
    private readonly List<Timer> timers = [];
    private Action<float>? update;
    private Action<float>? fixedUpdate;
    private Action? lateUpdate;
    private UPDATE_FLAG listed;
    private double now;
    private bool keepsClock;
    private bool isDestroyed;

    /// <param name="elapsed">Seconds since the timer was made or last called this.</param>
    /// <returns>Seconds until the next call, which is in the next frame if none are given, or a negative number to stop.</returns>
    public delegate float? TimerCallback(float elapsed);

    public void SetUpdateTimer(Action<float>? func)
    {
        update = func;
        ListForFrames();
    }

    public void SetFixedUpdateTimer(Action<float>? func)
    {
        fixedUpdate = func;
        List(UPDATE_FLAG.UPDATE_FLAG_FIXEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_FIXEDUPDATE, func != null);
    }

    public void SetLateUpdateTimer(Action? func)
    {
        lateUpdate = func;
        List(UPDATE_FLAG.UPDATE_FLAG_LATEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_LATEDUPDATE, func != null);
    }

    /// <param name="cycle">Seconds until the first call.</param>
    /// <returns>The timer's number for <see cref="RemoveTimer"/>, or 0 if there is nothing to call.</returns>
    public int AddTimer(float cycle, TimerCallback? func)
    {
        if (func == null || isDestroyed)
            return 0;

        timers.Add(new Timer(++Now.LastTimer, func) { Due = now + cycle, LastCall = now });
        ListForFrames();
        return Now.LastTimer;
    }

    public void RemoveTimer(int nTimerID)
    {
        foreach (var timer in timers)
        {
            if (timer.Number == nTimerID)
                timer.Call = null;
        }
    }

    /// <summary>Keeps the clock running while there is nothing to call.</summary>
    public void StartFrameUpdate()
    {
        keepsClock = true;
        ListForFrames();
    }

    public virtual void Update(float deltaTime)
    {
        now += deltaTime;
        Guarded.Call(update, deltaTime);
        RunTimers();
        ListForFrames();
    }

    public virtual void FixedUpdate(float fixedDeltaTime) => fixedUpdate?.Invoke(fixedDeltaTime);

    public virtual void LateUpdate() => lateUpdate?.Invoke();

    /// <summary>Ends all functions and timers. May be called by one of them.</summary>
    public virtual void Dispose()
    {
        isDestroyed = true;
        keepsClock = false;
        timers.Clear();
        SetLateUpdateTimer(null);
        SetUpdateTimer(null);
        SetFixedUpdateTimer(null);
        GC.SuppressFinalize(this);
    }

    /// <summary>Each timer is called once at most, however late it is. New ones wait for the next frame.</summary>
    private void RunTimers()
    {
        var count = timers.Count;
        for (var i = 0; i < Math.Min(count, timers.Count);)
        {
            var timer = timers[i];
            if (timer.Call == null)
            {
                timers[i] = timers[--count];
                timers[count] = timers[^1]; // which may be a new one
                timers.RemoveAt(timers.Count - 1);
                continue;
            }

            if (now >= timer.Due)
                Guarded.Call(static due => due.timer.Run(due.now), (timer, now));
            i++;
        }
    }

    private void ListForFrames() =>
        List(UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE, update != null || timers.Count > 0 || keepsClock);

    private void List(UPDATE_FLAG flag, TRIGGER_TYPE phase, bool hasWork)
    {
        hasWork &= !isDestroyed;
        if (listed.HasFlag(flag) == hasWork)
            return;

        listed ^= flag;
        if (hasWork)
            ObjectManager.Instance?.RegisterTrigger(phase, this);
        else
            ObjectManager.Instance?.UnregisterTrigger(phase, this);
    }

    private sealed class Timer(int number, TimerCallback call)
    {
        public readonly int Number = number;
        public TimerCallback? Call = call; // null once it has stopped
        public double Due;
        public double LastCall;

        public void Run(double now)
        {
            var delay = Call!((float)(now - LastCall)) ?? 0;
            LastCall = now;
            Due = now + delay;
            if (delay < 0)
                Call = null;
        }
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public int LastTimer = 1; }
}
