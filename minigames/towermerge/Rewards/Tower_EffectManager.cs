using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>Short effects, from the pool.</summary>
public static class Tower_EffectManager
{
    private const float OnUnit = 0.5f;
    private const float OnPlace = 2;

    /// <param name="posType">1 for the target's hit point, 0 for its place.</param>
    /// <param name="needOp">Whether the target shows it only once at a time.</param>
    /// <param name="follow">Whether it moves along with the target.</param>
    public static void PlayEffect(Tower_BaseUnit target, SceneObject? effectRes, Vector3 posOffset = default, int posType = 1, bool needOp = false, float scale = 1, bool follow = false)
    {
        if (effectRes == null || (needOp && !target.EffectDic.Add(effectRes.Name)))
            return;

        var place = posType switch
        {
            1 => target.HitPoint + posOffset,
            0 => target.Transform.Position + posOffset,
            _ => Vector3.Zero,
        };
        var effect = Show(effectRes, place, OnUnit, needOp ? () => target.EffectDic.Remove(effectRes.Name) : null);
        if (effect == null)
            return;

        effect.Transform.LocalScale = new Vector3(scale);
        if (follow)
            effect.SetParent(target.Object);
    }

    public static void PlayEffectByPos(Vector3 pos, SceneObject? effectRes)
    {
        if (effectRes != null)
            Show(effectRes, pos, OnPlace, null);
    }

    private static SceneObject? Show(SceneObject template, Vector3 place, float seconds, Action? done)
    {
        var effect = PoolMgr.Instance.Spawn(template.Name, place);
        if (effect == null)
            return null;

        Tweens.CallLater(seconds, () =>
        {
            done?.Invoke();
            PoolMgr.Instance.Despawn(effect);
        }).InRealTime().Id(effect).For(effect);
        return effect;
    }
}
