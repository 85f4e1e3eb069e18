using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Lets the caster flash, or those whom a hit meets.</summary>
public sealed class FlashTrack : HitTrack
{
    public TrackBindingStamp bindingStamp;

    public override Type? BindingType => typeof(BattleActorNode);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is not FlashBehaviour flash)
            return;

        var isCaster = bindingStamp is TrackBindingStamp.Binding_Src or TrackBindingStamp.Binding_SrcArea;
        flash.nodes = !isCaster ? play.TargetsOf(segment) : play.source != null ? [play.source] : [];
    }
}

public sealed class FlashClip : SkillClip<FlashBehaviour>;

public sealed class FlashBehaviour : EffectBehaviour
{
    /// <summary>Where the effect hangs if there are no nodes.</summary>
    public Transform? parent { get; set; }

    public IReadOnlyList<BattleActorNode> nodes { get; set; } = [];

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
