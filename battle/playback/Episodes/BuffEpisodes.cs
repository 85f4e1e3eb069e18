using Engine;
using War.Base;

namespace War.Battle;

/// <summary>An effect that is seen once at an actor.</summary>
public sealed class EpisodeBuffFx : Episode
{
    public string? res;
    public uint id;

    /// <summary>Playing it again while it is on changes nothing.</summary>
    public bool showOnce;
    public EpisodePlayState playState = EpisodePlayState.Stop;
    public DimPlaneRenderer? dimRenderer;
    public float delayTime;

    /// <summary>For scripts.</summary>
    public float nowTime;

    /// <summary>The effect that is shown, when it began, and how long it lasts.</summary>
    public ParticleSystem? particle;
    public float playedTime;
    public float duration;

    private readonly AssetLoad<SceneObject> load;
    private Routine? routine;
    private bool isMain;

    public EpisodeBuffFx() => load = new AssetLoad<SceneObject>(Arrive);

    public SceneObject? template
    {
        get => load.Asset;
        set => load.Asset = value;
    }

    public LoadingState state => load.State;

    public override void Play(bool main)
    {
        isMain = main;
        if (player.hub == null || !player.hub.Object.ActiveInScene || (showOnce && playState == EpisodePlayState.Play))
            return;

        playState = EpisodePlayState.Play;
        routine?.Stop();
        routine = player.hub.StartRoutine(PlayParticle(main));
    }

    public IEnumerator<Wait> PlayParticle(bool main)
    {
        if (delayTime > 0)
            yield return Wait.Seconds(delayTime);

        Release();
        var node = player.GetRole(id, true)?.node;
        if (template == null || node == null)
            yield break;

        var shown = SceneObjectPool.GetTemplatePoolSceneObject(template, PoolType.BuffFx, node.Transform, instantiateInWorldSpace: false);
        particle = shown != null ? shown.Find<ParticleSystem>() : null;
        if (particle == null)
        {
            SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, shown);
            yield break;
        }

        particle.Transform.Position = node.Transform.Position;
        particle.Play();
        (playedTime, duration) = (Time.Now, particle.Duration);
        ResetSortingLayer(false);
        for (var showing = CheckDestroy(); showing.MoveNext();)
            yield return showing.Current;
    }

    /// <summary>Waits for the effect's end, and gives it back.</summary>
    public IEnumerator<Wait> CheckDestroy()
    {
        for (var passed = 0f; passed < duration && particle != null && particle.IsPlaying; passed += Time.Step)
            yield return Wait.Frame;
        Release();
    }

    /// <summary>Lets the effect be lit together with its actor, or leaves it to itself again.</summary>
    public void ResetSortingLayer(bool forceDim)
    {
        if (particle == null || dimRenderer == null)
            return;

        if (forceDim)
            dimRenderer.RemoveDimObject(particle.Object);
        else
            dimRenderer.AddDimObject(new DimPlaneRenderer.DimRendererInfo { roleId = id, rootObj = particle.Object, dimSortingLayerName = "HeroLayer1", dimPlaneRenderer = dimRenderer });
    }

    public override bool IsPlaying() => IsAwaited(state) || particle != null;

    /// <summary>Skills never wait for it, rounds do.</summary>
    public override bool ShouldWait() => (state == LoadingState.Loading && !ShouldWaitResourceLoad()) || parent is not EpisodeAction;

    public override double GetDuration() => template != null && template.FindAll<ParticleSystem>() is [var effect, ..] ? effect.Duration : 0;

    public override void Stop()
    {
        playState = EpisodePlayState.Stop;
        routine?.Stop();
        Release();
    }

    public override void Clear()
    {
        Stop();
        Unload();
        (res, id, showOnce, delayTime, duration) = (null, 0, false, 0, 0);
        base.Clear();
    }

    public override void Load()
    {
        (waitResourceLoad, loadStartTime) = (false, Time.RealNow);
        load.Load(res);
    }

    public override void Unload()
    {
        Release();
        load.Unload();
    }

    public override bool IsLoaded() => state == LoadingState.Loaded || (state == LoadingState.Loading && !ShouldWaitResourceLoad());

    public override void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);

    public override string? GetResourceName() => res;

    private void Arrive(SceneObject? found)
    {
        if (playState != EpisodePlayState.Play || ShouldWaitResourceLoad() || routine is { IsDone: false }) // which waits for its time
            return;

        playState = EpisodePlayState.Stop;
        Play(isMain);
    }

    private void Release()
    {
        if (particle == null)
            return;

        particle.Clear();
        ResetSortingLayer(true);
        SceneObjectPool.ReleaseTemplatePoolSceneObject(PoolType.BuffFx, particle.Object);
        particle = null;
    }
}

/// <summary>The effect of a buff comes to an actor and stays, or goes.</summary>
public sealed class EpisodeBuffFxSustained : Episode
{
    public uint id;
    public int buffId;

    /// <summary>From 1.</summary>
    public int buffLevel;
    public string? res;
    public BuffOperation operation;
    public EpisodePlayState playState = EpisodePlayState.Stop;

    private readonly AssetLoad<SceneObject> load;

    public EpisodeBuffFxSustained() => load = new AssetLoad<SceneObject>(Arrive);

    public enum BuffOperation
    {
        Default = 0,
        Add = 1,
        Remove = 2,
    }

    public SceneObject? template
    {
        get => load.Asset;
        set => load.Asset = value;
    }

    public LoadingState state => load.State;

    public override void Play(bool main)
    {
        playState = operation == BuffOperation.Add ? EpisodePlayState.Play : EpisodePlayState.Stop;
        if (operation == BuffOperation.Add)
            AddBuff();
        else if (operation == BuffOperation.Remove)
            RemoveBuff();
    }

    public void AddBuff()
    {
        var node = player.GetRole(id, true)?.node;
        if (template != null && node != null && player.hub != null && player.hub.fxManager != null)
            player.hub.fxManager.AddBuffFx(node, buffId, buffLevel, template);
    }

    public void RemoveBuff()
    {
        var node = player.GetRole(id, true)?.node;
        if (node != null && player.hub != null && player.hub.fxManager != null)
            player.hub.fxManager.RemoveBuffFx(node, buffId, buffLevel);
    }

    public override bool ShouldWait() => IsAwaited(state);

    public override void Clear()
    {
        Unload();
        (res, operation) = (null, BuffOperation.Default);
        base.Clear();
    }

    public override void Load()
    {
        (waitResourceLoad, loadStartTime) = (false, Time.RealNow);
        load.Load(res);
    }

    public override void Unload()
    {
        load.Unload();
        playState = EpisodePlayState.Stop;
    }

    public override bool IsLoaded() => state == LoadingState.Loaded || (state == LoadingState.Loading && !ShouldWaitResourceLoad());

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        if (operation == BuffOperation.Add && !string.IsNullOrEmpty(res))
            taskList.Add(this);
    }

    public override string? GetResourceName() => res;

    private void Arrive(SceneObject? found)
    {
        if (playState == EpisodePlayState.Play && !ShouldWaitResourceLoad())
            AddBuff();
    }
}
