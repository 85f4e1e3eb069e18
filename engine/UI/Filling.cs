using System.Numerics;

namespace Engine;

public enum FillMethod
{
    Horizontal,
    Vertical,

    /// <summary>Turns about a corner.</summary>
    Radial90,

    /// <summary>Turns about the middle of an edge.</summary>
    Radial180,

    /// <summary>Turns about the middle.</summary>
    Radial360,
}

public enum Side
{
    Bottom,
    Right,
    Top,
    Left,
}

/// <summary>The part that there is of a filled sprite.</summary>
/// <param name="Amount">From 0, nothing, to 1.</param>
internal readonly record struct Filling(FillMethod Method, Side Origin, bool IsClockwise, float Amount)
{
    public void AddTo(Shape shape, Rect place, Rect uv, Color color)
    {
        if (Amount <= 0)
            return;

        if (Method is FillMethod.Horizontal or FillMethod.Vertical)
        {
            var axis = Method == FillMethod.Horizontal ? Axis.Horizontal : Axis.Vertical;
            var fromEnd = Origin == (axis == Axis.Horizontal ? Side.Right : Side.Top);
            SpriteShape.AddStrip(shape, place, uv, axis, fromEnd ? 1 - Amount : 0, fromEnd ? 1 : Amount, color);
            return;
        }

        // Directions go round counterclockwise, from the bottom on, just like the sides.
        var outward = ((int)Origin * 90) - 90;
        var (center, start, whole) = Method switch
        {
            FillMethod.Radial360 => (new Vector2(0.5f), outward, 360),
            FillMethod.Radial180 => (EdgeOf(Origin), outward + (IsClockwise ? 270 : 90), 180),
            _ => (CornerOf(Origin), outward + (IsClockwise ? 180 : 90), 90),
        };
        SpriteShape.AddPie(shape, place, uv, center, start, whole * (IsClockwise ? -Amount : Amount), color);
    }

    private static Vector2 EdgeOf(Side side) => side switch
    {
        Side.Bottom => new Vector2(0.5f, 0),
        Side.Right => new Vector2(1, 0.5f),
        Side.Top => new Vector2(0.5f, 1),
        _ => new Vector2(0, 0.5f),
    };

    private static Vector2 CornerOf(Side side) => side switch
    {
        Side.Bottom => new Vector2(0, 0),
        Side.Right => new Vector2(1, 0),
        Side.Top => new Vector2(1, 1),
        _ => new Vector2(0, 1),
    };
}
