using Engine;

namespace LevelRunner;

/// <summary>The places from which the runner is seen.</summary>
public sealed class PlayerViews : Component
{
    private const float MoreAngle = 5;
    private const float WidenTime = 0.3f;

    public CameraView cameraViewStart = null!;
    public CameraView cameraViewPaoQiang = null!;
    public CameraView cameraViewFinalAttackShow = null!;
    public CameraView cameraViewDeath = null!;

    private float usual;
    private float wideFor;

    public void Widen(float seconds) => wideFor = Math.Max(wideFor, seconds);

    /// <summary>Wherever he has been thrown, he is in the middle.</summary>
    public void ShowDeath()
    {
        Get<SmoothFollow>().Share.X = 1;
        cameraViewDeath.Show();
    }

    protected override void OnCreate() => usual = cameraViewStart.FieldOfView;

    protected override void OnUpdate()
    {
        wideFor -= Time.Step;
        var change = (wideFor > 0 ? 1 : -1) * MoreAngle * Time.Step / WidenTime;
        cameraViewStart.FieldOfView = Math.Clamp(cameraViewStart.FieldOfView + change, usual, usual + MoreAngle);
    }
}
