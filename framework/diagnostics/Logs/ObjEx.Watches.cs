using Engine;
using System.Collections.Concurrent;
using System.Diagnostics;

/// <summary>Measures with named stopwatches. Here, too, the first argument is only there for who calls.</summary>
public static partial class ObjEx
{
    /// <summary>Starts a stopwatch.</summary>
    /// <param name="isCountTime">Whether one that was stopped goes on from where it was.</param>
    public static bool TimeWatch(object? a, string name, bool isCountTime = false)
    {
        var watch = Now.Watches.GetOrAdd(name, static _ => new Stopwatch());
        if (!isCountTime)
            watch.Reset();
        watch.Start();
        return true;
    }

    /// <summary>Stops a stopwatch and forgets it, unless its time shall be counted on.</summary>
    /// <returns>Milliseconds; -1 if it was never started.</returns>
    public static long StopWatch(object? a, string name, bool isCountTime = false)
    {
        if (!Now.Watches.TryGetValue(name, out var watch))
            return -1;

        watch.Stop();
        if (!isCountTime)
            Now.Watches.TryRemove(name, out _);
        return watch.ElapsedMilliseconds;
    }

    public static void ClearAll() => Now.Watches.Clear();

    /// <summary>A line for each stopwatch, with its seconds.</summary>
    public static string GetWatchStr(bool clearAll, string msg) =>
        msg + string.Concat(GetWatch(clearAll).Select(static watch => $"{watch.Key}:{watch.Value * 0.001}s\n"));

    /// <summary>The milliseconds of each stopwatch.</summary>
    public static Dictionary<string, long> GetWatch(bool clearAll)
    {
        var times = Now.Watches.ToDictionary(static watch => watch.Key, static watch => watch.Value.ElapsedMilliseconds);
        if (clearAll)
            ClearAll();
        return times;
    }

    /// <summary>Ends the part that is measured and begins the next one.</summary>
    public static void TimeSnapshoot(object? a, string name)
    {
        EndSnapshot();
        Now.Snapshot = name;
        Now.SnapshotWatch.Restart();
    }

    /// <summary>Ends the last part and gives a line for each, with its seconds.</summary>
    public static string GetSnapshoots(object? a, Action<string>? outCall, string msg)
    {
        EndSnapshot();
        var text = msg + string.Concat(Now.Snapshots.Select(static part => $"{part.Name}\t{part.Milliseconds * 0.001}s\n"));
        Now.Snapshots.Clear();
        outCall?.Invoke(text);
        return text;
    }

    private static void EndSnapshot()
    {
        if (Now.Snapshot != null)
            Now.Snapshots.Add((Now.Snapshot, Now.SnapshotWatch.ElapsedMilliseconds));
        Now.Snapshot = null;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public string? Snapshot;
        public readonly Stopwatch SnapshotWatch = new();
        public readonly ConcurrentDictionary<string, Stopwatch> Watches = new();
        public readonly List<(string Name, long Milliseconds)> Snapshots = [];
    }
}
