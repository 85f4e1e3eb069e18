using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>An effect over somebody who wins again and again. Nothing waits for it.</summary>
public sealed class EpisodeWinningStreak : TemplateEpisode
{
    public string? assetPath;
    public uint caster;

    /// <summary>For scripts, as the offsets are.</summary>
    public uint targetId;
    public float offsetX;
    public float offsetY;
    public float delayTime;

    /// <summary>Where the effect hangs: at the canvas below the bars, unless scripts set another place.</summary>
    public Transform? winningStreakRootTrans;

    /// <summary>The effect that is shown, when it began, and how long it lasts.</summary>
    public ParticleSystem? particle;
    public float playedTime;
    public float duration;

    private Routine? routine;
    private SceneObject? shown;

    public override void Play(bool main)
    {
        Hide();
        if (template != null && player.hub != null && player.hub.Object.ActiveInScene && player.GetRole(caster, true) != null)
            routine = player.hub.StartRoutine(DelayPlay());
    }

    public IEnumerator<Wait> DelayPlay()
    {
        yield return Wait.Seconds(delayTime);

        var node = player.GetRole(caster, true)?.node;
        if (template == null || node == null)
            yield break;

        if (winningStreakRootTrans == null && Scene.Find("UIRoot/CanvasBelowHUD") is var root && root != null)
            winningStreakRootTrans = root.Transform;
        shown = SceneObjectPool.GetTemplatePoolSceneObject(template, PoolType.WinningStreak, winningStreakRootTrans, instantiateInWorldSpace: false);
        if (shown == null)
            yield break;

        var box = node.aligmentBounds;
        shown.Active = true;
        shown.Transform.Position = new Vector3(box.Center.X, box.Center.Y + (box.Size.Y * 3 / 8), box.Max.Z);
        var effects = shown.FindAll<ParticleSystem>(In.Children);
        foreach (var effect in effects)
            effect.Play();
        foreach (var renderer in shown.FindAll<Renderer>(In.Children))
            if (renderer.SortingLayer == "Hud")
                renderer.SortingLayer = "HudLayer1";

        particle = effects.FirstOrDefault();
        (playedTime, duration) = (Time.Now, particle != null ? particle.Duration : 0);
        for (var showing = CheckDestroy(); showing.MoveNext();)
            yield return showing.Current;
    }

    /// <summary>Waits for the effect's end, and gives it back.</summary>
    public IEnumerator<Wait> CheckDestroy()
    {
        for (var passed = 0f; particle != null && passed < duration && particle.IsPlaying; passed += Time.Step)
            yield return Wait.Frame;
        Release();
    }

    public override void Stop() => Hide();

    public override void Clear()
    {
        Hide();
        Unload();
        (assetPath, caster, targetId, delayTime, offsetX, offsetY, winningStreakRootTrans) = (null, 0, 0, 0, 0, 0, null);
        base.Clear();
    }

    public override string? GetResourceName() => assetPath;

    private void Hide()
    {
        routine?.Stop();
        routine = null;
        Release();
    }

    private void Release()
    {
        if (particle != null)
            particle.Clear();
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.WinningStreak, shown);
        (shown, particle) = (null, null);
    }
}
