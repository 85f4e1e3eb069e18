using Engine;
using Vesk.MiniGameBase;

namespace Diva;

/// <summary>Lets the cameras glow for a moment.</summary>
public sealed class BloomFeedback : Feedback
{
    public float ShakeDuration = 0.2f;
    public bool ResetShakerValuesAfterShake = true;
    public bool ResetTargetValuesAfterShake = true;
    public bool RelativeValues = true;

    public Curve ShakeIntensity = BloomShaker.UpAndDown();
    public float RemapIntensityZero;
    public float RemapIntensityOne = 1;

    public Curve ShakeThreshold = BloomShaker.UpAndDown();
    public float RemapThresholdZero;
    public float RemapThresholdOne;

    /// <summary>Switches all of them off together.</summary>
    public static bool FeedbackTypeAuthorized
    {
        get => Statics<Switch>.Now.IsOn;
        set => Statics<Switch>.Now.IsOn = value;
    }

    public override float Duration
    {
        get => ShakeDuration;
        set => ShakeDuration = value;
    }

    public override void Play(float intensity, bool isForward)
    {
        if (IsRunning && FeedbackTypeAuthorized)
        {
            BloomShakeEvent.Trigger(Describe() with
            {
                feedbacksIntensity = VaryIntensity(intensity),
                channel = Channel,
                resetShakerValuesAfterShake = ResetShakerValuesAfterShake,
                resetTargetValuesAfterShake = ResetTargetValuesAfterShake,
                forwardDirection = isForward,
                isInRealTime = IsInRealTime,
            });
        }
    }

    public override void Stop()
    {
        if (IsRunning && FeedbackTypeAuthorized)
            BloomShakeEvent.Trigger(Describe() with { channel = Channel, stop = true });
    }

    private BloomShake Describe() =>
        new(ShakeIntensity, ShakeDuration, RemapIntensityZero, RemapIntensityOne, ShakeThreshold, RemapThresholdZero, RemapThresholdOne, RelativeValues);

    [OutlivesGame]
    private sealed class Switch
    {
        public bool IsOn = true;
    }
}
