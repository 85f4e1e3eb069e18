using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Plays an effect from the caster to each target, such as a beam or something thrown.</summary>
public sealed class ParticleAttackTrack : HitTrack
{
    public override Type? BindingType => typeof(Transform);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is ParticleAttackBehaviour attack)
            (attack.parent, attack.source, attack.dest) = (bound as Transform, play.source, play.TargetsOf(segment));
    }
}

public sealed class ParticleAttackClip : SkillClip<ParticleAttackBehaviour>;

public sealed class ParticleAttackBehaviour : EffectBehaviour
{
    /// <summary>Where the effect hangs if there is neither caster nor target.</summary>
    public Transform? parent { get; set; }

    public BattleActorNode? source { get; set; }

    public IReadOnlyList<BattleActorNode> dest { get; set; } = [];

    public override void OnStart(in ClipFrame frame)
    {
        for (var i = 0; i < Drivers.Count; i++)
        {
            if (dest.Count > 0)
                Drivers[i].Attach(source, dest[i], isMain: i == 0);
            else if (source != null)
                Drivers[i].Attach(source, source, isMain: i == 0);
            Drivers[i].Play();
        }
    }

    private protected override void Prepare()
    {
        foreach (var _ in dest)
            AddEffect();
        if (dest.Count > 0)
            return;

        if (source != null)
            AddEffect();
        else if (parent != null)
            AddEffect(parent, Vector3.Zero);
    }
}
