using Engine;

namespace War.Battle;

/// <summary>
/// A track of skills. Timelines are shared by all who play them, so whoever binds a track sets its fields before each
/// play; the track hands them to its clips, and each clip to the behaviour that it makes for that play.
/// </summary>
public abstract class SkillTrack : Track
{
    public sealed override ClipBehaviour CreateMixer(Director director, int clips)
    {
        HandOver(director);
        return new DefaultMixerBehaviour();
    }

    private protected virtual void HandOver(Director director)
    {
    }

    private protected IEnumerable<T> ClipsOf<T>() => Clips.Select(static clip => clip.Asset).OfType<T>();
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

    private protected override void HandOver(Director director)
    {
        var node = director.GetBinding(this) as BattleActorNode;
        foreach (var clip in ClipsOf<INodeClip>())
            clip.node = node;
    }
}

internal interface INodeClip
{
    BattleActorNode? node { set; }
}

public abstract class NodeClip<T> : SkillClip<T>, INodeClip where T : NodeBehaviour, new()
{
    public BattleActorNode? node { get; set; }

    private protected override void HandOver(T behaviour, Director director) => behaviour.node = node;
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
