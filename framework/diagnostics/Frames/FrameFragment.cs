namespace War.Base.ApplicationMonitor;

/// <summary>The frames between a start and a stop of the <see cref="FrameMonitor"/>.</summary>
/// <param name="frameAmountToCaculateLowPercent1">After so many frames each, the slowest hundredth is worked out anew.</param>
public class FrameFragment(int frameAmountToCaculateLowPercent1 = 500)
{
    private const float PercentLow1 = 0.01f;

    private readonly List<FrameBase> frames = [];
    private readonly Total all = new();
    private readonly Total smallJanks = new();
    private readonly Total janks = new();
    private readonly Total bigJanks = new();
    private bool tracking;
    private long startAt = -1;
    private long endAt = -1;

    public IReadOnlyList<FrameBase> FrameDataList => frames;

    public int FrameCount => all.Count;

    public float FrameDurationAll => all.Duration;

    /// <summary>The averages are there when the fragment has been stopped.</summary>
    public float AvgFrameDuration => AverageOf(all);

    public int SmallJankCount => smallJanks.Count;

    public float SmallJankDurationAll => smallJanks.Duration;

    public float AvgSmallJankDuration => AverageOf(smallJanks);

    public int JankCount => janks.Count;

    public float JankDurationAll => janks.Duration;

    public float AvgJankDuration => AverageOf(janks);

    public int BigJankCount => bigJanks.Count;

    public float BigJankDurationAll => bigJanks.Duration;

    public float AvgBigJankDuration => AverageOf(bigJanks);

    public int FrameToCaculateLowPercent1Count { get; private set; }

    /// <summary>The mean of the slowest hundredth, in seconds.</summary>
    public float FrameTimeLowPercent1 { get; private set; }

    public int FrameFPSLowPercent1 { get; private set; }

    public void Start()
    {
        if (startAt >= 1)
            return;

        tracking = true;
        startAt = ApplicationMonitor.GetUTCNowTimestamp();
    }

    public void Add(FrameBase frame)
    {
        if (!tracking)
            return;

        all.Add(frame);
        if (frame is BigJank)
            bigJanks.Add(frame);
        else if (frame is Jank)
            janks.Add(frame);
        else if (frame is SmallJank)
            smallJanks.Add(frame);

        frames.Add(frame);
        if (frames.Count % frameAmountToCaculateLowPercent1 == 0)
            TakeAFrameLow1Sample();
    }

    public void Stop()
    {
        if (endAt > 0)
            return;

        tracking = false;
        endAt = ApplicationMonitor.GetUTCNowTimestamp();
    }

    public void TakeAFrameLow1Sample()
    {
        if (frames.Count == 0)
            return;

        var count = (int)((frames.Count * PercentLow1) + 0.5f);
        FrameToCaculateLowPercent1Count = count;
        if (count == 0)
            return;

        FrameTimeLowPercent1 = frames.Select(static frame => frame.Duration).OrderDescending().Take(count).Average();
        FrameFPSLowPercent1 = (int)((1 / FrameTimeLowPercent1) + 0.5f);
    }

    private float AverageOf(Total total) => endAt > 0 && total.Count > 0 ? total.Duration / total.Count : 0;

    private sealed class Total
    {
        public int Count { get; private set; }

        public float Duration { get; private set; }

        public void Add(FrameBase frame)
        {
            Count++;
            Duration += frame.Duration;
        }
    }
}
