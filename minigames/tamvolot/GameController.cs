using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>Leads through the levels, and reports how they end.</summary>
public sealed class GameController : OneInLevel<GameController>
{
    private const int MostCoins = 100;

    public LevelDatabase levelDatabase = null!;
    public GameConfigurations gameConfigurations = null!;

    private Action<object[]>? messager;

    public static GameController instance => Instance;

    /// <summary>The level that is shown and counted, from 0.</summary>
    public static int CurrentLevelId { get => Now.CurrentLevelId; set => Now.CurrentLevelId = value; }

    /// <summary>The level that is played. It differs from the counted one when all have been played.</summary>
    public static int ActualLevelId { get => Now.ActualLevelId; set => Now.ActualLevelId = value; }

    /// <summary>The start panel is up, and nothing has been spawned.</summary>
    public static bool StartStage { get => Now.StartStage; private set => Now.StartStage = value; }

    /// <summary>The result is being worked out.</summary>
    public static bool WinStage { get => Now.WinStage; private set => Now.WinStage = value; }

    public static int TurnsAfterRewardVideo { get => Now.TurnsAfterRewardVideo; set => Now.TurnsAfterRewardVideo = value; }

    public static bool ExtraInterstitialCondition => TurnsAfterRewardVideo > 4;

    public static CarSkinProduct? CharacterSkinProduct { get => Now.CharacterSkinProduct; private set => Now.CharacterSkinProduct = value; }

    public static EnvironmentSkinProduct? EnvironmentSkinProduct { get => Now.EnvironmentSkinProduct; private set => Now.EnvironmentSkinProduct = value; }

    public static int CarsSkinId
    {
        get => GameSettings.GetInt(GameSetting.CarSkinID);
        set => GameSettings.SetInt(GameSetting.CarSkinID, value);
    }

    public static int EnvironmentSkinId
    {
        get => GameSettings.GetInt(GameSetting.EnvironmentSkinID);
        set => GameSettings.SetInt(GameSetting.EnvironmentSkinID, value);
    }

    public static int CoinsCount
    {
        get => GameSettings.GetInt(GameSetting.CoinsCountID);
        set => GameSettings.SetInt(GameSetting.CoinsCountID, value);
    }

    private static LevelDatabase Levels => instance.levelDatabase;

    private static bool IsPlaying => !StartStage && !LevelObjectsSpawner.IsMovablesEmpty;

    public static void StartLevel(int levelId, bool withLogo)
    {
        var level = Levels.GetLevel(levelId);
        StartStage = withLogo;
        if (withLogo)
            LevelController.InitLevelWithLogo(level);
        else
            LevelController.InitLevel(level);

        CameraController.Init(level);
        CurrentLevelId = levelId;
        UIController.SetLevel(CurrentLevelId);
        StartGame();
    }

    public static void StartGame()
    {
        StartStage = false;
        LevelController.LoadObstaclesAndCars();
        UIController.SetSkipButtonVisibility(true);
        CameraController.ChangeAngleToGamePosition(LevelController.CurrentLevel);
    }

    public static void NextLevel(bool withTransition)
    {
        CalculateNextLevel();
        UITouchHandler.CanReplay = false;
        if (withTransition)
            StartLevelWithTransition(ActualLevelId);
        else
            StartLevel(ActualLevelId, StartStage);
    }

    public static void PreviousLevel()
    {
        if (ActualLevelId > 0)
            ActualLevelId--;
        CurrentLevelId = ActualLevelId;
        StartLevel(ActualLevelId, StartStage);
    }

    public static void FirstLevel()
    {
        CurrentLevelId = ActualLevelId = 0;
        StartLevel(0, StartStage);
    }

    public static void PrevLevelDev()
    {
        LevelController.DestroyLevel();
        PreviousLevel();
    }

    public static void FirstLevelDev()
    {
        LevelController.DestroyLevel();
        FirstLevel();
    }

    /// <summary>Tells the host that the level is over. It may close the game at once.</summary>
    public static void FinishLevel(bool bSkip)
    {
        WinStage = true;
        var reward = bSkip ? 0 : RewardFor(LevelController.CurrentLevel.movableObjects.Count);
        CollectCoins(reward);
        WinStage = false;
        instance.messager?.Invoke([!bSkip, reward]);
    }

    public static void SkipLevel()
    {
        LevelController.HideCars();
        LevelController.FinishLevel();
        LevelController.Environment.EnvironmentStartPanel.FadeIn(1);
        FinishLevel(bSkip: true);
    }

    public static void ReplayLevel()
    {
        if (!LevelController.isReplaying)
            LevelController.ReplayLevel();
    }

    public static void CollectCoins(int amount) => CoinsCount += amount;

    public static void SpendCoins(int amount) => CoinsCount -= amount;

    public static void SetCarSkin(CarSkinProduct product)
    {
        CharacterSkinProduct = product;
        CarsSkinId = product.id;
        var isPlaying = IsPlaying;
        LevelObjectsSpawner.DisableMovables();
        LevelPoolHandler.DeleteMovablesPools();
        LevelPoolHandler.InitMovablePools();
        if (isPlaying)
            LevelObjectsSpawner.SpawnCars(scaled: true);
    }

    public static void SetEnvironmentSkin(EnvironmentSkinProduct product)
    {
        EnvironmentSkinProduct = product;
        EnvironmentSkinId = product.id;
        LevelController.ResetEnvironment();
        LevelPoolHandler.ResetObstaclesSkinPools();
        if (IsPlaying)
            LevelObjectsSpawner.SpawnObstacles(scaled: true);
    }

    public void SetMessageAction(Action<object[]> action) => messager = action;

    protected override void OnStart()
    {
        (StartStage, WinStage, TurnsAfterRewardVideo) = (true, false, 5);
        CharacterSkinProduct = Store.GetSelectedProduct(ProductType.Character) as CarSkinProduct;
        EnvironmentSkinProduct = Store.GetSelectedProduct(ProductType.Environment) as EnvironmentSkinProduct;
        UITouchHandler.CanReplay = false;
        LevelController.Init();
        StartLevel(ActualLevelId, withLogo: true);
        Engine.Screen.VerticalSync = true;
    }

    private static int RewardFor(int cars)
    {
        var coins = 2 * cars;
        if (coins is < 13 or 14)
            coins = (CurrentLevelId % 2) + 14;
        else if (coins > 25)
            coins = (CurrentLevelId % 2) + 24;
        return Math.Min(3 * coins, MostCoins);
    }

    /// <summary>After the last level they come by chance, but never the same twice in a row.</summary>
    private static void CalculateNextLevel()
    {
        CurrentLevelId++;
        if (CurrentLevelId < Levels.LevelsCount)
            ActualLevelId = CurrentLevelId;
        else if (Levels.LevelsCount > 1)
            ActualLevelId = (ActualLevelId + Chance.Range(1, Levels.LevelsCount)) % Levels.LevelsCount;
    }

    private static void StartLevelWithTransition(int levelId)
    {
        LevelController.InitLevelWithTransition(Levels.GetLevel(levelId));
        UIController.SetLevel(CurrentLevelId);
        WinStage = false;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public int CurrentLevelId;
        public int ActualLevelId;
        public bool StartStage;
        public bool WinStage;
        public int TurnsAfterRewardVideo;
        public CarSkinProduct? CharacterSkinProduct;
        public EnvironmentSkinProduct? EnvironmentSkinProduct;
    }
}
