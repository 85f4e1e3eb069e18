using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Plays an effect from the caster to each target, such as a beam or something thrown.</summary>
public sealed class ParticleAttackTrack : SkillTrack
{
    /// <summary>The hit whose targets are meant.</summary>
    public int segment;

    public BattleActorNode? source { get; set; }

    public List<BattleActorNode>? dest { get; set; }

    public override Type? BindingType => typeof(Transform);

    private protected override void HandOver(Director director)
    {
        if (director.GetBinding(this) is not Transform parent)
            return;

        foreach (var clip in ClipsOf<ParticleAttackClip>())
            (clip.parent, clip.source, clip.dest) = (parent, source, dest);
    }
}

public sealed class ParticleAttackClip : SkillClip<ParticleAttackBehaviour>
{
    public Transform? parent { get; set; }

    public BattleActorNode? source { get; set; }

    public List<BattleActorNode>? dest { get; set; }

    private protected override void HandOver(ParticleAttackBehaviour behaviour, Director director) =>
        (behaviour.parent, behaviour.source, behaviour.dest) = (parent, source, dest ?? []);
}

public sealed class ParticleAttackBehaviour : EffectBehaviour
{
    /// <summary>Where the effect hangs if there is neither caster nor target.</summary>
    public Transform? parent { get; set; }

    public BattleActorNode? source { get; set; }

    public List<BattleActorNode> dest { get; set; } = [];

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
