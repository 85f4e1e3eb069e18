using System.Numerics;

namespace Engine;

public enum AspectMode
{
    WidthControlsHeight,
    HeightControlsWidth,

    /// <summary>As large as the parent has room for.</summary>
    FitInParent,

    /// <summary>As small as covers the parent.</summary>
    CoverParent,
}

/// <summary>Keeps the proportions of its object.</summary>
public sealed class AspectRatio : LayoutPart
{
    [Stored]
    public AspectMode Mode
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The width divided by the height.</summary>
    [Stored]
    public float Ratio
    {
        get;
        set => Change(ref field, value);
    } = 1;

    internal void Fit(Axis axis)
    {
        var parent = Object.Parent != null && Object.Parent.Transform is UiRect above ? above.Size : UiRect.Size;
        var size = Mode switch
        {
            AspectMode.WidthControlsHeight => new Vector2(UiRect.Size.X, UiRect.Size.X / Ratio),
            AspectMode.HeightControlsWidth => new Vector2(UiRect.Size.Y * Ratio, UiRect.Size.Y),
            AspectMode.FitInParent => Ratio < parent.X / parent.Y ? new Vector2(parent.Y * Ratio, parent.Y) : new Vector2(parent.X, parent.X / Ratio),
            _ => Ratio > parent.X / parent.Y ? new Vector2(parent.Y * Ratio, parent.Y) : new Vector2(parent.X, parent.X / Ratio),
        };
        var now = UiRect.Size;
        now[(int)axis] = size[(int)axis];
        UiRect.Size = now;
    }
}
