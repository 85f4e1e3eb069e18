using Engine;

namespace ThiefBoard;

/// <summary>Knows which level is played, and how it looks.</summary>
public sealed class LevelController : SingletonNode<LevelController>
{
    /// <summary>The number of each level's set of pictures.</summary>
    public int[] levelSprite = [];

    public Light sun = null!;

    /// <summary>The light over all sets but the first.</summary>
    public Color laterSun = Color.White;

    /// <summary>How far up the thief runs when he escapes, before he turns aside.</summary>
    public float wayOut = 1250;

    public int CurrentLevelNum { get; internal set; } = 1;

    /// <summary>The set of pictures of this level.</summary>
    public int Theme => CurrentLevelNum <= levelSprite.Length ? levelSprite[CurrentLevelNum - 1] : 0;

    protected override void OnStart()
    {
        if (Theme != 0)
            sun.Color = laterSun;
    }
}
