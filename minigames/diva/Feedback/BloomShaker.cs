using Engine;
using lib_Tarnvo;

namespace Diva;

/// <summary>Lets the glow of its camera swell and fade when a <see cref="BloomFeedback"/> says so. In between, the glow costs nothing.</summary>
[Needs(typeof(Bloom_Opaque))]
public sealed class BloomShaker : Shaker
{
    public bool RelativeValues = true;

    public Curve ShakeIntensity = UpAndDown();
    public float RemapIntensityZero;
    public float RemapIntensityOne = 10;

    public Curve ShakeThreshold = UpAndDown();
    public float RemapThresholdZero;
    public float RemapThresholdOne;

    private Bloom_Opaque bloom = null!;
    private float initialAmount;
    private float initialThreshold;
    private Settings? kept;

    /// <summary>The rules of a shake, which come back after it.</summary>
    private Settings Now
    {
        get => new(ShakeDuration, RelativeValues, ShakeIntensity, RemapIntensityZero, RemapIntensityOne, ShakeThreshold, RemapThresholdZero, RemapThresholdOne);
        set => (ShakeDuration, RelativeValues, ShakeIntensity, RemapIntensityZero, RemapIntensityOne, ShakeThreshold, RemapThresholdZero, RemapThresholdOne) = value;
    }

    internal static Curve UpAndDown() => new(new CurveKey(0, 0), new CurveKey(0.5f, 1), new CurveKey(1, 0));

    protected override void OnCreate()
    {
        bloom = Get<Bloom_Opaque>();
        bloom.Enabled = bloom.BloomAmount > 0;
    }

    protected override void OnEnable() => BloomShakeEvent.Register(OnBloomShakeEvent);

    protected override void OnDisable()
    {
        BloomShakeEvent.Unregister(OnBloomShakeEvent);
        base.OnDisable();
    }

    protected override void GrabInitialValues() => (initialAmount, initialThreshold) = (bloom.BloomAmount, bloom.BloomThreshold);

    protected override void Shake()
    {
        bloom.BloomAmount = ShakeFloat(ShakeIntensity, RemapIntensityZero, RemapIntensityOne, RelativeValues, initialAmount);
        bloom.BloomThreshold = ShakeFloat(ShakeThreshold, RemapThresholdZero, RemapThresholdOne, RelativeValues, initialThreshold);
        bloom.Enabled = bloom.BloomAmount > 0;
    }

    protected override void ResetTargetValues()
    {
        (bloom.BloomAmount, bloom.BloomThreshold) = (initialAmount, initialThreshold);
        bloom.Enabled = initialAmount > 0;
    }

    protected override void ResetShakerValues()
    {
        if (kept != null)
            Now = kept;
        kept = null;
    }

    private void OnBloomShakeEvent(BloomShake shake)
    {
        if (!Accepts(shake.channel))
            return;

        if (shake.stop)
        {
            StopShaking();
            return;
        }

        (ResetShakerValuesAfterShake, ResetTargetValuesAfterShake) = (shake.resetShakerValuesAfterShake, shake.resetTargetValuesAfterShake);
        if (ResetShakerValuesAfterShake)
            kept ??= Now;
        Now = new Settings(
            shake.duration,
            shake.relativeIntensity,
            shake.intensity,
            shake.remapMin * shake.feedbacksIntensity,
            shake.remapMax * shake.feedbacksIntensity,
            shake.threshold,
            shake.remapThresholdMin,
            shake.remapThresholdMax);
        (IsInRealTime, IsForward) = (shake.isInRealTime, shake.forwardDirection);
        StartShaking();
    }

    private sealed record Settings(float Duration, bool Relative, Curve Intensity, float IntensityZero, float IntensityOne, Curve Threshold, float ThresholdZero, float ThresholdOne);
}
