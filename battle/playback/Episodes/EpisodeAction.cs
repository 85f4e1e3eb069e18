using Engine;

namespace War.Battle;

/// <summary>
/// A skill, or what happens to somebody who is hit by one: an actor plays a timeline. The timeline tells when each hit lands,
/// and the episodes filed for that hit begin then.
/// </summary>
public class EpisodeAction : Episode, ISkill
{
    /// <summary>The timeline; without one, only the episodes that come along play.</summary>
    public string? res;

    /// <summary>Who plays it: a fighter below 13, else a weapon.</summary>
    public uint caster;
    public Role? role;
    public EpisodePlayState playState = EpisodePlayState.Stop;
    public float playTime;

    private readonly Dictionary<string, int> skillPropertySet = [];
    private readonly AssetLoad<Timeline> load;
    private bool isMain;

    public EpisodeAction() => load = new AssetLoad<Timeline>(Arrive);

    /// <summary>For each hit the actors whom it meets.</summary>
    public List<List<uint>> targets { get; set => field = value ?? []; } = [];

    /// <summary>For each hit what it brings about.</summary>
    public List<List<Episode>> onHitAction { get; set => field = value ?? []; } = [];

    /// <summary>What begins together with the skill.</summary>
    public List<Episode> viceAction { get; set => field = value ?? []; } = [];

    /// <summary>What begins anew with each hit.</summary>
    public List<Episode> multiSegmentAction { get; set => field = value ?? []; } = [];

    /// <summary>Those of <see cref="viceAction"/> that darken the stage; they end with the skill.</summary>
    public List<Episode> episodeDimList { get; set => field = value ?? []; } = [];

    public List<List<Episode>> onReviveAction { get; set => field = value ?? []; } = [];

    public Timeline? skill
    {
        get => load.Asset;
        set => load.Asset = value;
    }

    public LoadingState loadState => load.State;

    private bool IsDeath => GetSkillProperty("die") == 1;

    /// <summary>"die" is 1 for an actor's last one.</summary>
    public void SetSkillProperty(string key, int value) => skillPropertySet[key] = value;

    public int GetSkillProperty(string key) => skillPropertySet.GetValueOrDefault(key);

    public override void Play(bool main)
    {
        (playState, isMain, playTime) = (EpisodePlayState.Play, main, Time.Now);
        if (main)
            player.SetCurrentAction(this);

        role = GetRole(true);
        if (role != null && skill != null)
        {
            role.PlayDirector(this, SkillType.Unknown, Bind);
            ClearWeaponPower();
            if (IsDeath)
                TellDeath(role);
        }

        for (var i = 0; i < viceAction.Count; i++) // scripts that hear of it may clear the battle
        {
            var vice = viceAction[i];
            if (vice is EpisodeAction { IsDeath: true } death && death.GetRole(true) is { } dead)
                TellDeath(dead);
            vice.PlayGuarded();
        }
    }

    public void PlayRoleOnHit(bool main)
    {
        Play(main);
        role?.SetSkillType(this, SkillType.OnHit);
    }

    public override bool IsPlaying()
    {
        if (loadState == LoadingState.Loading && !ShouldWaitResourceLoad())
            return IsAwaited(loadState);
        if (GetRole(true) is not { } actor || !actor.IsLoaded())
            return false;

        return actor.IsPlayingSkill() || IsAnyHitPlaying(ifAwaited: true) || IsPlaying(viceAction) || IsPlaying(multiSegmentAction);
    }

    public bool IsPlaying(List<Episode>? episodeList) => episodeList != null && IsAnyPlaying(episodeList, ifAwaited: true);

    public override bool HasAnyEpisodePlaying()
    {
        if (GetRole(true) is not { } actor || !actor.IsLoaded())
            return false;

        return actor.IsPlayingSkill() || IsAnyHitPlaying(ifAwaited: false) || IsAnyPlaying(viceAction, ifAwaited: false) || IsAnyPlaying(multiSegmentAction, ifAwaited: false);
    }

    /// <summary>Up to the first "OnNext", or to the end.</summary>
    public override double GetDuration()
    {
        if (skill == null)
            return 0;

        var heard = skill.Outputs.Select(static output => output.Source!).Where(track => !track.Muted && (track is not HitTrack hit || IsTrackValid(hit.segment)));
        var end = heard.SelectMany(static track => track.Clips).Select(static clip => clip.End).DefaultIfEmpty().Max();
        var next = skill.Tracks.Select(static track => track.Clips.Find(static clip => clip.Asset is EventClip { template.eventName: "OnNext" }));
        return next.Select(clip => clip?.Start ?? end).Append(end).Min();
    }

    public override void PlayComplete()
    {
        foreach (var dim in episodeDimList)
            dim.Stop();
        if (player.episodes.Contains(this))
            player.realTimeOfBattle += Time.Now - playTime;
    }

    public override void Stop()
    {
        playState = EpisodePlayState.Stop;
        GetRole(false)?.StopDirector(this);
        foreach (var hit in onHitAction)
            StopAll(hit);
        foreach (var revive in onReviveAction)
            StopAll(revive);
        StopAll(viceAction);
        StopAll(multiSegmentAction);
    }

