using Engine;
using War.UI;

/// <inheritdoc/>
public sealed class PointIsOverUI : ClickIsOverUI
{
    private PointIsOverUI()
    {
    }

    public static new PointIsOverUI Instance => Statics<PointIsOverUI>.Now;
}
