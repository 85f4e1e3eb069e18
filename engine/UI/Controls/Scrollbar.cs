namespace Engine;

/// <summary>Shows, and changes, which part of something long is seen, from 0, the beginning, to 1.</summary>
public class Scrollbar : TrackControl
{
    /// <summary>How much is seen, as a part of the whole: the length of the handle.</summary>
    [Stored]
    public float Size
    {
        get;
        set => Change(ref field, Math.Clamp(value, 0, 1));
    } = 0.2f;

    /// <summary>In how many places the handle can stand; 0 for any.</summary>
    public int Steps;

    private protected override float Part
    {
        get => Value;
        set => Value = value;
    }

    private protected override float HandlePart => Size;

    private protected override float Allowed(float number)
    {
        number = Math.Clamp(number, 0, 1);
        return Steps > 1 ? MathF.Round(number * (Steps - 1)) / (Steps - 1) : number;
    }

    private protected override void Step(int sign) => Value += sign * (Steps > 1 ? 1f / (Steps - 1) : 0.1f);

    private protected override void Arrange()
    {
        if (Handle == null)
            return;

        var from = Value * (1 - Size);
        Stretch(Handle, from, from + Size);
    }
}
