using Engine;

namespace War.Battle;

/// <summary>Lets several skills play at once on one object: each has a director of its own, and the next skill gets it when it has ended.</summary>
public sealed class EpisodeDirectorGroup
{
    private readonly Dictionary<Director, Use> playingGroup = [];
    private readonly Stack<Director> idleGroup = [];
    private readonly List<Director> endupGroup = [];
    private SceneObject? template;
    private bool bSkillDirty;
    private int uuidCount;

    /// <param name="owner">Has the first director; the others are made like it.</param>
    public EpisodeDirectorGroup(SceneObject owner)
    {
        var director = owner.Find<Director>();
        if (director != null)
            SetDirector(director, owner);
        else
            Log.Error($"{owner.Name} has no Director.");
    }

    public void SetDirector(Director director, SceneObject node)
    {
        template = node;
        idleGroup.Push(director);
    }

    /// <param name="bind">Binds the tracks, before the first frame.</param>
    public void Play(EpisodeAction episodeAction, SkillType skillType, Action<Director, Timeline>? bind)
    {
        var skill = episodeAction.skill;
        if (skill == null)
            throw new InvalidOperationException("The skill has no timeline. Load it first.");

        var director = idleGroup.TryPop(out var idle) ? idle : CreateDirector();
        director.Timeline = skill;
        if (bind != null)
            bind(director, skill);
        else
            Log.Error("bindAction is null");
        director.Enabled = true;
        director.Play();
        playingGroup[director] = new Use(episodeAction, skillType);
    }

    public void Stop(Episode episode)
    {
        if (FindDirector(episode) is var director && director != null)
            StopDirector(director);
    }

    /// <summary>Takes back the directors that have ended. To be called in each frame.</summary>
    public void LateUpdate()
    {
        foreach (var director in playingGroup.Keys)
            if (director == null || !director.IsPlaying)
                endupGroup.Add(director!);
        bSkillDirty = endupGroup.Count > 0;
        foreach (var director in endupGroup)
            StopDirector(director);
        endupGroup.Clear();
    }

    /// <summary>Whether skills had ended when that was asked last.</summary>
    public bool IsSkillDirty() => bSkillDirty;

    public void SetSkillType(Episode episode, SkillType skillType)
    {
        if (FindDirector(episode) is var director && director != null)
            playingGroup[director] = playingGroup[director] with { Type = skillType };
    }

    public bool IsExistSkillType(SkillType skillType) => playingGroup.Values.Any(use => use.Type == skillType);

    public bool IsPlayingEpisode() => playingGroup.Count > 0;

    /// <summary>Ends all. Only the first director stays, and has to be set anew.</summary>
    public void Clear()
    {
        foreach (var director in playingGroup.Keys.Concat(idleGroup))
        {
            if (director == null)
                continue;

            Halt(director);
            if (director.Object != template)
                director.Object.Destroy();
        }

        playingGroup.Clear();
        idleGroup.Clear();
    }

    public string GetPlayingAssetName() => string.Concat(playingGroup.Keys.Select(static director => $"{(director.Timeline != null ? director.Timeline.Name : "")}\n"));

    private static void Halt(Director director)
    {
        director.Stop();
        director.Timeline = null;
        director.Enabled = false;
    }

    private Director? FindDirector(Episode episode)
    {
        foreach (var (director, use) in playingGroup)
            if (use.Episode == episode)
                return director;
        return null;
    }

    private void StopDirector(Director director)
    {
        playingGroup.Remove(director);
        if (director == null) // destroyed by others
            return;

        Halt(director);
        idleGroup.Push(director);
    }

    private Director CreateDirector()
    {
        if (template == null)
            throw new InvalidOperationException("There is no director. Call SetDirector first.");

        var made = Scene.Create($"{template.Name}_{++uuidCount}", template.Parent);
        (made.Transform.Position, made.Transform.LocalScale, made.Transform.LocalRotation) = (template.Transform.Position, template.Transform.LocalScale, template.Transform.LocalRotation);
        var (director, model) = (made.Add<Director>(), template.Get<Director>());
        (director.Clock, director.AtEnd, director.PlaysOnStart, director.InitialTime) = (model.Clock, model.AtEnd, model.PlaysOnStart, model.InitialTime);
        return director;
    }

    private sealed record Use(EpisodeAction Episode, SkillType Type);
}
