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

        StartRoutine(BackLater(effect, duration, effect.Transform.LocalScale));
        if (scaler != null)
            effect.Transform.LocalScale = scaler.Value;

        var particles = effect.Find<ParticleSystem>();
        if (particles != null)
            particles.Play();
        return particles;
    }

    private static IEnumerator<Wait> BackLater(SceneObject effect, float duration, Vector3 usualScale)
    {
        yield return Wait.Seconds(duration);
        if (effect == null)
            yield break;

        effect.Transform.LocalScale = usualScale;
        BraskGame<TGame>.ReturnObject(effect);
    }
}
