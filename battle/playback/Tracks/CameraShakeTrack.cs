using Engine;

namespace War.Battle;

/// <summary>Shakes the stage's camera, by a trigger of its animator.</summary>
public sealed class CameraShakeTrack : SkillTrack
{
    public override Type? BindingType => typeof(Animator);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is CameraShakeBehaviour shake)
            shake.animator = bound as Animator;
    }
}

public sealed class CameraShakeClip : SkillClip<CameraShakeBehaviour>;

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
