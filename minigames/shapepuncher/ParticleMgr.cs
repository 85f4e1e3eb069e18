using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum ParticleType
{
    None,

    /// <summary>A blow lands.</summary>
    Fx_hit,
    Fx_skill_1,
    Fx_skill_2,
    Fx_skill_3,
    Effect_Win,
    Smoke,
    Fx_cannon,
}

/// <summary>What is seen for a moment. Each effect comes back to be used again.</summary>
public sealed class ParticleMgr : Component
{
    private const float Longest = 3; // seconds until the last spark is out

    public List<Particle> Particles = [];

    private readonly Dictionary<ParticleType, CopyPool> pools = [];

    public static ParticleMgr Instance => Scene.Get<ParticleMgr>();

    public SceneObject CreateParticle(ParticleType type, Vector3 position, Quaternion? rotation = null)
    {
        var pool = pools[type];
        var shown = pool.Take(position, rotation);
        foreach (var animation in shown.FindAll<Animation>(In.AllChildren))
            animation.Play(); // by itself it only plays the first time
        Tweens.CallLater(Longest, () => pool.Return(shown)).For(this);
        return shown;
    }

    protected override void OnCreate()
    {
        foreach (var particle in Particles)
            pools[particle.Type] = new CopyPool(particle.Shown, Object);
    }
}

public sealed class Particle
{
    public ParticleType Type;
    public SceneObject Shown = null!;
}
