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

    private Routine? routine;
    private SceneObject? shown;

    public ParticleSystem? particle { get; set; }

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

        var root = Scene.Find("UIRoot/CanvasBelowHUD");
        shown = SceneObjectPool.GetTemplatePoolSceneObject(template, PoolType.WinningStreak, root != null ? root.Transform : null, instantiateInWorldSpace: false);
        if (shown == null)
            yield break;

        var box = node.ActorBounds;
        shown.Active = true;
        shown.Transform.Position = new Vector3(box.Center.X, box.Center.Y + (box.Size.Y * 3 / 8), box.Max.Z);
        var effects = shown.FindAll<ParticleSystem>(In.Children);
        foreach (var effect in effects)
            effect.Play();
        foreach (var renderer in shown.FindAll<Renderer>(In.Children))
            if (renderer.SortingLayer == "Hud")
                renderer.SortingLayer = "HudLayer1";

        particle = effects.FirstOrDefault();
        for (var showing = CheckDestroy(); showing.MoveNext();)
            yield return showing.Current;
    }

    /// <summary>Waits for the effect's end, and gives it back.</summary>
    public IEnumerator<Wait> CheckDestroy()
    {
        for (var passed = 0f; particle != null && passed < particle.Duration && particle.IsPlaying; passed += Time.Step)
            yield return Wait.Frame;
        Release();
    }

    public override void Stop() => Hide();

    public override void Clear()
    {
        Hide();
        Unload();
        (assetPath, caster, targetId, delayTime, offsetX, offsetY) = (null, 0, 0, 0, 0, 0);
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
