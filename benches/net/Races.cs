using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;
using Peers;

namespace Net.Bench;

/// <summary>What frames take while a hundred files are each raced for on several mirrors, of which most fail.</summary>
internal static class Races
{
    private const int Count = 100;
    private const int Rounds = 3;
    private const double MostMilliseconds = 2;

    public static bool AreLight()
    {
        using var server = new ResourceServer { Files = { ["file"] = new byte[20_000] }, Manners = { ["late/"] = new() { LateMs = 300 }, ["fails/"] = new() { Status = 503 } } };
        var console = Console.Out;
        Console.SetOut(TextWriter.Null); // a terminal costs what it costs
        Race(server, Count);
        var times = Enumerable.Range(0, Rounds).SelectMany(_ => Race(server, Count)).Order().ToList();
        Console.SetOut(console);

        var (usual, most) = (times[times.Count / 2], times[times.Count * 19 / 20]);
        Console.WriteLine($"a frame with {Count} mirror races: {usual:F2} ms, 19 of 20 under {most:F2} ms, the longest {times[^1]:F2} ms (promised: 19 of 20 under {MostMilliseconds} ms)");
        return most < MostMilliseconds;
    }

    private static List<double> Race(ResourceServer server, int count)
    {
        using var game = new PlayedGame { WaitsForWork = false };
        var races = Enumerable.Range(0, count).Select(_ => new RockHttp()).ToList();
        foreach (var race in races)
        {
            race.SetUrls("file", [server.Address + "fails/file", server.Address + "late/file", "http://127.0.0.1:1/file"]);
            race.Start();
        }

        var times = new List<double>();
        while (!races.TrueForAll(static race => race.finish))
        {
            var begun = GetTime();
            game.RunFrames();
            times.Add(GetTime() - begun);
            Thread.Sleep(10);
        }

        return times;
    }

    /// <summary>What this thread has worked, in milliseconds, since others may want the processor. Where that isn't known, all time.</summary>
    private static double GetTime()
    {
        const int thisThread = 3;
        if (!OperatingSystem.IsLinux())
            return Stopwatch.GetElapsedTime(0).TotalMilliseconds;

        var time = new long[2]; // seconds, nanoseconds
        _ = clock_gettime(thisThread, time);
        return (time[0] * 1e3) + (time[1] / 1e6);
    }

    [DllImport("libc")]
    private static extern int clock_gettime(int clock, long[] time);
}
