using Engine;

namespace Diva;

/// <summary>Lets some values of its object rise and fall for a while, and puts them back.</summary>
public abstract class Shaker : Component
{
    /// <summary>It answers to feedbacks with this number.</summary>
    public int Channel;

    /// <summary>Whether another shake may take the place of one that isn't over.</summary>
    public bool Interruptible = true;

    /// <summary>In seconds.</summary>
    public float ShakeDuration = 0.2f;

    public bool IsForward = true;
    public bool IsInRealTime;

    protected bool ResetShakerValuesAfterShake = true;
    protected bool ResetTargetValuesAfterShake = true;

    private float time;

    public bool Shaking { get; private set; }

    public void StartShaking()
    {
        if (!Shaking)
            GrabInitialValues();
        (Shaking, time) = (true, 0);
    }

    public void StopShaking()
    {
        if (!Shaking)
            return;

        Shaking = false;
        if (ResetTargetValuesAfterShake)
            ResetTargetValues();
        if (ResetShakerValuesAfterShake)
            ResetShakerValues();
    }

    protected abstract void GrabInitialValues();

    protected abstract void Shake();

    protected abstract void ResetTargetValues();

    protected abstract void ResetShakerValues();

    protected bool Accepts(int channel) => channel == Channel && IsRunning && (!Shaking || Interruptible);

    /// <summary>The value for now: the curve's 0 and 1 stand for the two given ones.</summary>
    /// <param name="initial">Is added if the values are relative.</param>
    protected float ShakeFloat(Curve curve, float zero, float one, bool isRelative, float initial)
    {
        var part = ShakeDuration > 0 ? Math.Clamp(time / ShakeDuration, 0, 1) : 1;
        var value = zero + (curve.At(IsForward ? part : 1 - part) * (one - zero));
        return isRelative ? initial + value : value;
    }

    protected override void OnUpdate()
    {
        if (!Shaking)
            return;

        time += IsInRealTime ? Time.RealStep : Time.Step;
        Shake();
        if (time >= ShakeDuration)
            StopShaking();
    }

    protected override void OnDisable() => StopShaking();
}
