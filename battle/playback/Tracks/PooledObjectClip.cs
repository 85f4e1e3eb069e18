using Engine;
using War.Base;

namespace War.Battle;

/// <summary>Lends an object from the pool until the timeline ends.</summary>
public sealed class PooledObjectClip : SkillClip<PooledObjectClipBehaviour>
{
    /// <summary>The name under which the director has the object's parent, if it shall have one.</summary>
    public string source = "";

    private protected override void HandOver(PooledObjectClipBehaviour behaviour, Director director) =>
        behaviour.source = director.Resolve(source) as SceneObject;
}

public sealed class PooledObjectClipBehaviour : ClipBehaviour
{
    public SceneObject? effectTemplate;

    private SceneObject? instance;

    public SceneObject? source { get; set; }

    public override void OnStart(in ClipFrame frame)
    {
        OnGraphStop(); // the clip may start again
        if (effectTemplate != null)
            instance = SceneObjectPool.GetTemplatePoolSceneObject(effectTemplate, PoolType.ParticleSystemDriver, source != null ? source.Transform : null, instantiateInWorldSpace: false);
    }

    public override void OnGraphStop()
    {
        if (instance != null)
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.ParticleSystemDriver, instance);
        instance = null;
    }
}
