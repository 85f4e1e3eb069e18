namespace Engine;

/// <summary>Shows, and changes, which part of something long is seen.</summary>
public class Scrollbar : TrackControl
{
    private float value;

    /// <summary>How much is seen, as a part of the whole: the length of the handle.</summary>
    [Stored]
    public float Size
    {
        get;
        set => Change(ref field, Math.Clamp(value, 0, 1));
    } = 0.2f;

    /// <summary>In how many places the handle can stand; 0 for any.</summary>
    public int Steps;

    /// <summary>From 0, the beginning, to 1.</summary>
    [Stored]
    public float Value
    {
        get => Steps > 1 ? MathF.Round(value * (Steps - 1)) / (Steps - 1) : value;
        set
        {
            var before = Value;
            SetSilently(value);
            if (Value != before && Object.InScene)
                Changed.Raise(Value);
        }
    }

    // Below the value, so that a copy, which takes the members in this order, tells nobody of its first one.
    public Event<float> Changed = new();

    private protected override float Part
    {
        get => Value;
        set => Value = value;
    }

    private protected override float HandlePart => Size;

    /// <summary>Changes the value without raising <see cref="Changed"/>.</summary>
    public void SetSilently(float newValue) => Change(ref value, Math.Clamp(newValue, 0, 1));

    private protected override void Step(int sign) => Value += sign * (Steps > 1 ? 1f / (Steps - 1) : 0.1f);

    private protected override void Arrange()
    {
        if (Handle == null)
            return;

        var from = Value * (1 - Size);
        Stretch(Handle, from, from + Size);
    }
}
