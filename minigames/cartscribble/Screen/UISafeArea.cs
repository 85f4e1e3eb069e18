using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Fits its rectangle into the part of the screen that nothing covers.</summary>
public sealed class UISafeArea : Component
{
    private Rect LastSafeArea;
    private Vector2 LastScreenSize;

    /// <summary>Follows changes, as of a window's size.</summary>
    public bool refreshInUpdate;
    public bool ConformX = true;
    public bool ConformY = true;
    public bool Logging;

    public void Refresh()
    {
        var (area, size) = (Device.SafeArea, new Vector2(Screen.Width, Screen.Height));
        if (area == LastSafeArea && size == LastScreenSize)
            return;

        LastScreenSize = size;
        ApplySafeArea(area);
    }

    protected override void OnCreate()
    {
        if (Transform is UiRect)
        {
            Refresh();
            return;
        }

        Log.Error($"Cannot apply safe area - no UiRect found on {Object.Name}");
        Object.Destroy();
    }

    protected override void OnUpdate()
    {
        if (refreshInUpdate)
            Refresh();
    }

    private void ApplySafeArea(Rect area)
    {
        LastSafeArea = area;
        var (min, max) = (area.Min, area.Max);
        if (!ConformX)
            (min.X, max.X) = (0, LastScreenSize.X);
        if (!ConformY)
            (min.Y, max.Y) = (0, LastScreenSize.Y);
        if (LastScreenSize.X > 0 && LastScreenSize.Y > 0 && min is { X: >= 0, Y: >= 0 } && max is { X: >= 0, Y: >= 0 })
            (((UiRect)Transform).AnchorMin, ((UiRect)Transform).AnchorMax) = (min / LastScreenSize, max / LastScreenSize);
        if (Logging)
            Log.Info($"Safe area set on {Object.Name}: x={min.X}, y={min.Y}, w={max.X - min.X}, h={max.Y - min.Y} of full w={LastScreenSize.X}, h={LastScreenSize.Y}");
    }
}
