using Engine;
using War.Script;

namespace War.Battle;

// Plays the steps one after another. A skill may let the next one begin before it has ended.
public sealed partial class BattlePlayer
{
    private const int FirstAbove = 6;

    private bool hasBegun;
    private int turn; // another one whenever scripts begin to play or break it off: they may do so in answer to any event

    /// <summary>Whether the step that plays has come to its "OnNext".</summary>
    [NotStored]
    public bool canPlayNext;

    /// <summary>The step that was begun last.</summary>
    public Episode? playingAction { get; set; }

    public Routine? PlayCoroutin { get; set; }

    public Episode? GetPlayingEpisode() => playingAction;

    public void Play()
    {
        PlayCoroutin?.Stop();
        Begin(PlayWork());
    }

    /// <summary>The same battle from its beginning.</summary>
    public void Replay()
    {
        PlayCoroutin?.Stop();
        StopEpisodes();
        random?.LoadPlayState();
        foreach (var role in roles.Values)
            role.Reset();
        if (hub != null)
            hub.Reset();
        Play();
    }

    public void Stop()
    {
        if (Halt())
            TellBattle("BattleSkip");
    }

    public void SkipToPostlude()
    {
        Halt();
        Begin(PlayPostlude());
    }

    /// <summary>Ends it for good.</summary>
    public void Close()
    {
        var hasPlayed = Halt();
        activeList.Remove(this);
        if (hasPlayed && activeList.Count == 0) // else they may be the next battle's
            BattleEvent.OnBattleEvent = null;
    }

    public IEnumerator<Wait> PlayWork()
    {
        if (hub == null)
            throw new InvalidOperationException("The battle has no stage. Load it first.");

        var own = turn;
        playingAction = null; // the last battle may have been broken off
        lightTargetsSet.Clear();
        if (dimPlaneRenderer != null)
            dimPlaneRenderer.SetBattlePlayer(this);
        hub.NotifyBattleBegin();
        SetMaskEnable(false);
        TellBattle("BattleBegin");
        if (turn != own)
            yield break;

        foreach (var episode in prelude)
        {
            Begin(episode);
            while (turn == own && episode.IsPlaying())
                yield return Wait.Frame;
            if (turn != own)
                yield break;

            episode.PlayComplete();
        }

        for (var i = 0; i < episodes.Count; i++) // scripts may add more
        {
            var episode = episodes[i];
            Begin(episode);
            while (turn == own && episode.IsPlaying() && !(episode.ValidateEarlyPlay(i + 1 < episodes.Count ? episodes[i + 1] : null) && canPlayNext))
                yield return Wait.Frame;
            if (turn != own)
                yield break;

            episode.PlayComplete();
        }

        for (var i = 0; i < episodes.Count; i++)
            while (episodes[i].HasAnyEpisodePlaying())
                yield return Wait.Frame;

        foreach (var episode in postlude)
        {
            Begin(episode);
            while (turn == own && episode.IsPlaying())
                yield return Wait.Frame;
            if (turn != own)
                yield break;
        }

        if (hub != null) // scripts may have unloaded it meanwhile
            hub.NotifyBattleEnd();
        TellBattle("BattleEnd");
        if (turn == own)
            playingAction = null;
    }

    public IEnumerator<Wait> PlayPostlude()
    {
        var own = turn;
        foreach (var episode in postlude)
        {
            episode.PlayGuarded(main: true);
            while (turn == own && episode.IsPlaying())
                yield return Wait.Frame;
            if (turn != own)
                yield break;
        }

        if (hub != null)
            hub.NotifyBattleEnd();
        TellBattle("BattleEnd");
    }

    /// <summary>Forgets the whole battle, and lets go of what was loaded for it.</summary>
    public void ClearBattle()
    {
        BreakOff();
        ClearSteps(); // while those who were lit still have their places
        if (UICanvas != null)
            UICanvas.Camera = UICanvas.Find<Camera>(In.AllChildren);
        if (hub != null)
            hub.Clear();
        Unload();
        layoutLoader.Unload(); // it knows the places also of a battle that was never loaded
        ClearRoles(roles, static _ => true);
        ClearRoles(weapons, static _ => true);
        loadingTask.Clear();
        random = null;
    }

    /// <summary>Makes room for the next foes of those below.</summary>
    public void ClearBattleRightPals()
    {
        BreakOff();
        if (hub != null && hub.fxManager != null)
            hub.fxManager.Reset();
        UnloadEpisodes(prelude);
        UnloadEpisodes(episodes);
        UnloadEpisodes(postlude);
        ClearSteps();
        ClearRoles(roles, static role => role.position >= FirstAbove);
        ClearRoles(weapons, static role => role.position >= FirstAbove);
    }

    /// <summary>Gives the episodes of a list back, and empties it.</summary>
    public void ClearEpisodes(List<Episode> episodes)
    {
        foreach (var episode in episodes)
        {
            episode.player = this; // scripts may have made it, for a battle that was never loaded
            Guarded.Call(episode.Clear);
            factory.DestroyEpisode(episode);
        }

        episodes.Clear();
    }

    private static void TellBattle(string name) => BattleEvent.Raise(BattleEvent.OnBattleEvent, tell => tell(name));

    private void Begin(IEnumerator<Wait> work)
    {
        hasBegun = true;
        var own = ++turn;
        var routine = StartRoutine(work);
        if (turn == own)
            PlayCoroutin = routine;
    }

    private void Begin(Episode episode)
    {
        canPlayNext = false;
        playingAction = episode;
        episode.PlayGuarded(main: true);
    }

    /// <returns>False if nothing has ever been played.</returns>
    private bool Halt()
    {
        if (!hasBegun && PlayCoroutin == null)
            return false;

        BreakOff();
        return true;
    }

    private void BreakOff()
    {
        turn++;
        StopRoutines();
        StopEpisodes();
        if (hub != null)
            hub.NotifyBattleEnd(); // cards that leave tilted places would stay tilted
    }

    private void StopEpisodes()
    {
        foreach (var episode in prelude.Concat(episodes).Concat(postlude))
            Guarded.Call(episode.Stop);
    }

    private void ClearSteps()
    {
        ClearEpisodes(prelude);
        ClearEpisodes(episodes);
        ClearEpisodes(postlude);
        (CurrentAction, playingAction) = (null, null);
        lightTargetsSet.Clear();
        if (dimPlaneRenderer != null)
            dimPlaneRenderer.Clear(); // a big skill may have been broken off
    }

    private void ClearRoles(Dictionary<uint, Role> actors, Func<Role, bool> isMeant)
    {
        foreach (var (id, role) in actors.Where(actor => isMeant(actor.Value)).ToList())
        {
            role.Clear();
            loadingTask.Remove(role);
            actors.Remove(id);
            factory.Destroy(role);
        }
    }
}
