using Engine;

namespace War.UI;

/// <summary>Colours a graphic from top to bottom, whatever colours it had.</summary>
public class Gradient : ShapeEffect
{
    [Stored]
    public Color topColor
    {
        get;
        set => Change(ref field, value);
    } = Color.White;

    [Stored]
    public Color bottomColor
    {
        get;
        set => Change(ref field, value);
    } = Color.Black;

    public Color TopColor
    {
        get => topColor;
        set => topColor = value;
    }

    public Color BottomColor
    {
        get => bottomColor;
        set => bottomColor = value;
    }

    protected override void Apply(Shape shape) => ModifyMesh(shape);

    public void ModifyMesh(Shape vertexHelper)
    {
        if (!IsRunning)
            return;

        var (lowest, highest) = (float.MaxValue, float.MinValue);
        foreach (var corner in vertexHelper.Corners)
            (lowest, highest) = (Math.Min(lowest, corner.Position.Y), Math.Max(highest, corner.Position.Y));

        var (top, bottom) = (topColor.ToBytes(), bottomColor.ToBytes());
        for (var i = 0; i < vertexHelper.Corners.Count; i++)
        {
            var corner = vertexHelper.Corners[i];
            var part = highest > lowest ? (corner.Position.Y - lowest) / (highest - lowest) : 1;
            vertexHelper.Corners[i] = corner with { Color = Mix(bottom, top, part) };
        }
    }

    /// <summary>Each channel for itself, rounded down.</summary>
    private static uint Mix(uint from, uint to, float part)
    {
        var mixed = 0u;
        for (var shift = 0; shift < 32; shift += 8)
            mixed |= (uint)(byte)float.Lerp((from >> shift) & 255, (to >> shift) & 255, part) << shift;
        return mixed;
    }
}
