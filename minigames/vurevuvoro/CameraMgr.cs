using System.Numerics;
using Bridges;
using Engine;

namespace VureVuvoro;

/// <summary>Sees the level straight on, as a drawing, while the player builds, and flies into the gorge for the run.</summary>
public sealed class CameraMgr : Bridges.CameraMgr
{
    private const float FastTime = 0.1f;

    private SpanLevel level = null!;

    public override float ViewSize => camMain.OrthographicSize;

    protected override float PanWidth => 9 * camMain.OrthographicSize / 15;

    /// <summary>The drawing is as large as the fingers pull it.</summary>
    protected override float PinchStrength => 1;

    private Transform Drawn => level.cam2D!.cam.Transform;

    private Transform Real => level.cam3D!.cam.Transform;

    /// <summary>The angle that sees as much of the bridge as the drawing shows.</summary>
    private float DrawnAngle => MathF.Atan(camMain.OrthographicSize / -camMain.Transform.Position.Z) * 360 / MathF.PI;

    public override void SetViewSize(float size) => camMain.OrthographicSize = Clamp(size);

    public override void Show(SpanLevel level)
    {
        this.level = level;
        (camMain.Transform.Position, camMain.Transform.Rotation) = (Drawn.Position, Drawn.Rotation);
        camMain.OrthographicSize = level.cam2D!.cam.OrthographicSize;
        (camMain.Orthographic, camMain.ClearMode) = (true, ClearMode.Color);
    }

    public override IEnumerator<Wait> TranFrom2DTo3D()
    {
        target = null;
        camMain.FieldOfView = DrawnAngle;
        (camMain.Orthographic, camMain.ClearMode) = (false, ClearMode.Sky);
        yield return Wait.For(Fly(Real, level.cam3D!.cam.FieldOfView, TranTime));
        isRunning = true;
    }

    public override IEnumerator<Wait> TranFrom3DTo2D() => GoBack(TranTime);

    public override IEnumerator<Wait> TranFrom3DTo2DFast() => GoBack(FastTime);

    /// <summary>The drawing has no angle.</summary>
    public override void TweenFov(float v, float d)
    {
    }

    protected override Quaternion Follow(Vector3 place) => Euler.Look(place - camMain.Transform.Position, Vector3.UnitY);

    private IEnumerator<Wait> GoBack(float duration)
    {
        (isRunning, target) = (false, null);
        yield return Wait.For(Fly(Drawn, DrawnAngle, duration));
    }

    private Tween Fly(Transform goal, float fieldOfView, float duration)
    {
        camMain.Transform.MoveTo(goal.Position, duration).Ease(Ease.InOutQuad);
        camMain.Transform.TurnTo(goal.Angles, duration).Ease(Ease.InOutQuad);
        return Tweens.To(camMain, () => camMain.FieldOfView, value => camMain.FieldOfView = value, fieldOfView, duration).Ease(Ease.InOutQuad);
    }
}
