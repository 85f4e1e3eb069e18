namespace Engine;

/// <summary>Colours the graphic's shape from top to bottom.</summary>
public sealed class TwoColors : ShapeEffect
{
    [Stored]
    public Color Top
    {
        get;
        set => Change(ref field, value);
    } = Color.White;

    [Stored]
    public Color Bottom
    {
        get;
        set => Change(ref field, value);
    } = Color.Black;

    protected internal override void Apply(Shape shape)
    {
        var (lowest, highest) = (float.MaxValue, float.MinValue);
        foreach (var corner in shape.Corners)
            (lowest, highest) = (Math.Min(lowest, corner.Position.Y), Math.Max(highest, corner.Position.Y));
        if (highest <= lowest)
            return;

        for (var i = 0; i < shape.Corners.Count; i++)
        {
            var corner = shape.Corners[i];
            var color = Color.Lerp(Bottom, Top, (corner.Position.Y - lowest) / (highest - lowest));
            shape.Corners[i] = corner with { Color = Color.Multiply(corner.Color, color.ToBytes()) };
        }
    }
}
