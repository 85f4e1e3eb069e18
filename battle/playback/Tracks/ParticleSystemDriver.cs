using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>An effect out of the pool: placed, played, cleared and given back.</summary>
public class ParticleSystemDriver
{
    public ParticleSystem? particleSystem;
    public SceneObject? instance;
    public AnimatorHub? animatorHub;

    public ParticleSystemDriver(SceneObject? template)
    {
        if (template == null)
            return;

        instance = SceneObjectPool.GetTemplatePoolSceneObject(template, PoolType.ParticleSystemDriver, null, instantiateInWorldSpace: false);
        if (instance == null)
            return;

        particleSystem = instance.Find<ParticleSystem>();
        if (particleSystem != null)
            particleSystem.Stop();
        if (Config != null)
            Config.Reset();

        animatorHub = instance.Find<AnimatorHub>();
        if (animatorHub != null)
            animatorHub.SetSpeed(0);
    }

    private ParticleConfig? Config => particleSystem != null ? particleSystem.Find<ParticleConfig>() : null;

    /// <summary>Lets the effect last at least that long.</summary>
    public void PrepareParticleSystem(float duration)
    {
        if (particleSystem != null)
            particleSystem.Duration = Math.Max(particleSystem.Duration, duration);
    }

    /// <summary>Hangs the effect on an object, in whose layer it is drawn.</summary>
    public void Attach(Transform? transform, Vector3 offset)
    {
        if (particleSystem == null || transform == null || instance == null)
            return;

        particleSystem.Object.SetParent(transform.Object, keepWorldPose: false);
        particleSystem.Transform.LocalPosition = offset;
        particleSystem.Transform.LocalScale = Vector3.One;
        particleSystem.Stop();
        Script.Utility.SetLayer(instance, transform.Object.Layer);
    }

    /// <summary>Lets the effect reach from one actor to another.</summary>
    /// <param name="isMain">False for the copies at further targets, which leave out what is seen at the caster.</param>
    public void Attach(BattleActorNode? source, BattleActorNode? dest, bool isMain)
    {
        if (Config == null)
            return;

        Config.Initialize(isMain);
        Config.Tweak(source, dest);
    }

    /// <summary>Lays the effect over an actor, in the actor's shape.</summary>
    public void Attach(BattleActorNode? node)
    {
        if (instance == null || node == null)
            return;

        instance.SetParent(node.Object, keepWorldPose: false);
        instance.Transform.LocalPosition = Vector3.Zero;
        instance.Transform.LocalRotation = Quaternion.Identity;
        instance.Transform.LocalScale = Vector3.One;
        ParticleUtility.ReplaceMeshForNode(instance, node);
    }

    public void Play()
    {
        if (particleSystem != null)
            particleSystem.Play();
        if (animatorHub != null)
            animatorHub.SetSpeed(1);
    }

    /// <summary>Removes the particles that are still there.</summary>
    public virtual void Clear()
    {
        if (particleSystem != null)
            particleSystem.Clear();
    }

    /// <summary>Gives the effect back.</summary>
    public virtual void Destroy()
    {
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.ParticleSystemDriver, instance);
        instance = null;
    }
}
