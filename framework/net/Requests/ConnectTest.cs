using System.Diagnostics;
using System.Globalization;
using Engine;

namespace War.Script;

/// <summary>
/// Measures, every few days, how long two ways to the servers take: the direct one and another. Times are in milliseconds; 0 means that
/// there was no answer.
/// </summary>
public sealed class ConnectTest : Component
{
    private const int MostRequests = 1000;
    private const string TimeFormat = "yyyy-MM-dd HH:mm:ss";

    private static readonly HttpClient client = new(new SocketsHttpHandler { UseCookies = false }) { Timeout = Timeout.InfiniteTimeSpan };

    private Way direct = new(0);
    private Way indirect = new(0);
    private int parallel;
    private int total;
    private int counted;
    private int limit;

    public enum CONNECT_TYPE
    {
        DIRECTLY = 1,
        INDIRECTLY = 2,
    }

    /// <summary>Begins to measure. If that isn't due, the object goes.</summary>
    public void SendRequest(string url1, string url2)
    {
        if (!IsDue())
        {
            Object.Destroy();
            return;
        }

        Preferences.SetText("ConnectTest_lastTime", DateTime.Now.ToString(TimeFormat, CultureInfo.InvariantCulture));
        (direct, indirect) = (new Way(total), new Way(total));
        _ = Measure(direct, url1, "directly");
        _ = Measure(indirect, url2, "indirectly");
    }

    public bool GetDirectlyConnectComplete() => direct.IsComplete;

    public bool GetIndirectlyConnectComplete() => indirect.IsComplete;

    public double[] GetDirectlyConnectTime() => direct.GetTimes();

    public double[] GetIndirectlyConnectTime() => indirect.GetTimes();

    /// <summary>Those that count.</summary>
    public double[] GetValidDirectlyConnectTime() => GetMiddle(direct);

    /// <inheritdoc cref="GetValidDirectlyConnectTime"/>
    public double[] GetValidIndirectlyConnectTime() => GetMiddle(indirect);

    /// <summary>The average without the shortest and the longest. Sorts the times.</summary>
    public double GetDirectlyAverageConnectTime() => GetAverage(direct);

    /// <inheritdoc cref="GetDirectlyAverageConnectTime"/>
    public double GetIndirectlyAverageConnectTime() => GetAverage(indirect);

    protected override void OnCreate()
    {
        parallel = Math.Min(Preferences.GetInt("ConnectTest_ParallelismNum", 1), MostRequests);
        total = Math.Clamp(Preferences.GetInt("ConnectTest_totalNum", 5), 0, MostRequests);
        counted = Math.Max(0, Math.Min(Preferences.GetInt("ConnectTest_validNum", 3), total - 2));
        limit = Preferences.GetInt("ConnectTest_timeOut", 10000);
        (direct, indirect) = (new Way(total), new Way(total));
    }

    private static bool IsDue()
    {
        if (Preferences.GetInt("ConnectTest_switch", 1) == 0)
            return false;

        var hasLast = DateTime.TryParseExact(Preferences.GetText("ConnectTest_lastTime"), TimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var last);
        return !hasLast || (DateTime.Now - last).TotalSeconds >= Preferences.GetInt("ConnectTest_coolDown", 259200);
    }

    /// <summary>An address that no cache between here and the server knows.</summary>
    private static string MakeNew(string url) =>
        $"{url}?t={DateTime.UtcNow.Ticks / TimeSpan.TicksPerMinute}{System.Random.Shared.Next(10_000_000)}";

    private async Task Measure(Way way, string url, string name)
    {
        var each = parallel > 0 ? total / parallel : 0;
        await Task.WhenAll(Enumerable.Range(0, Math.Max(0, parallel)).Select(task =>
        {
            var address = MakeNew(url);
            return Task.Run(() => Ask(way, address, task * each, each));
        }));
        way.IsComplete = true;
        Log.Info($"All {name} complete , average cost : {GetAverage(way)}");
    }

    private async Task Ask(Way way, string url, int first, int count)
    {
        for (var i = first; i < first + count; i++)
        {
            try
            {
                using var late = new CancellationTokenSource(limit);
                var clock = Stopwatch.StartNew();
                using var answer = await client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, late.Token);
                answer.EnsureSuccessStatusCode();
                way.Set(i, clock.Elapsed.TotalMilliseconds);
            }
            catch (Exception error) // of the address or the connection
            {
                Log.Error($"{error.Message} url:{url}");
            }
        }
    }

    private double[] GetMiddle(Way way) => [.. way.GetTimes().Skip((total - counted) / 2).Take(counted)];

    private double GetAverage(Way way) =>
        counted == 0 ? limit : way.Sort().Skip((total - counted) / 2).Take(counted).Average(time => time < 1 ? limit : time);

    /// <summary>The times of one way, which several threads fill.</summary>
    private sealed class Way(int count)
    {
        private readonly double[] times = new double[count];

        public bool IsComplete { get; set; }

        public void Set(int i, double time)
        {
            lock (times)
                times[i] = time;
        }

        public double[] GetTimes()
        {
            lock (times)
                return [.. times];
        }

        /// <returns>The sorted times. While more come, each keeps its place here.</returns>
        public double[] Sort()
        {
            lock (times)
            {
                var sorted = IsComplete ? times : [.. times];
                Array.Sort(sorted);
                return sorted;
            }
        }
    }
}
