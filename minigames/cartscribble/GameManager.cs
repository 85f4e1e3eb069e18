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

    /// <summary>Shows the course while wheels are drawn.</summary>
    public Scout Scout = null!;

    /// <summary>Shows how large a wheel is, while it is drawn.</summary>
    public SceneObject? lineruler;

    /// <summary>They change at "Go!".</summary>
    public TweenRotation Gate = null!;
    public TweenMaterial Lamp = null!;

    public static GameManager instance => CartScribbleEnter.Instance.gameObj!.Get<GameManager>();

    /// <summary>The ink that there was.</summary>
    public int MaxCount { get; private set; }

    /// <summary>The ink that is left.</summary>
    public int CarCount
    {
        get;
        set
        {
            if (value < field)
                AudioManager.instance.PlayEffectAC("Drawing");
            field = value;
            UIGame.instance.ShowInk(value, MaxCount);
        }
    }

    /// <summary>What the glue of drawn wheels holds.</summary>
    public float breakForce { get; private set; }

    public bool isDrawing { get; private set; } = true;

    public bool isRunning { get; private set; }

    /// <summary>It is decided.</summary>
    public bool gameOver { get; private set; }

    /// <summary>The player has won, though the host may not have heard of it yet.</summary>
    public bool HasWon { get; private set; }

    public void InitData(CSVABData level)
    {
        (charactor.maxSpeed, enemy.maxSpeed, breakForce) = (level.PlayerSpeed, level.EnemySpeed, level.BreakForce);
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
            return;
        }

        isDrawing = false;
        StartRoutine(CharatactorStartRace());
    }

    public void GameRestart() => CartScribbleEnter.Instance.Reset();

    public void GameSucceed() => End(won: true);

    public void GameFailed() => End(won: false);

    protected override void OnStart() => AudioManager.instance.PlayEffectAC("StartDraw");

    private IEnumerator<Wait> CharatactorStartRace()
    {
        var screen = UIGame.instance;
        screen.StartRace();
        Stand.Active = false;
        Scout.End();
        if (lineruler != null)
            lineruler.Active = false;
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
        Gate.Out();
        Lamp.Out();
        isRunning = true;
        yield return Wait.Seconds(1);
        screen.Count("");
    }

    private void End(bool won)
    {
        if (gameOver)
            return;

        AudioManager.instance.PlayEffectAC(won ? "Win" : "Fail");
        (gameOver, isRunning, HasWon) = (true, false, won);
        charactor.End(won);
        enemy.End(!won);
        Screen.pageGame.Out();
        Cameras.ShowEnd(!won && enemy.Z > charactor.Z ? enemy : charactor);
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
