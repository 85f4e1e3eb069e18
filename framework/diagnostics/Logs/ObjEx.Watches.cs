using System.Collections.Concurrent;
using System.Diagnostics;

/// <summary>Measures with named stopwatches. Here, too, the first argument is only there for who calls.</summary>
public static partial class ObjEx
{
    private static readonly ConcurrentDictionary<string, Stopwatch> watches = new();
    private static readonly List<(string Name, long Milliseconds)> snapshots = [];
    private static readonly Stopwatch snapshotWatch = new();
    private static string? snapshot;

    /// <summary>Starts a stopwatch.</summary>
    /// <param name="isCountTime">Whether one that was stopped goes on from where it was.</param>
    public static bool TimeWatch(object? a, string name, bool isCountTime = false)
    {
        var watch = watches.GetOrAdd(name, static _ => new Stopwatch());
        if (!isCountTime)
            watch.Reset();
        watch.Start();
        return true;
    }

    /// <summary>Stops a stopwatch and forgets it, unless its time shall be counted on.</summary>
    /// <returns>Milliseconds; -1 if it was never started.</returns>
    public static long StopWatch(object? a, string name, bool isCountTime = false)
    {
        if (!watches.TryGetValue(name, out var watch))
            return -1;

        watch.Stop();
        if (!isCountTime)
            watches.TryRemove(name, out _);
        return watch.ElapsedMilliseconds;
    }

    public static void ClearAll() => watches.Clear();

    /// <summary>A line for each stopwatch, with its seconds.</summary>
    public static string GetWatchStr(bool clearAll, string msg) =>
        msg + string.Concat(GetWatch(clearAll).Select(static watch => $"{watch.Key}:{watch.Value * 0.001}s\n"));

    /// <summary>The milliseconds of each stopwatch.</summary>
    public static Dictionary<string, long> GetWatch(bool clearAll)
    {
        var times = watches.ToDictionary(static watch => watch.Key, static watch => watch.Value.ElapsedMilliseconds);
        if (clearAll)
            ClearAll();
        return times;
    }

    /// <summary>Ends the part that is measured and begins the next one.</summary>
    public static void TimeSnapshoot(object? a, string name)
    {
        EndSnapshot();
        snapshot = name;
        snapshotWatch.Restart();
    }

    /// <summary>Ends the last part and gives a line for each, with its seconds.</summary>
    public static string GetSnapshoots(object? a, Action<string>? outCall, string msg)
    {
        EndSnapshot();
        var text = msg + string.Concat(snapshots.Select(static part => $"{part.Name}\t{part.Milliseconds * 0.001}s\n"));
        snapshots.Clear();
        outCall?.Invoke(text);
        return text;
    }

    private static void EndSnapshot()
    {
        if (snapshot != null)
            snapshots.Add((snapshot, snapshotWatch.ElapsedMilliseconds));
        snapshot = null;
    }
}
