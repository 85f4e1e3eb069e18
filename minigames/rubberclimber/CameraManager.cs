using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>Follows the head up and down where it leaves the middle of the picture, if the level is that high.</summary>
public sealed class CameraManager : OneInLevel<CameraManager>
{
    private const float Behind = 0.35f; // seconds

    public Camera MainCamera = null!;

    // The part of the picture in which the head moves freely, in fractions.
    public Vector2 XscreenLimit = new(0, 1);
    public Vector2 YscreenLimit = new(0.3f, 0.55f);

    private float velocity;
    private float lowest; // where it begins

    protected override void OnStart() => lowest = MainCamera.Transform.Position.Y;

    protected override void OnLateUpdate()
    {
        if (!GameManager.Instance.CameraMove)
            return;

        var (head, place) = (PlayerCtrl.Instance.head.Transform.Position, MainCamera.Transform.Position);
        var seen = MainCamera.WorldToViewport(head);
        var isOut = seen.X < XscreenLimit.X || seen.X > XscreenLimit.Y || seen.Y < YscreenLimit.X || seen.Y > YscreenLimit.Y;
        MainCamera.Transform.Position = place with { Y = Smooth.Step(place.Y, isOut ? MathF.Max(head.Y, lowest) : place.Y, ref velocity, Behind, Time.Step) };
    }
}
