using System.Numerics;
using BraskG;
using Engine;

namespace Diva;

/// <summary>Looks at a part from above and behind, and dives after the ball to the next one.</summary>
public sealed class CameraMgr : EffectCameraMgr<BraskGame>
{
    private const float Near = 30; // degrees that it sees at first
    private const float Far = 70;
    private const float Jump = 7; // from here on, it doesn't glide
    private static readonly Vector3 behind = new(0, 10, -7.5f);

    private Tween? move;
    private Tween? turn;

    /// <summary>The view in which a part is played.</summary>
    public IEnumerator<Wait> TranToLevel(Vector3 part, float duration) => GoTo(part + behind, 50, duration);

    /// <summary>Straight above a hole.</summary>
    public IEnumerator<Wait> TranToEnd(Vector3 end, float duration) => GoTo(end + new Vector3(0, 10, 0), 90, duration);

    /// <summary>Down to where the ball has arrived.</summary>
    public IEnumerator<Wait> TranToStart(Vector3 start, float duration) => GoTo(start + new Vector3(0, 3.5f, 0), 90, duration);

    /// <summary>As <see cref="TranToLevel"/>, but nobody waits for it, and the picture widens.</summary>
    public void TranToLevel2(Vector3 part, float duration)
    {
        var goal = part + behind;
        Go(goal, 50, MathF.Abs(Transform.Position.Y - goal.Y) > Jump ? 0 : duration);
        Tweens.Kill(this);
        Tweens.Number(Near, Far, 1, degrees => mainCam!.FieldOfView = degrees).Id(this);
    }

    public void KillTween()
    {
        move?.Kill();
        turn?.Kill();
    }

    /// <summary>It also switches the glow itself on and off.</summary>
    protected override Component? FindBloom() => mainCam!.Find<BloomShaker>();

    private IEnumerator<Wait> GoTo(Vector3 place, float slope, float duration)
    {
        Go(place, slope, duration);
        yield return Wait.Seconds(duration);
    }

    private void Go(Vector3 place, float slope, float duration)
    {
        KillTween();
        var camera = mainCam!.Transform;
        move = camera.MoveLocalTo(place, duration);
        turn = camera.TurnLocalTo(new Vector3(slope, 0, 0), duration);
    }
}
