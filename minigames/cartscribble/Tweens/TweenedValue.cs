using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>A value that is one when it is in, and another when it is out.</summary>
public abstract class TweenedValue<T> : Tweenable where T : struct
{
    private T curValue;

    public T valueIn;
    public T valueOut;
    public Ease easeIn = Ease.OutCubic;
    public Ease easeOut = Ease.OutCubic;
    public float delayIn;
    public float delayOut;

    /// <summary>Whether it also moves while the game stands still.</summary>
    public bool ignoreTimeScale = true;

    /// <summary>Remembers a value, and shows it.</summary>
    public void SetValue(T value)
    {
        curValue = value;
        Write(value);
    }

    private protected abstract void Write(T value);

    private protected abstract T Mix(T from, T to, float part);

    private protected override void Apply(bool isIn) => SetValue(isIn ? valueIn : valueOut);

    private protected override Tween Begin(bool isIn)
    {
        var (from, to) = (curValue, isIn ? valueIn : valueOut);
        var tween = Tweens.Number(0, 1, TimeTo(isIn), part => SetValue(Mix(from, to, part)))
            .Ease(isIn ? easeIn : easeOut)
            .Delay(isIn ? delayIn : delayOut);
        return ignoreTimeScale ? tween.InRealTime() : tween;
    }
}

/// <summary>A place, turn or size, of which some axes move.</summary>
public abstract class TweenedVector : TweenedValue<Vector3>
{
    private Vector3? originValue;

    public bool x = true;
    public bool y = true;
    public bool z = true;

    /// <summary>Whether the values are added to what the object has in its template.</summary>
    public bool relative;

    private protected abstract Vector3 Property { get; set; }

    private protected override Vector3 Mix(Vector3 from, Vector3 to, float part) => from + ((to - from) * part);

    private protected override void Write(Vector3 value)
    {
        var now = Property;
        originValue ??= now;
        if (relative)
            value += originValue.Value;
        Property = new Vector3(x ? value.X : now.X, y ? value.Y : now.Y, z ? value.Z : now.Z);
    }
}

/// <summary>A number of another component.</summary>
public abstract class TweenedNumber : TweenedValue<float>
{
    private float? originValue;

    /// <summary>Whether the values are added to what the template has.</summary>
    public bool relative;

    /// <summary>Whether what the template has is multiplied by the values.</summary>
    public bool multiplier;

    /// <summary>Whether it is in at the start.</summary>
    public bool startState;

    private protected abstract float Property { get; set; }

    protected override void OnCreate() => ForceSetState(startState);

    private protected override float Mix(float from, float to, float part) => from + ((to - from) * part);

    private protected override void Write(float value)
    {
        var origin = originValue ??= Property;
        Property = relative ? origin + value : multiplier ? origin * value : value;
    }
}
