namespace ThiefBoard;

/// <summary>Knows which level is played, and how it looks.</summary>
public sealed class LevelController : SingletonNode<LevelController>
{
    /// <summary>The number of each level's set of pictures.</summary>
    public int[] levelSprite = [];

    public int CurrentLevelNum { get; internal set; } = 1;

    /// <summary>The set of pictures of this level.</summary>
    public int Theme => CurrentLevelNum <= levelSprite.Length ? levelSprite[CurrentLevelNum - 1] : 0;
}
