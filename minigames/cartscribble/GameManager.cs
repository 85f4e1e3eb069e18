using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace CartScribble;

/// <summary>The course of a level: drawing, the countdown, the race, and one result.</summary>
public sealed class GameManager : Component
{
    private const int GoText = 26700001;
    private const float CountTime = 0.5f;
    private const float EndTime = 1.6f; // in which the drivers show how they take it

    public PlayerCtrl charactor = null!;
    public EnemyCtrl enemy = null!;
    public Course Course = null!;
    public CameraManager Cameras = null!;
    public AudioManager Sounds = null!;
    public UIGame Screen = null!;
    public SceneObject Stand = null!;
    public SceneObject Fireworks = null!;

    private bool isVictory; // it is decided

    public static GameManager instance => CartScribbleEnter.Instance.gameObj!.Get<GameManager>();

    /// <summary>The ink that there was.</summary>
    public int MaxCount { get; private set; }

    /// <summary>The ink that is left.</summary>
    public int CarCount
    {
        get;
        set
        {
            field = value;
            UIGame.instance.ShowInk((float)value / MaxCount);
        }
    }

    public bool isDrawing { get; private set; } = true;

    public bool isRunning { get; private set; }

    public void InitData(CSVABData level)
    {
        (charactor.maxSpeed, charactor.BreakForce) = (level.PlayerSpeed, level.BreakForce);
        (enemy.maxSpeed, enemy.BreakForce) = (level.EnemySpeed, level.BreakForce * 10);
        MaxCount = level.CarCount;
        CarCount = MaxCount;
    }

    /// <summary>The button: off they go. A cart without any wheel stays.</summary>
    public void Race()
    {
        if (!isDrawing)
            return;

        if (!charactor.IsConnected)
        {
            Refusal.Show(Screen.btnRace.Object);
            AudioManager.instance.PlayEffectAC("No");
            Screen.areaFingerGuide.ShowNext();
            return;
        }

        isDrawing = false;
        StartRoutine(CharatactorStartRace());
    }

    public void GameSucceed() => End(won: true);

    public void GameFailed() => End(won: false);

    protected override void OnFixedUpdate()
    {
        if (!isRunning)
            return;

        if (charactor.Z >= Course.End)
            GameSucceed();
        else if (enemy.Z >= Course.End || charactor.Car.Transform.Position.Y < Course.Lowest)
            GameFailed();
    }

    private IEnumerator<Wait> CharatactorStartRace()
    {
        var screen = UIGame.instance;
        screen.StartRace();
        Stand.Active = false;
        enemy.Object.Active = true;
        charactor.StartRace();
        enemy.StartRace();
        Cameras.ShowRace();
        for (var left = 3; left > 0; left--)
        {
            screen.Count(left.ToString());
            AudioManager.instance.PlayEffectAC("Count");
            yield return Wait.Seconds(CountTime);
        }

        screen.Count(TinyLang.Get(GoText));
        AudioManager.instance.PlayEffectAC("Go");
        isRunning = true;
        yield return Wait.Seconds(1);
        screen.Count("");
    }

    private void End(bool won)
    {
        if (isVictory)
            return;

        (isVictory, isRunning) = (true, false);
        charactor.End(won);
        enemy.End(!won);
        AudioManager.instance.PlayEffectAC(won ? "Win" : "Fail");
        if (won)
        {
            Fireworks.Transform.Position = charactor.Car.Transform.Position + new System.Numerics.Vector3(0, 3, 0);
            Fireworks.Active = true;
        }

        Screen.pageGame.Active = false;
        Cameras.ShowEnd(!won && enemy.Z >= Course.End ? enemy : charactor);
        StartRoutine(Tell(won));
    }

    private static IEnumerator<Wait> Tell(bool won)
    {
        yield return Wait.Seconds(EndTime);
        if (won)
            CartScribbleEnter.Instance.Success();
        else
            CartScribbleEnter.Instance.Fail();
    }
}
