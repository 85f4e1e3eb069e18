using Engine;

namespace War.Battle;

/// <summary>A timeline for the whole stage, before the battle or after it.</summary>
public sealed class EpisodeLudus : Episode
{
    public string? res;
    public float playTime;

    private readonly AssetLoad<Timeline> load = new(static _ => { });

    public List<Episode> subAction { get; set => field = value ?? []; } = [];

    public Timeline? timeline
    {
        get => load.Asset;
        set => load.Asset = value;
    }

    public override void Play(bool main)
    {
        playTime = Time.Now;
        if (timeline != null)
        {
            player.eventDirector.Stop();
            player.eventDirector.Timeline = timeline;
            BindDirector(player.eventDirector, timeline);
            player.eventDirector.Play();
        }

        PlayAll(subAction);
    }

    /// <summary>What needs an animator gets the stage's; effects play at the player.</summary>
    public void BindDirector(Director director, Timeline timeline)
    {
        foreach (var output in timeline.Outputs)
        {
            if (output.TargetKind == typeof(Animator))
                director.SetBinding(output.Source!, player.hub != null ? player.hub.Find<Animator>() : null);
            else if (output.TargetKind == typeof(Transform))
                director.SetBinding(output.Source!, player.Transform);
        }

        director.Subject = new SkillPlay { place = player.Transform, root = player.Transform };
    }

    public override bool IsPlaying() => player.eventDirector.IsPlaying || IsAnyPlaying(subAction, ifAwaited: false);

    public override double GetDuration() => timeline != null ? timeline.Duration : 0;

    public override void Stop()
    {
        player.eventDirector.Stop();
        foreach (var episode in subAction)
            episode.Stop();
    }

    public override void PlayComplete()
    {
        if (player.prelude.Contains(this))
            player.realTimeOfBattle += Time.Now - playTime;
    }

    public override void AppendSubEpisode(Episode subEpisode, int segment) => subAction.Add(subEpisode);

    public override void Clear()
    {
        player.eventDirector.Timeline = null;
        ClearAll(subAction);
        Unload();
        res = null;
        base.Clear();
    }

    public override void Load() => load.Load(res);

    public override void Unload() => load.Unload();

    public override bool IsLoaded() => res == null || load.State == LoadingState.Loaded;

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        taskList.Add(this);
        CollectAll(subAction, taskList);
    }

    public override string? GetResourceName() => res;
}
