using Engine;
using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>Holds a level together: the runner, his track, and how it ends.</summary>
public sealed class GameManagerLevelRunner : OneInLevel<GameManagerLevelRunner>
{
    private const float SadTime = 0.5f; // before the client shows for a while how he takes it

    public PlayerMove player = null!;
    public Track Track = null!;
    public EnemiesEndCon Crowd = null!;
    public ChengBaoPos Castle = null!;
    public SceneMoveFast Scenery = null!;
    public UIManager Screen = null!;

    /// <summary>Each fourth one has a boss.</summary>
    public int levelId;

    public bool HasBoss => levelId % 4 == 0;

    public int MaxLevelEnemy { get; private set; }

    public int MinLevelEnemy { get; private set; }

    /// <summary>From the first touch on.</summary>
    public bool HasStarted { get; private set; }

    public bool isGameOver { get; private set; }

    public void SetMaxLevelEnemy(int maxEnenyLevel, int minEnenyLevel) => (MaxLevelEnemy, MinLevelEnemy) = (maxEnenyLevel, minEnenyLevel);

    /// <summary>Lays the track, with the crowd and the castle at its end. Then time stands still until the first touch.</summary>
    public void Begin()
    {
        var end = Track.Build(levelId, Scenery.Road);
        Scenery.Build(end);
        Crowd.SetEndEnemies(end);
        Castle.Build(Crowd.End);
        player.Begin();
        Time.Scale = 0;
    }

    public void GameOverSuccess() => End(0, LevelRunnerEnter.Instance.Succeed);

    public void GameOverFail() => End(SadTime, LevelRunnerEnter.Instance.Fail);

    /// <summary>Everybody stops where he is.</summary>
    public void Game_Close()
    {
        if (isGameOver)
            return;

        isGameOver = true;
        player.Stop();
    }

    /// <summary>The first touch, at the start and after a pause.</summary>
    public void StartRun()
    {
        HasStarted = true;
        Time.Scale = 1;
        Screen.HideHand();
    }

    /// <summary>After a pause, everything stands still until a finger is there to steer. Into the crowd he runs by himself.</summary>
    public void WaitForTouch()
    {
        if (!HasStarted || isGameOver || player.state == PlayerState.FinalAttackShow)
            return;

        Time.Scale = 0;
        Screen.ShowHand();
    }

    private void End(float delay, Action tell)
    {
        isGameOver = true;
        Tweens.CallLater(delay, tell).For(this);
    }
}
