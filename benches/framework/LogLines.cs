/*
 * Measures how long Log.Info holds up its caller, from one thread and from four at once. A writer
 * that flushes after each line is timed for comparison and printed, but does not decide the
 * result. AreCheap sends the log to a temporary folder and mutes the console while it measures; it
 * shuts the log down before it deletes that folder.
 */
using System.Diagnostics;
using Engine;
using War.Base;

namespace Framework.Bench;

/// <summary>What a line for the log file costs the thread that writes it, beside one that is written in place.</summary>
internal static class LogLines
{
    private const int Lines = 1000;
    private const int Rounds = 300;
    private const double MostMicroseconds = 3;

    public static bool AreCheap()
    {
        var folder = Directory.CreateTempSubdirectory("bench");
        Folders.Persistent = folder.FullName;
        // The limit is 3,000,000, twice the 1,500,000 lines that one thread and then four write
        // here.
        LogDebug.Instance.SetEnableLog(true, limitCount: Lines * Rounds * 10);
        LogDebug.Instance.CHECK_LOG_INTERVAL_TIME = 1;
        using var inPlace = new StreamWriter(Path.Combine(folder.FullName, "peer.log")) { AutoFlush = true };

        var console = Console.Out;
        Console.SetOut(TextWriter.Null); // a terminal costs what it costs
        var alone = Measure(WriteLog);
        var together = MeasureTogether(4);
        var peer = Measure(i => inPlace.WriteLine("the player has opened chest " + i));
        Console.SetOut(console);

        LogDebug.Instance.Destroy();
        folder.Delete(recursive: true);
        Console.WriteLine($"a line for the log file: {alone:F2} µs, from one of 4 threads: {together:F2} µs, written in place: {peer:F2} µs (promised: under {MostMicroseconds} µs)");
        return alone < MostMicroseconds && together < MostMicroseconds;
    }

    private static double MeasureTogether(int threads)
    {
        var times = new double[threads];
        var work = Enumerable.Range(0, threads)
            .Select(number => new Thread(() => times[number] = Measure(WriteLog)))
            .ToList();
        work.ForEach(static thread => thread.Start());
        work.ForEach(static thread => thread.Join());
        return times.Max();
    }

    private static void WriteLog(int i) => Log.Info("the player has opened chest " + i);

    /// <summary>The microseconds of one line, by the median of all rounds.</summary>
    private static double Measure(Action<int> write)
    {
        // A round of 1,000 lines that takes 2,500 µs gives 2.5 µs a line, with the making of the
        // text included. The median ignores the few rounds that something has held up.
        var times = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Lines; i++)
                write(i);
            times[round] = Stopwatch.GetElapsedTime(start).TotalMicroseconds / Lines;
        }

        Array.Sort(times);
        return times[Rounds / 2];
    }
}
