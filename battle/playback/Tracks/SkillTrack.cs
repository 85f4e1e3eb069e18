using Engine;

namespace War.Battle;

/// <summary>A track of skills. What belongs to one play goes from its <see cref="SkillPlay"/> straight to the behaviours made for it.</summary>
public abstract class SkillTrack : Track
{
    public sealed override ClipBehaviour CreateMixer(Director director, int clips) => new DefaultMixerBehaviour();

    public sealed override ClipBehaviour? CreateBehaviour(TimelineClip clip, Director director)
    {
        var behaviour = base.CreateBehaviour(clip, director);
        if (behaviour != null)
            HandOver(behaviour, director.GetBinding(this), SkillPlay.Of(director));
        return behaviour;
    }

    private protected virtual void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
    }
}

/// <summary>A track for one hit.</summary>
public abstract class HitTrack : SkillTrack
{
    /// <summary>The number of the hit, from 0. Skills with fewer hits leave the track out.</summary>
    public int segment;

    public sealed override bool TakesPart(Director director) => base.TakesPart(director) && SkillPlay.Of(director).HasHit(segment);
}

/// <summary>Mixes nothing: the clips of skills act by themselves, even where they overlap.</summary>
public sealed class DefaultMixerBehaviour : ClipBehaviour;

/// <summary>A clip whose settings are those of its template.</summary>
public abstract class SkillClip<T> : ClipAsset where T : ClipBehaviour, new()
{
    public T template = new();

    public sealed override ClipBehaviour CreateBehaviour(Director director)
    {
        var behaviour = (T)template.Copy();
        HandOver(behaviour, director);
        return behaviour;
    }

    private protected virtual void HandOver(T behaviour, Director director)
    {
    }
}

/// <summary>A track that is bound to an actor's node.</summary>
public abstract class NodeTrack : SkillTrack
{
    public override Type? BindingType => typeof(BattleActorNode);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is NodeBehaviour acting)
            acting.node = bound as BattleActorNode;
    }
}

public abstract class NodeBehaviour : ClipBehaviour
{
    public BattleActorNode? node { get; set; }

    private protected Card? Card => node != null ? node.card : null;

    /// <summary>From 0 at the clip's start to 1 at its end.</summary>
    private protected float PartOf(in ClipFrame frame) => Duration > 0 ? frame.Time / Duration : 1;

    /// <summary>Whether the play has come to the clip's end, instead of being paused or put elsewhere.</summary>
    private protected static bool IsEnd(in ClipFrame pause) => pause.IsPlayback && pause.Step != 0;
}
