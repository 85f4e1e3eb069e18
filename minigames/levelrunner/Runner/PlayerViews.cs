using System.Numerics;
using Engine;

namespace LevelRunner;

/// <summary>The places from which the runner is seen. They go along with him, a little less to the sides.</summary>
[Order(5)] // when he has moved
public sealed class PlayerViews : Component
{
    private const float SideShare = 0.8f;
    private const float HeightShare = 0.4f;
    private const float MoreAngle = 5;
    private const float WidenTime = 0.3f;

    public PlayerMove Player = null!;
    public CameraView cameraViewStart = null!;
    public CameraView cameraViewPaoQiang = null!;
    public CameraView cameraViewFinalAttackShow = null!;
    public CameraView cameraViewDeath = null!;

    private float usual;
    private float wideFor;

    public void Widen(float seconds) => wideFor = Math.Max(wideFor, seconds);

    protected override void OnCreate() => usual = cameraViewStart.FieldOfView;

    protected override void OnLateUpdate()
    {
        wideFor -= Time.Step;
        var change = (wideFor > 0 ? 1 : -1) * MoreAngle * Time.Step / WidenTime;
        cameraViewStart.FieldOfView = Math.Clamp(cameraViewStart.FieldOfView + change, usual, usual + MoreAngle);

        var place = Player.Transform.Position;
        Transform.Position = new Vector3(place.X * SideShare, Math.Max(place.Y, 0) * HeightShare, place.Z);
    }
}
