using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Lets actors flash. Whoever binds the track tells the clips which ones.</summary>
public sealed class FlashTrack : SkillTrack
{
    public TrackBindingStamp bindingStamp;

    /// <summary>The hit whose targets flash, if the stamp says so.</summary>
    public int segment;

    public override Type? BindingType => typeof(BattleActorNode);

    internal void SetNodes(List<BattleActorNode> nodes)
    {
        foreach (var clip in ClipsOf<FlashClip>())
            clip.nodes = nodes;
    }
}

public sealed class FlashClip : SkillClip<FlashBehaviour>
{
    public Transform? parent { get; set; }

    public List<BattleActorNode> nodes { get; set; } = [];

    private protected override void HandOver(FlashBehaviour behaviour, Director director) =>
        (behaviour.parent, behaviour.nodes) = (parent, nodes);
}

public sealed class FlashBehaviour : EffectBehaviour
{
    /// <summary>Where the effect hangs if there are no nodes.</summary>
    public Transform? parent { get; set; }

    public List<BattleActorNode> nodes { get; set; } = [];

    public override void OnStart(in ClipFrame frame)
    {
        for (var i = 0; i < Drivers.Count; i++)
        {
            if (nodes.Count > 0)
                Drivers[i].Attach(nodes[i]);
            Drivers[i].Play();
        }
    }

    private protected override void Prepare()
    {
        foreach (var _ in nodes)
            AddEffect();
        if (nodes.Count == 0 && parent != null)
            AddEffect(parent, Vector3.Zero);
    }
}
