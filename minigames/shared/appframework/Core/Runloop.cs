using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore;

/// <summary>A piece of work for the main thread.</summary>
public abstract class RunloopObserver
{
    public virtual void Operate()
    {
    }

    public virtual void Reset()
    {
    }
}

public sealed class ActionObserver(Action? action) : RunloopObserver
{
    public override void Operate() => action?.Invoke();
}

/// <summary>Runs pieces of work in the next frame. They can be handed over on any thread.</summary>
public static class Runloop
{
    public static void Add(RunloopObserver observer) => MainThread.Post(observer.Operate);
}

/// <summary>Between the main thread and others.</summary>
public static class MainThreadQueue
{
    /// <summary>Runs something beside the frame.</summary>
    public static Task RunAsync(Action action) => Worker.Run(action);

    /// <param name="delay">In seconds of game time.</param>
    public static void QueueOnMainThread(Action action, float delay = 0) => MainThread.Post(() =>
    {
        if (delay > 0)
            Tweens.CallLater(delay, action);
        else
            action();
    });
}
