using Engine;

namespace Diva;

/// <summary>How a glow shall swell and fade.</summary>
/// <param name="remapMin">What 0 stands for in the intensity's curve.</param>
/// <param name="remapMax">What 1 stands for there.</param>
/// <param name="relativeIntensity">Whether the values are added to those that are there.</param>
/// <param name="feedbacksIntensity">Makes the whole stronger or weaker.</param>
public sealed record BloomShake(
    Curve intensity,
    float duration,
    float remapMin,
    float remapMax,
    Curve threshold,
    float remapThresholdMin,
    float remapThresholdMax,
    bool relativeIntensity,
    float feedbacksIntensity = 1,
    int channel = 0,
    bool resetShakerValuesAfterShake = true,
    bool resetTargetValuesAfterShake = true,
    bool forwardDirection = true,
    bool isInRealTime = false,
    bool stop = false);

/// <summary>Brings shakes from whoever plays them to the cameras that glow.</summary>
public static class BloomShakeEvent
{
    public static void Register(Action<BloomShake> handler) => Statics<Handlers>.Now.All += handler;

    public static void Unregister(Action<BloomShake> handler) => Statics<Handlers>.Now.All -= handler;

    public static void Trigger(BloomShake shake) => Statics<Handlers>.Now.All?.Invoke(shake);

    private sealed class Handlers
    {
        public Action<BloomShake>? All;
    }
}
