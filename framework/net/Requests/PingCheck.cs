using System.Net.NetworkInformation;
using Engine;

namespace War.Script;

/// <summary>Measures once a second how long an address takes to answer, in milliseconds.</summary>
public sealed class PingCheck : Component
{
    private Routine? sampling;

    [NotStored] public string IPAddress = "";
    [NotStored] public float MaxPing;
    [NotStored] public float MinPing;
    [NotStored] public float AvgPing;
    [NotStored] public int countNum;

    /// <summary>The last time; negative if there was no answer.</summary>
    [NotStored] public float delayTime;

    public void Active(string _ip)
    {
        IPAddress = _ip;
        sampling?.Stop();
        sampling = StartRoutine(Sample());
    }

    public pingData GetPingData() => new(IPAddress, MaxPing, MinPing, AvgPing, countNum);

    public void Dispose()
    {
        sampling?.Stop();
        sampling = null;
        IPAddress = "";
        MaxPing = MinPing = AvgPing = delayTime = countNum = 0;
    }

    private static async Task<float> Measure(string address)
    {
        try
        {
            using var ping = new Ping();
            var answer = await ping.SendPingAsync(address);
            return answer.Status == IPStatus.Success ? answer.RoundtripTime : -1;
        }
        catch (Exception error) when (error is PingException or ArgumentException or InvalidOperationException)
        {
            return -1;
        }
    }

    private IEnumerator<Wait> Sample()
    {
        for (Task<float>? probe = null; ;)
        {
            if (probe is { IsCompletedSuccessfully: true })
                delayTime = probe.GetAwaiter().GetResult();
            if (probe is not { IsCompleted: false })
                probe = Measure(IPAddress);
            if (delayTime >= 0)
                Count();
            yield return Wait.RealSeconds(1);
        }
    }

    private void Count()
    {
        MaxPing = Math.Max(MaxPing, delayTime);
        MinPing = MinPing == 0 ? delayTime : Math.Min(MinPing, delayTime);
        countNum++;
        AvgPing = (((countNum - 1) * AvgPing) + delayTime) / countNum;
    }

    public sealed record pingData(string ip, float maxPing, float minPing, float avgPing, int count);
}
