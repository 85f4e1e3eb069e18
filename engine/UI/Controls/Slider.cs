namespace Engine;

/// <summary>Lets the player choose a number.</summary>
public class Slider : TrackControl
{
    [Stored]
    public float MinValue
    {
        get;
        set => Change(ref field, value);
    }

    [Stored]
    public float MaxValue
    {
        get;
        set => Change(ref field, value);
    } = 1;

    public bool WholeNumbers;

    /// <summary>Covers the track up to the value: by its anchors or, if it is an image of the filled type, by its amount.</summary>
    [Stored]
    public UiRect? Fill
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The value as a part of the way from the least to the greatest.</summary>
    public float NormalizedValue
    {
        get => MaxValue == MinValue ? 0 : (Value - MinValue) / (MaxValue - MinValue);
        set => Value = MinValue + (value * (MaxValue - MinValue));
    }

    private protected override float Part
    {
        get => NormalizedValue;
        set => NormalizedValue = value;
    }

    private protected override UiRect Track =>
        Handle == null && Fill != null && Fill.Object.Parent != null && Fill.Object.Parent.Transform is UiRect track ? track : base.Track;

    private protected override void Step(int sign) =>
        Value += sign * (WholeNumbers ? 1 : (MaxValue - MinValue) / 10);

    private protected override void Arrange()
    {
        var part = NormalizedValue;
        if (Handle != null)
            Stretch(Handle, part, part);
        if (Fill == null)
            return;

        var image = Fill.Find<Image>();
        if (image != null && image.Type == ImageType.Filled)
            image.FillAmount = part;
        else
            Stretch(Fill, 0, part);
    }

    private protected override float Allowed(float number)
    {
        number = Math.Clamp(number, Math.Min(MinValue, MaxValue), Math.Max(MinValue, MaxValue));
        return WholeNumbers ? MathF.Round(number) : number;
    }
}
