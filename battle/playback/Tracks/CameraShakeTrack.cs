using Engine;

namespace War.Battle;

/// <summary>Shakes the stage's camera, by a trigger of its animator.</summary>
public sealed class CameraShakeTrack : SkillTrack
{
    public override Type? BindingType => typeof(Animator);

    private protected override void HandOver(Director director)
    {
        var animator = director.GetBinding(this) as Animator;
        foreach (var clip in ClipsOf<CameraShakeClip>())
            clip.animator = animator;
    }
}

public sealed class CameraShakeClip : SkillClip<CameraShakeBehaviour>
{
    public Animator? animator { get; set; }

    private protected override void HandOver(CameraShakeBehaviour behaviour, Director director) => behaviour.animator = animator;
}

public sealed class CameraShakeBehaviour : ClipBehaviour
{
    public string trigger = "";

    public Animator? animator { get; set; }

    public override void OnStart(in ClipFrame frame)
    {
        if (trigger.Length > 0 && animator != null)
            animator.SetTrigger(trigger);
    }
}
