using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>Builds, replays, finishes and clears levels.</summary>
public sealed class LevelController : OneInLevel<LevelController>
{
    private const float SecondsToStart = 1;

    public static LevelController instance => Instance;

    public static EnvironmentController Environment { get => Now.Environment; private set => Now.Environment = value; }

    public static Level CurrentLevel { get => Now.CurrentLevel; private set => Now.CurrentLevel = value; }

    public static bool isReplaying { get => Now.IsReplaying; private set => Now.IsReplaying = value; }

    /// <summary>It stands at the top of the scene, so that cars drive on while the game is out of sight.</summary>
    internal static SceneObject PoolHolder => instance.Object;

    public static void Init()
    {
        Scene.Create("[Pool]").Add<LevelController>();
        Scene.Keep(instance.Object);
        (Now.CarRoutine, Now.ObstacleRoutine, isReplaying) = (null, null, false);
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
        Environment.NewLevelTransition(level);
        Spawn();
        UIController.SetSkipButtonVisibility(true);
        CameraController.ChangeAngleToGamePosition(CurrentLevel);
    }

    /// <summary>Brings all cars back to where they began; obstacles stay. One that is running starts over.</summary>
    public static void ReplayLevel()
    {
        UITouchHandler.Enabled = false;
        UIController.SetReplayButtonVisibility(false);
        GameUIController.Instance.skipQuestion.Active = false;
        RunForCars(Replay());
        isReplaying = true;
    }

    public static void MovableFinished(MovableController movable)
    {
        LevelObjectsSpawner.RemoveCar(movable);
        Environment.Cheer(isLast: LevelObjectsSpawner.IsMovablesEmpty);
        if (!LevelObjectsSpawner.IsMovablesEmpty)
            return;

        Environment.EnvironmentWinPanel.Show();
        FinishLevel();
        GameController.FinishLevel(bSkip: false);
    }

    public static void FinishLevel()
    {
        UITouchHandler.Enabled = false;
        Tweens.Kill(nameof(LetPlay)); // it may have been skipped at once
        RunForObstacles(LevelObjectsSpawner.HideObstacles());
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

    public static Vector3 GetFinishPosition(SceneObject road) => Environment.GetFinishPosition(road);

    /// <summary>Whether another car on the same road is so close, or so little ahead, that a car has to wait.</summary>
    public static bool IsOtherFinishingMovableClose(MovableController movable)
    {
        foreach (var other in LevelObjectsSpawner.movables)
            if (other != movable && other.IsFinishing && !other.IsWaitingForOtherCarToPass && other.Goal == movable.Goal && IsInTheWay(other, movable))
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
        RunForObstacles(LevelObjectsSpawner.BounceObstacles());
        Tweens.Kill(nameof(LetPlay));
        Tweens.CallLater(SecondsToStart, LetPlay).For(instance).Id(nameof(LetPlay));
    }

    private static void LetPlay()
    {
        UITouchHandler.Enabled = !isReplaying; // or else when the cars are back
        TutorialController.Init(CurrentLevel);
    }

    /// <summary>Cars come or go, never both.</summary>
    private static void RunForCars(IEnumerator<Wait> steps)
    {
        Now.CarRoutine?.Stop();
        isReplaying = false;
        Now.CarRoutine = instance.StartRoutine(steps);
    }

    private static void RunForObstacles(IEnumerator<Wait> steps)
    {
        Now.ObstacleRoutine?.Stop();
        Now.ObstacleRoutine = instance.StartRoutine(steps);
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
        UITouchHandler.Enabled = true;
        if (TutorialController.Active)
            TutorialController.Init(CurrentLevel); // its cars are others now
    }

    private static bool IsInTheWay(MovableController other, MovableController movable)
    {
        var ownWay = Vector3.Distance(movable.Transform.Position, movable.Goal);
        var otherWay = Vector3.Distance(other.Transform.Position, other.Goal);
        var room = ((int)(movable.Length + other.Length) / 2) + 10;
        return ownWay <= otherWay + other.Length && Vector3.Distance(movable.Transform.Position, other.Transform.Position) < room;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public Routine? CarRoutine;
        public Routine? ObstacleRoutine;
        public EnvironmentController Environment = null!;
        public Level CurrentLevel = null!;
        public bool IsReplaying;
    }
}
