using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>In a level that is higher than the picture, shows the biscuits first, and then follows the head where it leaves the middle.</summary>
public sealed class CameraManager : OneInLevel<CameraManager>
{
    private const float Behind = 0.35f; // seconds
    private const float LookAtGoal = 1.2f;

    public Camera MainCamera = null!;

    // The part of the picture in which the head moves freely, in fractions.
    public Vector2 XscreenLimit = new(0, 1);
    public Vector2 YscreenLimit = new(0.3f, 0.55f);

    private float velocity;
    private float lowest; // where the frog begins
    private float looked;

    protected override void OnStart()
    {
        lowest = MainCamera.Transform.Position.Y;
        if (GameManager.Instance.CameraMove)
            MainCamera.Transform.Position += new Vector3(0, Scene.Get<FinishPoint>().Transform.Position.Y - lowest, 0);
    }

    protected override void OnLateUpdate()
    {
        looked = Input.Touches.Count > 0 ? LookAtGoal : looked + Time.Step; // a player who knows it needn't wait
        if (!GameManager.Instance.CameraMove || looked < LookAtGoal)
            return;

        var (head, place) = (PlayerCtrl.Instance.head.Transform.Position, MainCamera.Transform.Position);
        var seen = MainCamera.WorldToViewport(head);
        var isOut = seen.X < XscreenLimit.X || seen.X > XscreenLimit.Y || seen.Y < YscreenLimit.X || seen.Y > YscreenLimit.Y;
        MainCamera.Transform.Position = place with { Y = Smooth.Step(place.Y, isOut ? MathF.Max(head.Y, lowest) : place.Y, ref velocity, Behind, Time.Step) };
    }
}
