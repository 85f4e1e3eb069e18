using Engine;

namespace BraskG;

/// <summary>What stands at the top of a level.</summary>
public abstract class BraskLevel<TGame> : BraskNode<TGame> where TGame : BraskGame<TGame>
{
    public string levelPrefix = "";
    public int levelIndex;
}

/// <summary>Knows the levels of a game, and puts a copy of one below the game's main object.</summary>
public abstract class BraskLevelMgr<TGame, TLevel> : BraskSceneSingleton<TGame, BraskLevelMgr<TGame, TLevel>>
    where TGame : BraskGame<TGame>
    where TLevel : BraskLevel<TGame>
{
    public StoredDictionary<int, TLevel> levelParts = [];

    /// <summary>What <see cref="LoadLevel"/> has chosen.</summary>
    public TLevel? curLevelTemplate;

    /// <summary>The one that is played.</summary>
    public TLevel? curLevel;

    /// <param name="index">From 1.</param>
    public void LoadLevel(int index)
    {
        Log.Info($"load level : {index}");
        if (KeyOf(index) is not { } key || !levelParts.TryGetValue(key, out var level))
        {
            Log.Error($"not such level : {index}");
            return;
        }

        curLevelTemplate = level;
        level.Object.Active = false;
    }

    /// <summary>Builds the chosen level, or starts it over where it stands.</summary>
    public IEnumerator<Wait> GenLevel(int index)
    {
        if (curLevel != null && Restart(curLevel))
            yield break;
        if (curLevel != null)
            BraskGame<TGame>.DestroyBrask(curLevel.Object);

        curLevel = null;
        if (curLevelTemplate == null)
        {
            Log.Error($"not such level : {index}");
            yield break;
        }

        var level = curLevel = Scene.Create(curLevelTemplate, BraskGame<TGame>.Instance!.Object);
        for (var steps = SetUp(level); steps.MoveNext();)
            yield return steps.Current;
        if (curLevel != level)
            yield break; // another one has been asked for meanwhile

        level.Object.Active = true;
        yield return Wait.Frame;
    }

    /// <summary>Completes a level before it wakes, and may take its time.</summary>
    protected virtual IEnumerator<Wait> SetUp(TLevel level)
    {
        yield break;
    }

    /// <summary>Under which number a level is known, for games that keep them in another order; null if it isn't.</summary>
    protected virtual int? KeyOf(int index) => index;

    /// <summary>For games that can put a level back to its beginning.</summary>
    /// <returns>False if it has to be built anew.</returns>
    protected virtual bool Restart(TLevel level) => false;

    protected override void OnStart()
    {
        if (curLevelTemplate != null)
            curLevelTemplate.Object.Active = false;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (curLevel != null)
            BraskGame<TGame>.DestroyBrask(curLevel.Object);
    }
}
