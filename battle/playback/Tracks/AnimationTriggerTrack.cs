using Engine;

namespace War.Battle;

/// <summary>Sets and resets the triggers of an animator.</summary>
public sealed class AnimationTriggerTrack : SkillTrack
{
    /// <summary>The hit that it belongs to; skills with fewer hits leave it out.</summary>
    public int segment;

    public override Type? BindingType => typeof(Animator);

    private protected override void HandOver(Director director)
    {
        if (director.GetBinding(this) is not Animator animator)
            return;

        foreach (var clip in ClipsOf<AnimationTriggerClip>())
            clip.animator = animator;
    }
}

public sealed class AnimationTriggerClip : SkillClip<AnimationTriggerBehaviour>
{
    public Animator? animator { get; set; }

    private protected override void HandOver(AnimationTriggerBehaviour behaviour, Director director) => behaviour.animator = animator;
}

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
