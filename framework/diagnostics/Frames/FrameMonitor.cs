using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;

namespace War.Base.ApplicationMonitor;

/// <summary>
/// Measures frames between <see cref="StartTrack"/> and <see cref="StopTrack"/>, and finds those that took more than twice
/// as long as the three before them.
/// </summary>
public class FrameMonitor
{
    private const int LastFrameTrackedCount = 3;

    private static readonly JsonSerializerOptions readable = new() { WriteIndented = true };

    private readonly Queue<double> lastFrameDurationQueue = new();
    private readonly List<FrameFragment> frameFragmentList = [];
    private FrameFragment? frameFragment;
    private double lastFrameStartAt;
    private int framePerSecond = 24;

    public static FrameMonitor Instance => Statics<FrameMonitor>.Now;

    public bool Available { get; private set; } = true;

    public bool Tracking => Available && frameFragment != null;

    /// <summary>What is being measured or was measured last.</summary>
    public FrameFragment? LastFrameFragment { get; private set; }

    public void StartTrack()
    {
        if (!Available)
            Warn("not available.");
        else if (!Tracking)
            OnTrackStart();
    }

    public void StopTrack()
    {
        if (!Available)
            Warn("not available.");
        else if (!Tracking)
            Warn("not tracking.");
        else
            OnTrackStop();
    }

    public bool SetAvailable(bool available)
    {
        if (available == Available)
            return available;

        if (Tracking)
            OnTrackStop();
        Available = available;
        Warn($"available : {available}");
        return available;
    }

    /// <summary>Says how long a frame should take; janks are measured by it.</summary>
    /// <returns>What counts now.</returns>
    public int SetTargetFramePerSecond(int target)
    {
        if (target > 0)
        {
            framePerSecond = target;
            Warn($"framePerSecond : {target}");
        }

        return framePerSecond;
    }

    public void OnFrameUpdate(int frameIndex, double frameStartAt)
    {
        if (!Tracking)
            return;

        var duration = frameStartAt - lastFrameStartAt;
        lastFrameStartAt = frameStartAt;
        if (lastFrameDurationQueue.Count == LastFrameTrackedCount)
        {
            frameFragment!.Add(Grade(frameIndex, duration, lastFrameDurationQueue.Average()));
            lastFrameDurationQueue.Dequeue();
        }

        lastFrameDurationQueue.Enqueue(duration);
    }

    /// <summary>Writes what was measured last to the log.</summary>
    public void DebugInfo()
    {
        if (FindFinished() is not { } last)
            return;

        Log.Warning("Last:\n"
            + Line("Frame", last.FrameCount, last.FrameDurationAll, last.AvgFrameDuration)
            + Line("SmallJank", last.SmallJankCount, last.SmallJankDurationAll, last.AvgSmallJankDuration)
            + Line("Jank", last.JankCount, last.JankDurationAll, last.AvgJankDuration)
            + Line("BigJank", last.BigJankCount, last.BigJankDurationAll, last.AvgBigJankDuration));
    }

    /// <summary>Writes it with every frame, as JSON.</summary>
    public void DebugDetail()
    {
        if (FindFinished() != null)
            Log.Warning(new JsonArray([.. frameFragmentList.Select(Describe)]).ToJsonString(readable));
    }

    private static void Warn(string text) => Log.Warning("[FRAME]FrameMonitor " + text);

    private static string Line(string name, int count, float duration, float average) =>
        $"{name}:{count} durationAll:{duration} avgDuration:{average}\n";

    private static JsonNode Describe(FrameFragment fragment) => new JsonObject
    {
        ["total"] = fragment.FrameCount,
        ["duration"] = fragment.FrameDurationAll,
        ["average"] = fragment.AvgFrameDuration,
        ["smallJank"] = fragment.SmallJankCount,
        ["smallJankDuration"] = fragment.SmallJankDurationAll,
        ["avgSmallJankDuration"] = fragment.AvgSmallJankDuration,
        ["jank"] = fragment.JankCount,
        ["jankDuration"] = fragment.JankDurationAll,
        ["avgJankDuration"] = fragment.AvgJankDuration,
        ["bigJank"] = fragment.BigJankCount,
        ["bigJankDuration"] = fragment.BigJankDurationAll,
        ["avgBigJankDuration"] = fragment.AvgBigJankDuration,
        ["frames"] = new JsonArray([.. fragment.FrameDataList.Select(static frame => new JsonObject
        {
            ["index"] = frame.FrameIndex,
            ["timestamp"] = frame.Timestamp,
            ["duration"] = frame.Duration,
        })]),
    };

    private FrameBase Grade(int index, double duration, double average)
    {
        var now = ApplicationMonitor.GetUTCNowTimestamp();
        if (duration <= 2 * average)
            return new FrameBase(index, now, (float)duration);
        if (duration > 3.0 / framePerSecond)
            return new BigJank(index, now, (float)duration);
        return duration > 2.0 / framePerSecond ? new Jank(index, now, (float)duration) : new SmallJank(index, now, (float)duration);
    }

    private FrameFragment? FindFinished()
    {
        if (Tracking)
            Warn("is tracking and u should call stop first.");
        else if (frameFragmentList.Count == 0)
            Warn("is empty.");
        else
            return frameFragmentList[^1];
        return null;
    }

    private void OnTrackStart()
    {
        lastFrameStartAt = 0;
        lastFrameDurationQueue.Clear();
        frameFragmentList.Clear();
        Warn("reset");

        LastFrameFragment = frameFragment = new FrameFragment();
        frameFragment.Start();
        ApplicationMonitor.Instance.onFrameUpdate -= OnFrameUpdate;
        ApplicationMonitor.Instance.onFrameUpdate += OnFrameUpdate;
        Warn("start");
    }

    private void OnTrackStop()
    {
        frameFragment!.Stop();
        frameFragmentList.Add(frameFragment);
        frameFragment = null;
        ApplicationMonitor.Instance.onFrameUpdate -= OnFrameUpdate;
        Warn("stop");
    }
}
