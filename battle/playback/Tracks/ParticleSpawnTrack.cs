using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Plays an effect at the caster, or one at each of those whom a hit meets.</summary>
public sealed class ParticleSpawnTrack : HitTrack
{
    public TrackBindingStamp bindingStamp;

    public override Type? BindingType => typeof(Transform);

    internal Transform? PlaceIn(SkillPlay play) => bindingStamp switch
    {
        TrackBindingStamp.Binding_Default or TrackBindingStamp.Binding_Src => play.place,
        TrackBindingStamp.Binding_Dest when play.TargetsOf(segment) is [var only] => PlaceOf(only),
        _ => null,
    };

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is not ParticleSpawnBehaviour spawn)
            return;

        spawn.parent = bound as Transform;
        var targets = bindingStamp == TrackBindingStamp.Binding_Dest ? play.TargetsOf(segment) : [];
        spawn.parents = targets.Count > 1 ? [.. targets.Select(PlaceOf)] : [];
    }

    private static Transform PlaceOf(BattleActorNode target) => (target.card != null ? target.card : (Component)target).Transform;
}

public sealed class ParticleSpawnClip : SkillClip<ParticleSpawnBehaviour>;

public sealed class ParticleSpawnBehaviour : EffectBehaviour
{
    public Vector3 offset;

    public Transform? parent { get; set; }

    public List<Transform> parents { get; set; } = [];

    public override void OnStart(in ClipFrame frame)
    {
        foreach (var driver in Drivers)
            driver.Play();
    }

    private protected override void Prepare()
    {
        foreach (var place in parents)
            AddEffect(place, offset);
        if (parents.Count == 0 && parent != null)
            AddEffect(parent, offset);
    }
}
