using Engine;

namespace War.Battle;

/// <summary>The beginning or the end of a round, with all that happens then.</summary>
public abstract class EpisodeRound : Episode
{
    public float playedTime;

    /// <summary>What <see cref="GetDuration"/> has found last.</summary>
    public double duration;

    public List<Episode> actions { get; set => field = value ?? []; } = [];

    public override void Play(bool main)
    {
        playedTime = Time.Now;
        PlayAll(actions);
    }

    public override bool IsPlaying() => IsAnyPlaying(actions, ifAwaited: true);

    public override double GetDuration() => duration = actions.Count == 0 ? 0 : actions.Max(static episode => episode.GetDuration());

    public override void Stop()
    {
        foreach (var episode in actions)
            episode.Stop();
    }

    public override void PlayComplete() => player.realTimeOfBattle += Time.Now - playedTime;

    public override void AppendSubEpisode(Episode subEpisode, int segment)
    {
        actions.Add(subEpisode);
        subEpisode.parent = this;
    }

    public override void Clear()
    {
        ClearAll(actions);
        base.Clear();
    }

    public override void CollectLoadingTask(List<LoadingTask> taskList) => CollectAll(actions, taskList);
}

public sealed class EpisodeRoundStart : EpisodeRound
{
    private const float Least = 0.2f;

    public int round;

    public override void Play(bool main)
    {
        player.FireRoundStart(round);
        base.Play(main);
    }

    public override bool IsPlaying() => base.IsPlaying() || (actions.Count > 0 && Time.Now - playedTime < Least);

    public override double GetDuration() => actions.Count == 0 ? 0 : Math.Max(base.GetDuration(), Least);

    /// <summary>Those that scripts play by themselves don't count.</summary>
    public override void PlayComplete()
    {
        if (player.episodes.Contains(this))
            base.PlayComplete();
    }
}

public sealed class EpisodeRoundEnd : EpisodeRound;
