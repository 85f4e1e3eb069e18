using Engine;

namespace War.Battle;

/// <summary>Tells for each kind of track what it is bound to when a skill plays, in a battle or on a screen.</summary>
public static class BattleTracksBinding
{
    private static readonly IReadOnlyDictionary<Type, Func<Track, SkillPlay, EngineObject?>> bindings = new Dictionary<Type, Func<Track, SkillPlay, EngineObject?>>
    {
        [typeof(AnimationSpeedTrack)] = Caster,
        [typeof(AnimationTrack)] = CasterAnimator,
        [typeof(AnimationTriggerTrack)] = CasterAnimator,
        [typeof(AudioTrack)] = Voice,
        [typeof(AudioExTrack)] = Voice,
        [typeof(CardDissolveTrack)] = Caster,
        [typeof(CameraShakeTrack)] = static (_, play) => play.stage,
        [typeof(FlashTrack)] = Caster,
        [typeof(GraynessTrack)] = Caster,
        [typeof(HudTrack)] = Caster,
        [typeof(JumpoutTrack)] = Caster,
        [typeof(ParticleSpawnTrack)] = static (track, play) => ((ParticleSpawnTrack)track).PlaceIn(play),
        [typeof(ParticleAttackTrack)] = static (_, play) => play.root,
        [typeof(ShrinkTrack)] = Caster,
        [typeof(SpriteColorTrack)] = static (track, play) => ((SpriteColorTrack)track).NodeIn(play),
        [typeof(TransformAnimationTrack)] = Caster,
        [typeof(MoveAttackTrack)] = static (_, play) => play.root,
        [typeof(CrazingTrack)] = static (_, play) => play.root,
    };

    /// <summary>Binds all tracks of a director's timeline. Kinds that aren't known here stay as they are.</summary>
    public static void Bind(Director director, Timeline timeline, SkillPlay play)
    {
        director.Subject = play;
        foreach (var output in timeline.Outputs)
            Bind(director, output, play);
    }

    internal static void Bind(Director director, TimelineOutput output, SkillPlay play)
    {
        if (output.Source != null && bindings.TryGetValue(output.Source.GetType(), out var find))
            director.SetBinding(output.Source, find(output.Source, play));
    }

    private static EngineObject? CasterAnimator(Track track, SkillPlay play) =>
        play.source != null && play.source.card != null ? play.source.card.animator : null;

    /// <summary>Sounds keep up with a battle that goes faster or slower.</summary>
    private static EngineObject? Voice(Track track, SkillPlay play)
    {
        if (play.audio != null && Time.Scale > 0)
            play.audio.Pitch = Time.Scale;
        return play.audio;
    }

    private static EngineObject? Caster(Track track, SkillPlay play) => play.source;
}
