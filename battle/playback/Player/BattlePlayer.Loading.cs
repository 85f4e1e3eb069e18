using Engine;
using War.Base;

namespace War.Battle;

// The stage first, then all that plays on it.
public sealed partial class BattlePlayer
{
    private const int Slots = 600;
    private const int IconsOfEach = 3; // on the average, at most

    /// <summary>Whether the next load computes the time table, see <see cref="ExecuteBattleDuration"/>.</summary>
    [NotStored]
    public bool needSaveTimeDataDic;

    /// <summary>What is on its way.</summary>
    public LoadingTask?[] concurrent { get; set; } = new LoadingTask?[Slots];

    public List<LoadingTask> loadingTask { get; set; } = [];

    public void Load() => StartRoutine(LoadWork());

    public IEnumerator<Wait> LoadWork()
    {
        loadingTask.Clear();
        BattleEvent.Raise(BattleEvent.OnLoadingBegin, static tell => tell());
        TellFaults();
        CollectTasks();
        yield return Wait.Frame;

        TellProgress(0);
        if (loadingTask.Count == 0)
            throw new InvalidOperationException("There is no battle to load. Call BattleBegin first.");

        loadingTask[0].Load();
        while (!loadingTask[0].IsLoaded())
            yield return Wait.Frame;
        if (hub == null)
        {
            Log.Error("The battle has no stage.");
            TellBattle("BattleError");
            yield break;
        }

        hub.LayoutLoaded();
        var total = (float)loadingTask.Count;
        TellProgress(1 / total);
        Array.Clear(concurrent);
        for (var (done, next, told) = (1, 1, 0); done < loadingTask.Count;)
        {
            LoadSome(ref done, ref next);
            if (done != told)
                TellProgress(done / total);
            told = done;
            yield return Wait.Frame;
        }

        if (hub != null)
            hub.IniatilaizeAfterLoad();
        random?.SavePlayState();
        if (UICanvas != null && hub != null)
            UICanvas.Camera = hub.battleCamera;
        yield return Wait.Frame;

        using (var copying = Stock().Fill()) // who clears the battle now ends that, too
            while (copying.MoveNext())
                yield return copying.Current;
        BattleEvent.Raise(BattleEvent.OnLoadingCompleted, static tell => tell());
        if (!needSaveTimeDataDic)
            yield break;

        needSaveTimeDataDic = false;
        ExecuteBattleDuration();
    }

    /// <summary>Lets go of all that was loaded.</summary>
    public void Unload()
    {
        for (var i = loadingTask.Count - 1; i >= 0; i--)
            loadingTask[i].Unload();
    }

    public void UnloadEpisodes(List<Episode> episodes)
    {
        foreach (var episode in episodes)
        {
            episode.Unload();
            loadingTask.Remove(episode);
        }
    }

    /// <summary>Adds what episodes need. Those that scripts made themselves get to know their player.</summary>
    internal void CollectTasks(IEnumerable<Episode> episodes, List<LoadingTask> tasks)
    {
        foreach (var episode in episodes)
        {
            episode.player = this;
            episode.CollectLoadingTask(tasks);
        }
    }

    private static void TellProgress(float part) => BattleEvent.Raise(BattleEvent.OnLoadingProgressChanged, tell => tell(part));

    /// <summary>Tells scripts once, and the log in full, if the report contradicts itself. It is played as far as it makes sense.</summary>
    private void TellFaults()
    {
        var faults = string.Join(", ", FindFaults());
        if (faults == "")
            return;

        Log.Error("The battle's report is wrong: " + faults);
        TellBattle("BattleError");
    }

    private IEnumerable<string> FindFaults()
    {
        foreach (var place in roles.Values.Where(static role => role.res != null).GroupBy(static role => role.position).Where(static place => place.Count() > 1))
            yield return $"place {place.Key} is taken by {place.Count()} fighters";
        foreach (var id in episodes.OfType<EpisodeAction>().SelectMany(static skill => skill.targets.SelectMany(static ids => ids).Append(skill.caster)).Distinct())
            if (GetActor(id) == null)
                yield return $"there is no actor {id}";

        var rounds = episodes.OfType<EpisodeRoundStart>().Select(static round => round.round).ToList();
        for (var i = 1; i < rounds.Count; i++)
            if (rounds[i] != rounds[i - 1] + 1)
                yield return $"round {rounds[i]} follows round {rounds[i - 1]}";
    }

    /// <summary>What the battle will show, so that it is there when its time comes.</summary>
    private BattleStock Stock()
    {
        var stock = new BattleStock();
        foreach (var episode in prelude.Concat(episodes).Concat(postlude))
            stock.Add(episode);
        if (hub == null || hub.hudManager == null)
            return stock;

        var style = hub.hudManager.Style;
        stock.Add(PoolType.MpEffect, style.mpEffect, roles.Count);
        stock.Add(PoolType.HudEffect, style.hpWarningEffect, roles.Count);
        stock.Add(PoolType.BuffIcon, style.buffTemplate, episodes.Count > 0 ? roles.Count * IconsOfEach : 0);
        return stock;
    }

    private void CollectTasks()
    {
        layoutLoader.CollectLoadingTask(loadingTask);
        backgroundLoader.CollectLoadingTask(loadingTask);
        foreach (var role in roles.Values)
            role.CollectLoadingTask(loadingTask);
        CollectTasks(prelude.Concat(episodes).Concat(postlude), loadingTask);
        foreach (var weapon in weapons.Values)
            weapon.CollectLoadingTask(loadingTask);
    }

    /// <summary>Starts what there is a slot for, and empties the slots of those that are there.</summary>
    private void LoadSome(ref int done, ref int next)
    {
        for (var i = 0; i < Slots; i++)
        {
            if (concurrent[i] is not { } task)
            {
                if (next >= loadingTask.Count)
                    continue;

                concurrent[i] = loadingTask[next++];
                concurrent[i]!.Load();
            }
            else if (task.IsLoaded())
            {
                done++;
                concurrent[i] = null;
            }
        }
    }
}
