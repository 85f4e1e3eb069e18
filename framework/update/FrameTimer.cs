using Engine;

namespace War.Base;

/// <summary>Waits for an answer that only frames can take. A frame that takes long, as the first ones may, counts like others: the answer may be there.</summary>
/// <param name="seconds">Until nobody waits any more.</param>
internal sealed class FrameTimer(float seconds)
{
    private const float LongestFrame = 0.1f;

    private float left = seconds;
    private float last = Time.RealNow;

    /// <summary>To be asked in every frame.</summary>
    public bool IsOver
    {
        get
        {
            left -= Math.Min(Time.RealNow - last, LongestFrame);
            last = Time.RealNow;
            return left < 0;
        }
    }
}
