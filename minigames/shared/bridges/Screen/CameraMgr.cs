using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>Shows the level while the player builds, and looks after the car during runs.</summary>
[Order(-51)]
public class CameraMgr : BraskSceneSingleton<BraskGame, CameraMgr>
{
    /// <summary>How far to the sides or up a car has to be for the camera to turn no farther.</summary>
    private const float FarthestTarget = 15;
    private const float LargestPitch = 5;
    private const float LargestYaw = 8;
    private const float Quickness = 5;

    public Camera camMain = null!;

    [NotStored]
    public Transform? target;

    private Tween? fovTween;
    private Camera view = null!;

    protected bool isRunning { get; set; }

    /// <summary>How much of the world is seen.</summary>
    public virtual float ViewSize => camMain.FieldOfView;

    /// <summary>How far a drag over the screen's whole width moves the view.</summary>
    protected internal virtual float PanWidth => 500 / 60f;

    /// <summary>How much of what two fingers do the view follows.</summary>
    protected internal virtual float PinchStrength => 0.15f;

    protected virtual float RestSize => view.FieldOfView;

    protected static float TranTime => BraskGame.Config.gameConfig.camTranTime;

    protected virtual Quaternion Rest => view.Transform.Rotation;

    public virtual void SetViewSize(float size)
    {
        fovTween?.Kill();
        camMain.FieldOfView = Clamp(size);
    }

    public void FollowTran(Transform tran) => target = tran;

    /// <summary>Takes the level's view: from the place for building, if it has one of its own.</summary>
    public virtual void Show(SpanLevel level)
    {
        Tweens.Kill(camMain.Transform); // it may still fly to the view of a run that has just begun
        fovTween?.Kill();
        view = level.cam3D!.cam;
        var drawn = level.cam2D != null ? level.cam2D.cam : view;
        (camMain.Transform.Position, camMain.Transform.Rotation, camMain.FieldOfView) = (drawn.Transform.Position, Rest, RestSize);
    }

    public virtual IEnumerator<Wait> TranFrom2DTo3D()
    {
        BackFov(0.5f);
        camMain.Transform.MoveTo(view.Transform.Position, 0.5f);
        isRunning = true;
        yield break;
    }

    public virtual IEnumerator<Wait> TranFrom3DTo2D()
    {
        (isRunning, target) = (false, null);
        yield return Wait.For(camMain.Transform.TurnTo(Euler.FromRotation(Rest), 0.5f));
    }

    public virtual IEnumerator<Wait> TranFrom3DTo2DFast()
    {
        (isRunning, target) = (false, null);
        camMain.Transform.Rotation = Rest;
        yield break;
    }

    public virtual void TweenFov(float v, float d)
    {
        fovTween?.Kill();
        fovTween = Tweens.To(camMain, () => camMain.FieldOfView, size => camMain.FieldOfView = size, v, d);
    }

    public void BackFov(float d) => TweenFov(RestSize, d);

    protected static float Clamp(float size) => Math.Clamp(size, BraskGame.Config.gameConfig.camMinOrthoSize, BraskGame.Config.gameConfig.camMaxOrthoSize);

    protected override void OnLateUpdate()
    {
        if (isRunning && target != null)
            camMain.Transform.Rotation = Quaternion.Slerp(camMain.Transform.Rotation, Follow(target.Position), MathF.Min(Time.Step * Quickness, 1));
    }

    protected virtual Quaternion Follow(Vector3 place)
    {
        var (x, y) = (Math.Clamp(place.X / FarthestTarget, -1, 1), Math.Clamp(place.Y / FarthestTarget, -1, 1));
        return Euler.ToRotation(view.Transform.Angles + new Vector3(-LargestPitch * y, LargestYaw * x, 0));
    }
}
