using Engine;
using War.Base;

namespace War.Battle;

/// <summary>
/// Has all copies made that a battle will need, so that none are made while it is played: of effects, as many as are seen at
/// once, and of each actor who jumps out of his card, the one that jumps. They wait in the pools, if these are switched on.
/// </summary>
internal sealed class BattleStock
{
    private const int CopiesInFrame = 12;
    private const int KeptUsually = 20;

    private readonly Dictionary<(PoolType Kind, SceneObject Template), int> most = [];
    private readonly HashSet<(SceneObject Template, uint Role)> lasting = [];
    private readonly HashSet<string> jumpers = [];
    private Dictionary<(PoolType Kind, SceneObject Template), int> before = [];
    private Dictionary<(PoolType Kind, SceneObject Template), int> now = [];

    /// <summary>Counts what a step shows. What the last one that showed anything did may still be seen.</summary>
    public void Add(Episode step)
    {
        if (now.Count > 0)
            (before, now) = (now, []);
        var parts = new List<LoadingTask>();
        step.CollectLoadingTask(parts);
        foreach (var part in parts)
            Count(part);
        foreach (var (effect, count) in now)
            most[effect] = Math.Max(most.GetValueOrDefault(effect), count + before.GetValueOrDefault(effect));
    }

    /// <summary>Those that anybody may show at any time, as the marks of full power.</summary>
    public void Add(PoolType kind, SceneObject? template, int count)
    {
        if (template != null && count > 0)
            most[(kind, template)] = count;
    }

    public IEnumerator<Wait> Fill()
    {
        foreach (var effects in lasting.GroupBy(static effect => effect.Template))
            Add(PoolType.BuffFx, effects.Key, most.GetValueOrDefault((PoolType.BuffFx, effects.Key)) + effects.Count());

        var missing = jumpers.Count;
        foreach (var model in jumpers)
            SceneObjectPool.GetAsyncWithCache(CachedSceneObjectPool.Cached_Type_Character, model, null, Keep, autoRelease: false);

        var copies = new List<SceneObject?>();
        foreach (var ((kind, template), count) in most)
        {
            if (count > KeptUsually)
                SceneObjectPool.GetTemplatePool()?.SetMaxCachedCount(kind, count);
            try
            {
                while (copies.Count < count)
                {
                    copies.Add(SceneObjectPool.GetTemplatePoolSceneObject(template, kind, null, instantiateInWorldSpace: false));
                    if (copies.Count % CopiesInFrame == 0)
                        yield return Wait.Frame;
                }
            }
            finally
            {
                foreach (var copy in copies)
                    SceneObjectPool.ReleaseTemplatePoolSceneObject(kind, copy);
                copies.Clear();
            }
        }

        while (missing > 0)
            yield return Wait.Frame;

        void Keep(EngineObject? copy)
        {
            missing--;
            if (copy != null)
                SceneObjectPool.ReleaseWithCache(CachedSceneObjectPool.Cached_Type_Character, copy);
        }
    }

    private static SceneObject? EffectOf(ClipAsset? clip) => clip switch
    {
        ParticleAttackClip attack => attack.template.effectTemplate,
        ParticleSpawnClip spawn => spawn.template.effectTemplate,
        FlashClip flash => flash.template.effectTemplate,
        CrazingClip crazing => crazing.template.effectTemplate,
        PooledObjectClip pooled => pooled.template.effectTemplate,
        _ => null,
    };

    private void Count(LoadingTask part)
    {
        switch (part)
        {
            case EpisodeAction action:
                Count(action.skill, action);
                break;
            case EpisodeLudus scene:
                Count(scene.timeline, null);
                break;
            case EpisodeBuffFx effect:
                Count(PoolType.BuffFx, effect.template, 1);
                break;
            case EpisodeWinningStreak streak:
                Count(PoolType.WinningStreak, streak.template, 1);
                break;
            case EpisodeBuffFxSustained effect when effect.template != null:
                lasting.Add((effect.template, effect.id));
                break;
        }
    }

    private void Count(Timeline? timeline, EpisodeAction? action)
    {
        if (timeline == null)
            return;

        foreach (var track in timeline.Outputs.Select(static output => output.Source!))
        {
            var hit = track as HitTrack;
            if (track.Muted || (hit != null && action?.IsTrackValid(hit.segment) == false))
                continue;

            var atTargets = track is ParticleAttackTrack or FlashTrack or ParticleSpawnTrack { bindingStamp: TrackBindingStamp.Binding_Dest };
            var targets = atTargets && action != null && hit!.segment < action.targets.Count ? action.targets[hit.segment].Count : 0;
            foreach (var clip in track.Clips)
            {
                Count(PoolType.ParticleSystemDriver, EffectOf(clip.Asset), Math.Max(targets, 1));
                var actor = action?.GetRole(false);
                if (clip.Asset is JumpoutClip && actor?.res != null)
                    jumpers.Add(actor.res);
                else if (clip.Asset is MoveAttackClip && actor?.node != null && actor.node.Frame != null && actor.node.snapshotManager != null)
                    actor.node.snapshotManager.PlaneOf(actor.node);
            }
        }
    }

    private void Count(PoolType kind, SceneObject? template, int count)
    {
        if (template != null)
            now[(kind, template)] = now.GetValueOrDefault((kind, template)) + count;
    }
}
