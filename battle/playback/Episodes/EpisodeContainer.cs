namespace War.Battle;

/// <summary>Several episodes that begin together, and something that scripts do then.</summary>
public sealed class EpisodeContainer : Episode
{
    /// <summary>Called when it first plays.</summary>
    public Action? action;

    public List<Episode> viceAction { get; set => field = value ?? []; } = [];

    public override void Play(bool main)
    {
        PlayAll(viceAction);
        var once = action;
        action = null;
        once?.Invoke();
    }

    public override bool IsPlaying() => IsAnyPlaying(viceAction, ifAwaited: false);

    public override void Stop()
    {
        foreach (var episode in viceAction)
            episode.Stop();
        player.eventDirector.Stop();
    }

    public override void AppendSubEpisode(Episode subEpisode, int segment)
    {
        viceAction.Add(subEpisode);
        subEpisode.parent = this;
    }

    public override void Clear()
    {
        ClearAll(viceAction);
        action = null;
        base.Clear();
    }

    public override void CollectLoadingTask(List<LoadingTask> taskList) => CollectAll(viceAction, taskList);
}
