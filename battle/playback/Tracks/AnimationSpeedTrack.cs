using Engine;

namespace War.Battle;

/// <summary>Changes how fast an actor's card is animated.</summary>
public sealed class AnimationSpeedTrack : SkillTrack
{
    public override Type? BindingType => typeof(BattleActorNode);
}

public sealed class AnimationSpeedClip : SkillClip<AnimationSpeedBehaviour>;

public sealed class AnimationSpeedBehaviour : ClipBehaviour
{
    /// <summary>The speed over the clip; without keys, it is <see cref="speed"/>.</summary>
    public Curve speedCurve = new();
    public float speed = 1;

    /// <summary>Whether the old speed comes back when the timeline ends.</summary>
    public bool revertWhenEnd = true;

    private Card? card;
    private Animator? animator;
    private float oldSpeed = 1; // of a figure that no buff holds still

    public override void OnFrame(in ClipFrame frame)
    {
        if (animator == null)
            TakeOver(frame.Bound as BattleActorNode);
        if (animator != null)
            animator.Speed = speedCurve.Keys.Count == 0 ? speed : speedCurve.At(Duration > 0 ? frame.Time / Duration : 1);
    }

    public override void OnGraphStop()
    {
        if (revertWhenEnd && animator != null)
            animator.Speed = card!.IsFrozen ? 0 : oldSpeed;
    }

    private void TakeOver(BattleActorNode? node)
    {
        if (node == null || node.card == null || node.card.animator == null)
            return;

        card = node.card;
        animator = card.animator;
        oldSpeed = card.IsFrozen ? 1 : animator.Speed;
        card.MarkResetting(CardResetting.AnimationSpeed);
    }
}
