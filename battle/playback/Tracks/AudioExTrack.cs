using Engine;

namespace War.Battle;

/// <summary>Sounds that belong to one hit of a skill.</summary>
public sealed class AudioExTrack : AudioTrack
{
    /// <summary>Skills with fewer hits leave it out.</summary>
    public int segment;

    public override bool TakesPart(Director director) => base.TakesPart(director) && SkillPlay.Of(director).HasHit(segment);
}
