namespace War.Base.ApplicationMonitor;

/// <summary>A frame that was measured. The derived classes are those that took much longer than the ones before.</summary>
/// <param name="timestamp">As in <see cref="ApplicationMonitor.GetUTCNowTimestamp"/>.</param>
/// <param name="duration">In seconds.</param>
public class FrameBase(int frameIndex, long timestamp, float duration)
{
    public int FrameIndex => frameIndex;

    public long Timestamp => timestamp;

    public float Duration => duration;
}

public class SmallJank(int frameIndex, long timestamp, float duration) : FrameBase(frameIndex, timestamp, duration);

/// <summary>One of more than two frame times.</summary>
public class Jank(int frameIndex, long timestamp, float duration) : FrameBase(frameIndex, timestamp, duration);

/// <summary>One of more than three frame times.</summary>
public class BigJank(int frameIndex, long timestamp, float duration) : FrameBase(frameIndex, timestamp, duration);
