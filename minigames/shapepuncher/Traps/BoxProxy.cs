using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>A crate that the boxer knocks away.</summary>
public sealed class BoxProxy : Component
{
    private const float Near = 1.5f;
    private const float Kick = 9;

    private bool isHit;

    protected override void OnFixedUpdate()
    {
        var boxer = PlayerMgr.Instance.ItemView;
        var way = (Transform.Position - boxer.Body) with { Y = 0 };
        if (Transform.Position.Y < -1)
            Object.Destroy(); // what has sunk doesn't burst
        if (isHit || boxer.State != RoleState.DrawMove || way.Length() > Near)
            return;

        isHit = true;
        Get<Body3D>().Velocity = (Vector3.Normalize(way) * Kick) + new Vector3(0, Kick / 3, 0);
        SoundMgr.Instance.Play("wood-break");
        Tweens.CallLater(2, Vanish).For(this);
    }

    private void Vanish()
    {
        ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, Transform.Position);
        Object.Active = false;
    }
}
