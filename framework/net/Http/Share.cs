using System.Diagnostics;
using Engine;

namespace War.Base;

/// <summary>What requests may take of a frame, however many there are: the rest of their work waits for the next ones.</summary>
internal static class Share
{
    private const double Milliseconds = 0.3;

    private static Queue<Action> Waiting => Statics<State>.Now.Waiting;

    /// <summary>Whether there is time left for more of what was begun then.</summary>
    public static bool IsLeft(long begun) => Stopwatch.GetElapsedTime(begun).TotalMilliseconds < Milliseconds;

    /// <summary>Hands a result to the main thread, from any.</summary>
    public static void Post(Action action)
    {
        var waiting = Waiting;
        lock (waiting)
        {
            waiting.Enqueue(action);
            if (waiting.Count == 1)
                MainThread.Post(Run);
        }
    }

    private static void Run()
    {
        var waiting = Waiting;
        var begun = Stopwatch.GetTimestamp();
        do
        {
            Action? action;
            lock (waiting)
                if (!waiting.TryPeek(out action))
                    return; // it was of a game that has ended
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error(error, "the end of a request");
            }

            lock (waiting)
                if (!waiting.TryDequeue(out _) || waiting.Count == 0)
                    return;
        }
        while (IsLeft(begun));
        MainThread.Post(Run);
    }

    private sealed class State
    {
        /// <summary>Locked. The first stays until it is done.</summary>
        public Queue<Action> Waiting { get; } = [];
    }
}
