using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Plays an effect at the bound object, or one at each of several.</summary>
public sealed class ParticleSpawnTrack : SkillTrack
{
    public TrackBindingStamp bindingStamp;

    /// <summary>The hit at whose targets it plays, if the stamp says so.</summary>
    public int segment;

    /// <summary>The places, if there are several; the bound object doesn't count then.</summary>
    public List<Transform> parents { get; set; } = [];

    public override Type? BindingType => typeof(Transform);

    private protected override void HandOver(Director director)
    {
        var parent = director.GetBinding(this) as Transform;
        foreach (var clip in ClipsOf<ParticleSpawnClip>())
            (clip.parent, clip.parents) = (parent, parents);
    }
}

public sealed class ParticleSpawnClip : SkillClip<ParticleSpawnBehaviour>
{
    public Transform? parent { get; set; }

    public List<Transform> parents { get; set; } = [];

    private protected override void HandOver(ParticleSpawnBehaviour behaviour, Director director) =>
        (behaviour.parent, behaviour.parents) = (parent, parents);
}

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
