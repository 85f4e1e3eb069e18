using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Sees the stage from curtain to curtain, whatever shape the window has.</summary>
public sealed class CameraMgr : EffectCameraMgr<BraskGame>
{
    private const float Near = 0.75f; // of the field of view, when a level begins
    private const float Widest = 1.35f; // wider windows show more of the curtains

    private float zoom = 1;

    /// <summary>Steps back from the actor.</summary>
    public void FieldOfViewAnim()
    {
        Tweens.Kill(this);
        Tweens.Number(Near, 1, 1, part => zoom = part).Id(this);
    }

    protected override void OnLateUpdate() =>
        mainCam!.FieldOfView = initFieldOfView * zoom / MathF.Min(Wideness, Widest);
}
