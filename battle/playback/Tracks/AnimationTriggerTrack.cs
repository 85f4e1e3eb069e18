using Engine;

namespace War.Battle;

/// <summary>Sets and resets the triggers of an animator.</summary>
public sealed class AnimationTriggerTrack : HitTrack
{
    public override Type? BindingType => typeof(Animator);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is AnimationTriggerBehaviour trigger)
            trigger.animator = bound as Animator;
    }
}

public sealed class AnimationTriggerClip : SkillClip<AnimationTriggerBehaviour>;

/// <summary>Acts once in each play: at the clip's start or, if the play ends before, at its end.</summary>
public sealed class AnimationTriggerBehaviour : ClipBehaviour
{
    /// <summary>False to reset the trigger.</summary>
    public bool setOrReset = true;
    public string trigger = "";

    private bool isDone;

    public Animator? animator { get; set; }

    public override void OnStart(in ClipFrame frame) => Act();

    public override void OnGraphStop() => Act();

    private void Act()
    {
        if (isDone)
            return;

        isDone = true;
        if (animator == null)
            return;
        if (setOrReset)
            animator.SetTrigger(trigger);
        else
            animator.ResetTrigger(trigger);
    }
}
