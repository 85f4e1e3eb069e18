using Engine;
using War.Base;

namespace War.Battle;

/// <summary>Cracks an actor's card. Off until scripts switch on <see cref="Config.EnableCrazingBehaviour"/>.</summary>
public sealed class CrazingTrack : HitTrack
{
    public override Type? BindingType => typeof(Transform);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is CrazingBehaviour crazing)
            crazing.source = play.source;
    }
}

public sealed class CrazingClip : SkillClip<CrazingBehaviour>;

public sealed class CrazingBehaviour : EffectBehaviour
{
    public BattleActorNode? source { get; set; }

    public override void OnStart(in ClipFrame frame)
    {
        foreach (var driver in Drivers)
        {
            driver.Attach(source, source, isMain: true);
            driver.Play();
        }
    }

    public override void OnPause(in ClipFrame frame)
    {
        // The cracks stay until the timeline ends.
    }

    private protected override void Prepare()
    {
        if (source == null || !Config.EnableCrazingBehaviour)
            return;

        var driver = new ParticleSystemStencilDriver(effectTemplate);
        driver.InitStencilData();
        driver.SetStencil(1 << (source.MaskID & 31), Compare.Equal, StencilAction.Keep);
        Add(driver);
    }
}
