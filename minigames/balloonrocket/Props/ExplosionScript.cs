using Engine;

namespace BalloonRocket;

/// <summary>An effect that is seen once, and then leaves.</summary>
public sealed class ExplosionScript : Component
{
    public SceneObject explosion = null!;
    public ParticleSystem ps = null!;

    protected override void OnStart() => ps.Stopped.Add(() => explosion.Destroy());
}
