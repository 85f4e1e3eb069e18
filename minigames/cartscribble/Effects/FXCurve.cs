using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Something of an object that follows a curve, once or for ever.</summary>
public abstract class FXCurve : Component
{
    private float timer;

    /// <summary>Runs from 0 to 1.</summary>
    public Curve curve = new();
    public float duration = 1;
    public bool loop;

    private protected virtual float Step => Time.Step;

    private protected void Begin()
    {
        timer = 0;
        Write(curve.At(0));
    }

    protected override void OnUpdate()
    {
        if (timer < duration)
            timer = Math.Min(timer + Step, duration);
        else if (loop)
            timer = 0;
        else
            return;

        Write(curve.At(timer / duration));
        if (timer == duration && !loop)
            End();
    }

    private protected abstract void Write(float value);

    private protected virtual void End()
    {
    }
}

/// <summary>Fades a group, a picture, or both.</summary>
public sealed class FXAlphaCurve : FXCurve
{
    public bool ignoreTimeScale;
    public bool destroyWhenComplete;

    private protected override float Step => ignoreTimeScale ? Time.RealStep : Time.Step;

    protected override void OnEnable() => Begin();

    private protected override void Write(float value)
    {
        var group = Find<CanvasGroup>();
        if (group != null)
            group.Alpha = value;
        var picture = Find<Graphic>();
        if (picture != null)
            picture.Color = picture.Color with { A = value };
    }

    private protected override void End()
    {
        if (destroyWhenComplete)
            Object.Destroy();
    }
}

public sealed class FXScaleCurve : FXCurve
{
    private Vector3 originValue;

    /// <summary>Whether the curve multiplies the object's own size.</summary>
    public bool mutiplier = true;

    protected override void OnCreate() => originValue = mutiplier ? Transform.LocalScale : Vector3.One;

    protected override void OnEnable() => Begin();

    private protected override void Write(float value) => Transform.LocalScale = originValue * value;
}

/// <summary>Turns an object to as many degrees as the curve says.</summary>
public sealed class FXRotationCurve : FXCurve
{
    private Vector3 originValue;

    public bool x;
    public bool y;
    public bool z;

    protected override void OnCreate()
    {
        originValue = Euler.FromRotation(Transform.LocalRotation);
        Begin();
    }

    private protected override void Write(float value) =>
        Transform.LocalRotation = Euler.ToRotation(new Vector3(x ? value : originValue.X, y ? value : originValue.Y, z ? value : originValue.Z));
}

/// <summary>Lets a light flicker, or grow bright.</summary>
public sealed class FXIntensityCurve : FXCurve
{
    private float originValue;

    public bool mutiplier = true;

    protected override void OnCreate()
    {
        originValue = mutiplier ? Get<Light>().Strength : 1;
        Begin();
    }

    private protected override void Write(float value) => Get<Light>().Strength = originValue * value;
}
