using System.Numerics;
using Engine;

/// <summary>Tells how far the wheel has turned, and over which point of its rectangle.</summary>
[Needs(typeof(UiRect))]
public class Zoomer : Component
{
    [NotStored]
    public OnZoomEventHandler? onZoom;

    public delegate void OnZoomEventHandler(Vector2 center, double delta);

    protected override void OnUpdate()
    {
        if (Input.Wheel.Y != 0)
            onZoom?.Invoke(((UiRect)Transform).LocalPoint(Input.Pointer) ?? Vector2.Zero, Input.Wheel.Y);
    }

    protected override void OnDestroy() => onZoom = null;
}
