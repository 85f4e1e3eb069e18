using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>Looks over the player's shoulder, flies along with him, and waits for him at the podium.</summary>
[Order(5)] // when all have moved
public sealed class TrampolineRaceCameraFollow : Component
{
    private const float Damping = 0.25f;
    private const float BehindGoals = 12; // those over which he flies would fill the picture
    private const float Near = 0.3f;

    private BaseMan target = null!;
    private Vector3 offset; // from where he rests
    private (Vector3 Place, Quaternion Turn) start;
    private Vector3 velocity;
    private bool isAtPodium;

    /// <summary>While he flies. Else he may bounce, and the picture stays.</summary>
    public bool isFollow { get; set; }

    public void Init(BaseMan man)
    {
        if (target == null)
            start = (Transform.Position, Transform.Rotation);
        target = man;
        Tweens.Kill(Transform);
        (Transform.Position, Transform.Rotation) = start;
        (isFollow, isAtPodium, velocity) = (false, false, default);
        offset = Transform.Position - target.Transform.Position;
    }

    /// <param name="duration">Of a last move towards them.</param>
    public void ShowPodium(PartEnd podium, float duration)
    {
        isAtPodium = true;
        Get<Camera>().NearPlane = Near;
        Tweens.Kill(Transform);
        var (from, to) = (podium.CamearaPos1, podium.CamearaPos2);
        if (duration == 0)
            from = to;
        (Transform.Position, Transform.Rotation) = (from.Position, from.Rotation);
        if (duration == 0)
            return;

        Transform.MoveTo(to.Position, duration).Ease(Ease.OutCubic);
        Transform.TurnTo(to.Angles, duration).Ease(Ease.OutCubic);
    }

    protected override void OnLateUpdate()
    {
        if (target == null || isAtPodium)
            return;

        Get<Camera>().NearPlane = isFollow ? BehindGoals : Near;
        var goal = (isFollow ? target.Transform.Position : target.curTrampoPos + target.privotY) + offset;
        Transform.Position = Smooth.Step(Transform.Position, goal, ref velocity, Damping, Time.Step);
    }
}
