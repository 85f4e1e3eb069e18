using Engine;
using Vesk.MiniGameBase;

namespace RopeRescue;

/// <summary>At the top of a level: leads it from the first look over the drawing of ropes to the run and its end.</summary>
public sealed partial class LevelGameController : OneInLevel<LevelGameController>
{
    private const float IntroTime = 1;
    private const float SlowScale = 0.2f;
    private const float ResultTime = 1;
    private const float StillDamping = 0.99f;
    private const float RunDamping = 0.5f;
    private const float Patience = 5; // without rope or start, until "again" swells

    public int levelID = 1;
    public string ropeTag = "tag1";
    public string vehicleTag = "tag2";

    /// <summary>The player's budget, unless the table has a row for the level.</summary>
    public int totalRopeLength = 15;

    /// <summary>How often a rope loses strength while something presses on it.</summary>
    public float ropeDeduceHpInterval = 0.02f;

    /// <summary>Real seconds of slow motion before a level is lost.</summary>
    public float slowTimeDuration = 2;

    /// <summary>Judges a while after the first vehicle has been stopped, without waiting for the others.</summary>
    public bool isDelayJudgeResult;

    public float delayJudgeDuration = 3.5f;

    /// <summary>In how many places a rope tears; 0 leaves that to the kind of rope.</summary>
    public int ropeTearRate;

    public NoviceGuide noviceGuide = null!;

    public UIGame uiGame = null!;
    public CameraManager cameraManager = null!;
    public RopeSolver aliveSolver = null!;

    /// <summary>The people are glad.</summary>
    public SoundSource CheerSound = null!;

    private readonly List<Tween> planned = [];
    private bool hasBegun; // the player has pressed once
    private bool isSlowTime;
    private float slowTimer;
    private float originFixedTime;
    private float idle;

    /// <summary>The run begins.</summary>
    public event Action? startGameEvent;

    public event Action? gameWinEvent;

    public event Action? gameFailEvent;

    /// <summary>Ropes can be drawn.</summary>
    public bool isStartGame { get; private set; }

    /// <summary>The vehicles run.</summary>
    public bool isStartMove { get; private set; }

    /// <summary>The level is decided.</summary>
    public bool isGameOver { get; internal set; }

    /// <summary>Those that haven't been stopped.</summary>
    public List<Vehicle> vehicleList { get; private set; } = [];

    public List<Pedestrian> pedestrianList { get; } = [];

    public bool IsDrawing => isStartGame && !isStartMove && !isGameOver;

    public bool VehiclesIsDead() => vehicleList.TrueForAll(static vehicle => vehicle.isDead);

    public void StartGame()
    {
        if (isStartGame)
            return;

        isStartGame = true;
        noviceGuide.InitNoviceGuide();
    }

    /// <summary>For the start button.</summary>
    public void Game_Start()
    {
        if (!IsDrawing)
            return;

        if (currentRope != null)
            DeleteRope();
        isStartMove = true;
        aliveSolver.Damping = RunDamping;
        noviceGuide.Hand.Object.Active = false;
        startGameEvent?.Invoke();
    }

    public void VehicleEnterCollideArea()
    {
        foreach (var pedestrian in pedestrianList)
            pedestrian.PedestrianScary();
        foreach (var vehicle in vehicleList)
            vehicle.HumanScary();
    }

    /// <summary>A vehicle has hit somebody, or reached a place where it mustn't get.</summary>
    public void VehicleCollide(Vehicle vehicle)
    {
        if (isGameOver)
            return;

        isGameOver = true;
        vehicle.StopMove();
        (Time.Scale, Time.FixedStep) = (SlowScale, originFixedTime * SlowScale);
        cameraManager.ShowFailure(vehicle.Transform);
        cameraManager.mainCamera.Shake(0.3f);
        isSlowTime = true;
        vehicle.PlayCollideAudio();
    }

    public void GameWin()
    {
        if (isGameOver)
            return;

        isGameOver = true;
        CheerSound.Play();
        gameWinEvent?.Invoke();
        Later(ResultTime, Game_Win);
    }

    /// <summary>The slow motion is over, or a script ends the level.</summary>
    public void GameFail()
    {
        if (isGameOver && !isSlowTime)
            return;

        isGameOver = true;
        (Time.Scale, Time.FixedStep) = (1, originFixedTime);
        isSlowTime = false;
        cameraManager.gameCamera.Show();
        gameFailEvent?.Invoke();
        foreach (var vehicle in vehicleList)
            vehicle.StopMove();
        Later(ResultTime, Game_Fail);
    }

    public void Game_Win() => RopeRescueEnter.Instance.Success();

    public void Game_Fail() => RopeRescueEnter.Instance.Fail();

    public void Game_Quit()
    {
        if (Leave())
            RopeRescueEnter.Instance.Fail();
    }

    public void Game_Restart()
    {
        if (Leave())
            RopeRescueEnter.Instance.Reset();
    }

    public void DelayJudgeResult() => Later(delayJudgeDuration, JudgeLevelResult);

    public void JudgeLevelResult() => GameWin();

    protected override void OnCreate()
    {
        base.OnCreate();
        originFixedTime = Time.FixedStep;
        vehicleList = FindAll<Vehicle>(In.AllChildren);
        var rows = RopeRescueEnter.Instance.Table.CSVDataList;
        if (levelID <= rows.Count)
            totalRopeLength = rows[levelID - 1].TotalRopeLength;
        restRopeLength = totalRopeLength;
    }

    protected override void OnStart()
    {
        uiGame.InitLevelUI();
        aliveSolver.Damping = StillDamping;
    }

    protected override void OnUpdate()
    {
        if (Time.Scale == 0)
            return;

        var isPressed = ReadFinger();
        if (!hasBegun && isPressed)
        {
            hasBegun = true;
            cameraManager.gameCamera.Show();
            uiGame.noviceTapTip.Active = false;
            Later(IntroTime, StartGame);
        }

        if (IsDrawing)
        {
            Draw(isPressed);
            idle = isDown || restRopeLength > 0 ? 0 : idle + Time.Step;
            if (idle > Patience)
            {
                GameHeader.SwellAgain();
                idle = 0;
            }
        }

        if (!isSlowTime)
            return;

        slowTimer += Time.RealStep;
        if (slowTimer >= slowTimeDuration)
            GameFail();
    }

    private void Later(float seconds, Action action) => planned.Add(Tweens.CallLater(seconds, action).For(this));

    private bool Leave()
    {
        if (isGameOver)
            return false;

        isGameOver = true;
        foreach (var tween in planned)
            tween.Kill();
        return true;
    }
}
