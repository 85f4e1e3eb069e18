using System.Numerics;
using Engine;

namespace CartScribble;

public enum ValueType
{
    Float,
    Color,
    Vector,
}

/// <summary>A value of what an object is painted with. Others of the same material keep theirs.</summary>
public sealed class TweenMPB : TweenedValue<Vector4>
{
    public ValueType valueType;

    /// <summary>The shader's name for it, as in "_EmissionColor".</summary>
    public string valueName = "";
    public bool startState;

    protected override void OnCreate() => ForceSetState(startState);

    private protected override Vector4 Mix(Vector4 from, Vector4 to, float part) => from + ((to - from) * part);

    private protected override void Write(Vector4 value)
    {
        var values = Get<MeshRenderer>().Values;
        if (valueType == ValueType.Float)
            values.Set(valueName, value.X);
        else
            values.Set(valueName, value);
    }
}

/// <summary>How bright a light is.</summary>
public sealed class TweenIntensity : TweenedNumber
{
    public TweenIntensity() => (valueIn, startState) = (1, true);

    private protected override float Property
    {
        get => Get<Light>().Strength;
        set => Get<Light>().Strength = value;
    }
}
