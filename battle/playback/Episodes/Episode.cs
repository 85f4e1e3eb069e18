using Engine;

namespace War.Battle;

public enum EpisodePlayState
{
    Play = 0,
    Stop = 1,
    Pause = 2,
}

/// <summary>
/// One step of a battle: a round, a skill, a number over somebody's head. What it leaves as it is here takes no time and
/// needs nothing loaded. Episodes are used again and again; <see cref="Clear"/> makes them new.
/// A list that scripts set to nil is empty.
/// </summary>
public abstract class Episode : LoadingTask
{
    public BattlePlayer player = null!;

    /// <summary>The one that starts this one.</summary>
    public Episode? parent;
    public bool waitResourceLoad = true;

    /// <summary>The second of real time at which a load began, while it lasts.</summary>
    public float loadStartTime;

    /// <summary>The step of the server's report that it stands for, if it does.</summary>
    public int reportIndex;

    /// <summary>Whether episodes may begin while what they need is still being loaded.</summary>
    public static bool CanExecuteBeforeResLoad
    {
        get => Statics<State>.Now.BeforeLoad;
        set => Statics<State>.Now.BeforeLoad = value;
    }

    /// <summary>How many seconds such an episode waits at most.</summary>
    public static float loadResourceTimeOut
    {
        get => Statics<State>.Now.TimeOut;
        set => Statics<State>.Now.TimeOut = value;
    }

    /// <summary>Hears which episode has waited too long, and for what.</summary>
    public static Action<Episode, string?>? playEpisodeTimeOut
    {
        get => Statics<State>.Now.Late;
        set => Statics<State>.Now.Late = value;
    }

    /// <param name="main">Whether the player plays it, and no other episode.</param>
    public virtual void Play(bool main)
    {
    }

    /// <summary>Whether nothing can follow yet.</summary>
    public virtual bool IsPlaying() => false;

    /// <summary>The seconds until the next one may begin.</summary>
    public virtual double GetDuration() => 0;

    /// <summary>Whether anything of it is still going on.</summary>
    public virtual bool HasAnyEpisodePlaying() => IsPlaying();

    public virtual void Stop()
    {
    }

    /// <summary>Whether the one that started it has to wait for it.</summary>
    public virtual bool ShouldWait() => false;

    public bool IsLoadResourceTimeOut() =>
        CanExecuteBeforeResLoad && !waitResourceLoad && loadStartTime > 0 && Time.RealNow - loadStartTime > loadResourceTimeOut;

    public bool ShouldWaitResourceLoad() => !CanExecuteBeforeResLoad || waitResourceLoad;

    public virtual void Bind(Director director, Timeline timeline)
    {
    }

    public virtual void AppendSubEpisode(Episode subEpisode, int segment)
    {
    }

    public virtual Episode? GetSubEpisodeInList(uint id, string? res, int segment) => null;

    public virtual void AppendViceEpisode(Episode vice)
    {
    }

    public virtual void AppendMultiSegmentEpisode(Episode episode)
    {
    }

    public virtual void AppendDimEpisode(Episode subEpisode, int segment)
    {
    }

    public virtual void AppendReviveEpisode(Episode episode, int segment)
    {
    }

    /// <summary>Whether the next one may begin while this one still plays.</summary>
    public virtual bool ValidateEarlyPlay(Episode? next) => false;

    /// <summary>The player goes on to the next one.</summary>
    public virtual void PlayComplete()
    {
    }

    public virtual void Clear() => (parent, waitResourceLoad, loadStartTime, reportIndex) = (null, true, 0, 0);

    public virtual void Load()
    {
    }

    public virtual void Unload()
    {
    }

    public virtual bool IsLoaded() => true;

    public virtual void CollectLoadingTask(List<LoadingTask> taskList)
    {
    }

    public virtual string? GetResourceName() => null;

    public static void TimeOutCallback(Episode episode, string? des) => BattleEvent.Raise(playEpisodeTimeOut, tell => tell(episode, des));

    /// <summary>Plays it. If that fails, the others go on.</summary>
    internal void PlayGuarded(bool main = false)
    {
        try
        {
            Play(main);
        }
        catch (Exception error)
        {
            Log.Error(error, GetType().Name);
        }
    }

    /// <summary>Plays some, each guarded. Scripts that hear of one may clear the battle.</summary>
    private protected static void PlayAll(List<Episode> episodes)
    {
        for (var i = 0; i < episodes.Count; i++)
            episodes[i].PlayGuarded();
    }

    /// <summary>Whether it waits for what it needs, although it has begun. After too long a time, it is given up.</summary>
    private protected bool IsAwaited(LoadingState state)
    {
        if (state != LoadingState.Loading || ShouldWaitResourceLoad())
            return false;
        if (!IsLoadResourceTimeOut())
            return true;

        TimeOutCallback(this, GetResourceName());
        return false;
    }

    private protected static bool IsAnyPlaying(List<Episode> episodes, bool ifAwaited)
    {
        foreach (var episode in episodes)
            if ((!ifAwaited || episode.ShouldWait()) && episode.IsPlaying())
                return true;
        return false;
    }

    /// <summary>Adds what episodes that belong to this one need.</summary>
    private protected void CollectAll(IEnumerable<Episode> episodes, List<LoadingTask> taskList) => player.CollectTasks(episodes, taskList);

    /// <summary>Gives episodes that belong to this one back.</summary>
    private protected void ClearAll(List<Episode> episodes) => player.ClearEpisodes(episodes);

    private sealed class State
    {
        public bool BeforeLoad;
        public float TimeOut = 5;
        public Action<Episode, string?>? Late;
    }
}
