using Engine;

namespace War.Battle;

/// <summary>
/// One play of a skill's timeline: who casts it, and whom each hit meets. The director has it as its subject, since the
/// timeline is shared by all who play it.
/// </summary>
public sealed class SkillPlay
{
    /// <summary>The caster's place on the stage.</summary>
    public BattleActorNode? source;

    /// <summary>Where effects at the caster hang, and those that reach from him to others.</summary>
    public Transform? place;
    public Transform? root;
    public SoundSource? audio;

    /// <summary>Shakes the camera.</summary>
    public Animator? stage;

    /// <summary>Hears the timeline's events.</summary>
    public Episode? episode;

    /// <summary>For each hit the places of those whom it meets.</summary>
    public List<List<BattleActorNode>> targets = [];

    /// <summary>How many hits have consequences; tracks for later ones are left out. Without any, all tracks play.</summary>
    public int hits;

    internal static SkillPlay Of(Director director) => director.Subject as SkillPlay ?? new SkillPlay();

    internal bool HasHit(int segment) => hits == 0 || segment < hits;

    internal IReadOnlyList<BattleActorNode> TargetsOf(int segment) => segment >= 0 && segment < targets.Count ? targets[segment] : [];
}
