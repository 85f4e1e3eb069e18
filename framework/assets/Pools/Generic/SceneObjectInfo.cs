using Engine;

namespace GenericObjectPool;

/// <summary>An object of a pool with all that moves in it.</summary>
public class SceneObjectInfo
{
    public SceneObject? sceneObject;
    public ParticleSystem[] particleSystemSet = [];
    public Animator[] animtors = [];
    public Animation[] animations = [];

    internal bool IsNew => ReferenceEquals(sceneObject, null);

    internal bool IsIdle { get; set; }

    /// <summary>Begins all movement anew, or removes the particles.</summary>
    public void SetActive(bool bActive)
    {
        if (bActive)
            Restart();
        else
            foreach (var particles in particleSystemSet)
                particles.Clear();
    }

    internal void Take(SceneObject obj)
    {
        sceneObject = obj;
        particleSystemSet = [.. obj.FindAll<ParticleSystem>(In.Children)];
        animtors = [.. obj.FindAll<Animator>(In.Children)];
        animations = [.. obj.FindAll<Animation>(In.Children)];
    }

    private void Restart()
    {
        foreach (var animator in animtors)
        {
            animator.Object.Active = true;
            if (animator.Object.ActiveInScene)
                Replay(animator);
        }

        foreach (var particles in particleSystemSet)
        {
            particles.Stop(clear: true);
            particles.Object.Active = true;
            if (particles.PlaysOnEnable)
                particles.Play();
        }

        foreach (var animation in animations)
        {
            animation.Rewind();
            animation.Object.Active = true;
            animation.Play();
        }
    }

    private static void Replay(Animator animator)
    {
        for (var layer = 0; layer < animator.LayerCount; layer++)
            animator.Play(animator.GetState(layer).Name, layer, time: 0);
    }
}
