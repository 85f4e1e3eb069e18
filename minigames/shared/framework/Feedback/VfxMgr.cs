using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>Shows effects out of the game's pools for a while.</summary>
public abstract class VfxMgr<TGame> : BraskSceneSingleton<TGame, VfxMgr<TGame>> where TGame : BraskGame<TGame>
{
    /// <param name="vfxName">The name of the effect's pool.</param>
    /// <param name="duration">In seconds of game time.</param>
    /// <param name="scaler">Its size; without it, that of its template.</param>
    /// <returns>Its particles, or null if it has none.</returns>
    public ParticleSystem? PlayVfxForAWhile(string vfxName, float duration, Vector3 pos, Quaternion? qua = null, Vector3? scaler = null)
    {
        var effect = BraskGame<TGame>.PoolObject(vfxName, pos, qua ?? Quaternion.Identity, Object);
        if (effect == null)
            return null;

        var usualScale = effect.Transform.LocalScale;
        BraskGame<TGame>.GetMgr<BraskPoolMgr<TGame>>()!.ReleaseLater(effect, duration, () => effect.Transform.LocalScale = usualScale);
        if (scaler != null)
            effect.Transform.LocalScale = scaler.Value;

        var particles = effect.Find<ParticleSystem>();
        if (particles != null)
            particles.Play();
        return particles;
    }
}
