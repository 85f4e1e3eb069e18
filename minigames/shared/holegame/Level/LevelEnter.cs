using Engine;

namespace HoleGame;

/// <summary>Places the level in the game, and tells how it ended.</summary>
public sealed class LevelEnter : Component
{
    public SceneObject parentObj = null!;

    private Action succeed = null!;
    private Action fail = null!;
    private bool isDecided;

    /// <summary>The last thing that anybody does: the host may close the game before this returns.</summary>
    public void GameSuccess() => End(succeed);

    /// <inheritdoc cref="GameSuccess"/>
    public void GameFail() => End(fail);

    internal void Init(SceneObject level, Action succeed, Action fail)
    {
        (this.succeed, this.fail) = (succeed, fail);
        Scene.Create(level, parentObj);
    }

    protected override void OnCreate() => GameManager.Getinstance.levelEnter = this;

    private void End(Action result)
    {
        if (isDecided)
            return;

        isDecided = true;
        result();
    }
}