    /// <summary>Lets whoever listens bind the tracks.</summary>
    public override void Bind(Director director, Timeline timeline) =>
        BattleEvent.Raise(BattleEvent.OnRoundActionBind, bind => bind(director, timeline, this));

    public override void AppendSubEpisode(Episode subEpisode, int segment) => File(subEpisode, segment, onHitAction);

    public override void AppendReviveEpisode(Episode episode, int segment) => File(episode, segment, onReviveAction);

    public override void AppendViceEpisode(Episode vice) => viceAction.Add(vice);

    public override void AppendMultiSegmentEpisode(Episode episode) => multiSegmentAction.Add(episode);

    public override void AppendDimEpisode(Episode subEpisode, int segment)
    {
        AppendViceEpisode(subEpisode);
        episodeDimList.Add(subEpisode);
    }

    /// <summary>The effect that an actor already gets at a hit.</summary>
    public override Episode? GetSubEpisodeInList(uint id, string? res, int segment) =>
        string.IsNullOrEmpty(res) || segment < 0 || segment >= onHitAction.Count
            ? null
            : onHitAction[segment].Find(episode => episode is EpisodeBuffFx effect && effect.res == res && effect.id == id);

    public override bool ValidateEarlyPlay(Episode? next) =>
        next is EpisodeAction action && !IsAnyHitPlaying(ifAwaited: true) && (player.EnableInterruptSkillBySelf || action.caster != caster);

    /// <summary>A hit lands.</summary>
    public void OnHit(int segment)
    {
        if (segment >= onHitAction.Count)
            return;

        var hit = onHitAction[segment];
        for (var i = 0; i < hit.Count; i++)
        {
            if (hit[i] is EpisodeAction reaction)
                reaction.React();
            else if (role != null && role.node != null)
                hit[i].PlayGuarded();
        }

        PlayAll(multiSegmentAction);
    }

    public void OnDie() => GetRole(true)?.NotifyDead();

    public void OnRevive(int segment)
    {
        if (segment < onReviveAction.Count)
            PlayAll(onReviveAction[segment]);
    }

    public void ClearWeaponPower()
    {
        if (caster >= BattlePlayer.FirstWeapon)
            player.FireWeaponPowerChanged(0, caster);
    }

    public Role? GetRole(bool printWarning) => player.GetActor(caster);

    public void SetRoleState(int state) => GetRole(true)?.SetState(state);

    /// <summary>Whether there is a hit of that number, or nobody has told what hits do.</summary>
    public bool IsTrackValid(int segment) => onHitAction.Count == 0 || segment < onHitAction.Count;

    public override void Clear()
    {
        foreach (var episodes in onHitAction.Concat(onReviveAction))
            ClearAll(episodes);
        onHitAction.Clear();
        onReviveAction.Clear();
        ClearAll(viceAction);
        ClearAll(multiSegmentAction);
        episodeDimList.Clear();
        targets.Clear();
        skillPropertySet.Clear();
        Unload();
        (role, caster, res) = (null, 0, null);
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
        (loadStartTime, playState) = (0, EpisodePlayState.Stop);
    }

    /// <summary>A timeline that can't be had holds nobody up.</summary>
    public override bool IsLoaded() => res == null || loadState == LoadingState.Loaded || (loadState == LoadingState.Loading && !ShouldWaitResourceLoad());

    public override bool ShouldWait() => loadState == LoadingState.Loading && !ShouldWaitResourceLoad();

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        taskList.Add(this);
        CollectAll(onHitAction.Concat(onReviveAction).SelectMany(static episodes => episodes).Concat(viceAction).Concat(multiSegmentAction), taskList);
    }

    public override string? GetResourceName() => res;

    private static void StopAll(List<Episode> episodes)
    {
        foreach (var episode in episodes)
            episode.Stop();
    }

    private static void TellDeath(Role dead) => BattleEvent.Raise(BattleEvent.OnRoleDeadInfo, tell => tell(dead.id));

    private void File(Episode episode, int segment, List<List<Episode>> lists)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(segment);
        while (lists.Count <= segment)
            lists.Add([]);
        lists[segment].Add(episode);
        episode.parent = this;
    }

    /// <summary>Somebody who is busy with a skill of his own isn't disturbed by a hit, unless it is his last.</summary>
    private void React()
    {
        var actor = GetRole(true);
        if (actor != null && actor.IsPlayingSkill() && !actor.IsState((int)Role.State.OnHit) && GetSkillProperty("die") == 0)
            return;

        try
        {
            PlayRoleOnHit(false);
        }
        catch (Exception error)
        {
            Log.Error(error, res ?? "");
        }
    }

    private bool IsAnyHitPlaying(bool ifAwaited)
    {
        foreach (var episodes in onHitAction)
            if (IsAnyPlaying(episodes, ifAwaited))
                return true;
        return false;
    }

    private void Arrive(Timeline? timeline)
    {
        if (timeline == null)
            Log.Error("skill null :" + res);
        if (playState == EpisodePlayState.Play && !ShouldWaitResourceLoad())
            Play(isMain);
    }
}
