using Engine;

namespace TamvoLot;

/// <summary>Builds, replays, finishes and clears levels.</summary>
public sealed class LevelController : Component
{
    private const float SecondsToStart = 1;

    private static Routine? carRoutine;

    public static LevelController instance { get; private set; } = null!;

    public static EnvironmentController Environment { get; private set; } = null!;

    public static Level CurrentLevel { get; private set; } = null!;

    public static bool isReplaying { get; private set; }

    /// <summary>It stands at the top of the scene, so that cars drive on while the game is out of sight.</summary>
    internal static SceneObject PoolHolder => instance.Object;

    public static void Init()
    {
        instance = Scene.Create("[Pool]").Add<LevelController>();
        Scene.Keep(instance.Object);
        (carRoutine, isReplaying) = (null, false);
        Environment = CreateEnvironment();
        LevelPoolHandler.InitPools();
    }

    public static void InitLevel(Level level)
    {
        CurrentLevel = level;
        Environment.Init(level, withStartPanel: false);
        LevelPoolHandler.ReturnEverythingToPool();
        LevelObjectsSpawner.SpawnObstacles(scaled: true);
        LevelObjectsSpawner.SpawnCars(scaled: true);
        TutorialController.Init(CurrentLevel);
    }

    /// <summary>Shows the start panel over an empty lot.</summary>
    public static void InitLevelWithLogo(Level level)
    {
        CurrentLevel = level;
        Environment.Init(level, withStartPanel: true);
        LevelPoolHandler.ReturnEverythingToPool();
    }

    public static void LoadObstaclesAndCars()
    {
        Environment.FirstTap();
        Spawn();
    }

    public static void InitLevelWithTransition(Level level)
    {
        CurrentLevel = level;
        Environment.EnvironmentWinPanel.Hide();
        Environment.NewLevelTransition(level);
        Spawn();
        UIController.SetSkipButtonVisibility(true);
        CameraController.ChangeAngleToGamePosition(CurrentLevel);
    }

    /// <summary>Brings all cars back to where they began; obstacles stay. One that is running starts over.</summary>
    public static void ReplayLevel()
    {
        RunForCars(Replay());
        isReplaying = true;
    }

    public static void MovableFinished(MovableController movable)
    {
        LevelObjectsSpawner.RemoveCar(movable);
        if (!LevelObjectsSpawner.IsMovablesEmpty)
            return;

        Environment.EnvironmentWinPanel.Show();
        FinishLevel();
        GameController.FinishLevel(bSkip: false);
    }

    public static void FinishLevel()
    {
        UITouchHandler.Enabled = false;
        instance.StartRoutine(LevelObjectsSpawner.HideObstacles());
        Environment.BlendToClear();
        UIController.SetReplayButtonVisibility(false);
        UIController.SetSkipButtonVisibility(false);
        CameraController.ChangeAngleToMenuPosition(CurrentLevel);
    }

    public static void DestroyLevel()
    {
        LevelObjectsSpawner.DisableMovables();
        LevelPoolHandler.ReturnEverythingToPool();
    }

    public static System.Numerics.Vector3 GetFinishPosition(SceneObject road) => Environment.GetFinishPosition(road);

    /// <summary>Whether another car on the same road is so close, or so little ahead, that a car has to wait.</summary>
    public static bool IsOtherFinishingMovableClose(MovableController movable)
    {
        foreach (var other in LevelObjectsSpawner.movables)
            if (other != movable && other.IsFinishing && !other.IsWaitingForOtherCarToPass && other.Road == movable.Road && IsInTheWay(other, movable))
                return true;
        return false;
    }

    /// <summary>Takes the environment of the skin that has just been chosen.</summary>
    public static void ResetEnvironment()
    {
        var old = Environment;
        Environment = CreateEnvironment();
        if (GameController.StartStage || GameController.WinStage)
            Environment.Init(old);
        else
            Environment.Init(CurrentLevel, withStartPanel: false);
        old.Object.Destroy();
    }

    internal static void HideCars() => RunForCars(LevelObjectsSpawner.HideCars());

    private static EnvironmentController CreateEnvironment()
    {
        var made = Scene.Create(GameController.EnvironmentSkinProduct!.SkinTemplate);
        Scene.Keep(made);
        return made.Get<EnvironmentController>();
    }

    private static void Spawn()
    {
        UITouchHandler.Enabled = false;
        RunForCars(LevelObjectsSpawner.BounceCars());
        instance.StartRoutine(LevelObjectsSpawner.BounceObstacles());
        Tweens.Kill(nameof(LetPlay));
        Tweens.CallLater(SecondsToStart, LetPlay).For(instance).Id(nameof(LetPlay));
    }

    private static void LetPlay()
    {
        UITouchHandler.Enabled = true;
        TutorialController.Init(CurrentLevel);
    }

    /// <summary>Cars come or go, never both.</summary>
    private static void RunForCars(IEnumerator<Wait> steps)
    {
        carRoutine?.Stop();
        isReplaying = false;
        carRoutine = instance.StartRoutine(steps);
    }

    private static IEnumerator<Wait> Replay()
    {
        var hiding = LevelObjectsSpawner.HideCars();
        while (hiding.MoveNext())
            yield return hiding.Current;
        var coming = LevelObjectsSpawner.BounceCars();
        while (coming.MoveNext())
            yield return coming.Current;
        isReplaying = false;
    }

    private static bool IsInTheWay(MovableController other, MovableController movable)
    {
        var goal = GetFinishPosition(movable.Road);
        var ownWay = System.Numerics.Vector3.Distance(movable.Transform.Position, goal);
        var otherWay = System.Numerics.Vector3.Distance(other.Transform.Position, goal);
        var room = ((int)(movable.Length + other.Length) / 2) + 10;
        return ownWay <= otherWay + other.Length && System.Numerics.Vector3.Distance(movable.Transform.Position, other.Transform.Position) < room;
    }
}
