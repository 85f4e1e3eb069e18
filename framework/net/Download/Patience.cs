using Engine;

namespace War.Base.Download;

/// <summary>Tells whether a transfer is lost: it may take as long as it likes, but the next kilobyte must come in time.</summary>
/// <param name="seconds">For each kilobyte.</param>
internal sealed class Patience(float seconds)
{
    public const int LeastBytes = 1 << 10;

    private long counted;
    private float deadline = Time.RealNow + seconds;

    /// <param name="received">All that has come so far.</param>
    public bool IsLost(long received)
    {
        if (received >= counted + LeastBytes)
            (counted, deadline) = (received, Time.RealNow + seconds);
        return Time.RealNow > deadline;
    }
}
