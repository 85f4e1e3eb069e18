using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>Sets up a level, counts its enemies, slows time down, and decides.</summary>
public sealed class GameManager : Component
{
    private const float Slow = 0.5f;
    private const float Burst = 0.2f; // how long a hit slows time down
    private const float Streak = 3;
    private const int LongestStreak = 4;
    private const float WinDelay = 1;
    private const float LossDelay = 3;
    private const float ShortestLoss = 1; // before a touch may end it
    private static readonly Vector2 ready = new(-1, 0.5f); // how he holds the weapon at first: beside his face

    public Camera gameCamera = null!;
    public PlayerController playerController = null!;
    public CamFollow camFollow = null!;
    public GamePanel gamePanel = null!;
    public List<SceneObject> weaponCtrlList = [];

    /// <summary>The colours of the man's clothes.</summary>
    public List<Color> playerSkinList = [];

    /// <summary>Where the levels are, in order, but for the first, which is the last here. Only the one that is played is loaded.</summary>
    public List<string> levelList = [];
    public SceneObject confetti = null!;

    private readonly object timeId = new();
    private float usualStep;
    private float burstBegan;
    private bool isCountDown;
    private float lastKill = float.NegativeInfinity;
    private int continuousKill = 1;
    private (float Left, bool Won)? ending;

    public static GameManager Instance => Scene.Get<GameManager>();

    /// <summary>What the player throws.</summary>
    public WeaponCtrl weaponCtrl { get; private set; } = null!;

    public int levelNum { get; private set; }

    public int EnemyMaxNum { get; private set; }

    public int currentEnemyNum { get; private set; }

    public bool isEnd { get; private set; }

    internal bool isWon => currentEnemyNum == EnemyMaxNum;

    public string PathOf(int levelId) => levelId < levelList.Count
        ? levelList[levelId == 1 ? ^1 : levelId - 1]
        : throw new InvalidDataException("The template doesn't list this level.");

    public void Init(int levelId, SceneObject level)
    {
        levelNum = levelId;
        usualStep = Time.FixedStep;
        Scene.Create(level, Object);
        var hasBoss = Object.Find<EnemyBossBase>(In.AllChildren) != null;
        EnemyMaxNum = hasBoss ? 1 : Object.FindAll<EnemyBase>(In.AllChildren).Count;

        weaponCtrl = Scene.Create(weaponCtrlList[levelId % weaponCtrlList.Count], Object).Get<WeaponCtrl>();
        weaponCtrl.Transform.Position = new Vector3(0, 0.8f, -0.2f);
        weaponCtrl.Init(playerController);
        weaponCtrl.Aim(ready);
        playerController.InitPlayer(playerSkinList[levelId / 5 % playerSkinList.Count]);
        camFollow.InitCamFollow();
        gamePanel.Init(levelId, hasBoss, EnemyMaxNum);
    }

    /// <summary>Each enemy says so when it dies.</summary>
    public void EnemyKilled()
    {
        if (++currentEnemyNum == EnemyMaxNum)
            GameSuccess();

        continuousKill = Time.Now - lastKill > Streak ? 1 : (continuousKill % LongestStreak) + 1;
        lastKill = Time.Now;
        AudioManager.Instance.PlaySound($"04kill_0{continuousKill}");
    }

    public void GameSuccess() => End(won: true, WinDelay, "09win");

    public void GameFail() => End(won: false, LossDelay, "08lose");

    /// <summary>Half speed, or the usual one again.</summary>
    public void TimeScaleChangeSlow(bool isSlow)
    {
        Tweens.Kill(timeId);
        if (Time.Scale > 0)
            Tweens.Number(Time.Scale, isSlow ? Slow : 1, 0.1f, GoOnAt).Id(timeId).For(this);
    }

    /// <summary>Time goes slowly for a moment, or for as long as the player aims.</summary>
    public void TimeScaleChangeSlowAndCountDown()
    {
        TimeScaleChangeSlow(true);
        (isCountDown, burstBegan) = (true, Time.Now);
    }

    public void BackToNormalScale()
    {
        Tweens.Kill(timeId);
        SetTimeScale(1);
    }

    /// <summary>Time stands still until the player does what he is shown.</summary>
    public void Freeze()
    {
        Tweens.Kill(timeId);
        Time.Scale = 0;
    }

    public bool IsInView(Vector3 worldPos)
    {
        var seen = gameCamera.WorldToViewport(worldPos);
        return seen is { Z: > 0, X: >= 0 and <= 1, Y: >= 0 and <= 1 };
    }

    protected override void OnUpdate()
    {
        if (isCountDown && Time.Scale > 0 && Time.Now - burstBegan >= Burst && !playerController.isClick)
        {
            isCountDown = false;
            TimeScaleChangeSlow(false);
        }

        if (ending is { } end && ThrowPortEnter.Instance.IsPlaying)
            AwaitEnd(end.Left - Time.RealStep, end.Won);
    }

    /// <summary>A pause holds, though time was just slowing down.</summary>
    private void GoOnAt(float scale)
    {
        if (Time.Scale > 0)
            SetTimeScale(scale);
    }

    private void SetTimeScale(float scale) => (Time.Scale, Time.FixedStep) = (scale, usualStep * scale);

    private void End(bool won, float delay, string sound)
    {
        if (isEnd)
            return;

        isEnd = true;
        ending = (delay, won);
        AudioManager.Instance.PlaySound(sound);
        EventCenter.Broadcast(MyEventType.GameOver);
        if (won)
            Figures.Show(confetti, playerController.Transform.Position, Object);
    }

    /// <summary>Nobody has to wait for the end of a loss: a touch brings the result.</summary>
    private void AwaitEnd(float left, bool won)
    {
        ending = (left, won);
        if (left > 0 && (won || left > LossDelay - ShortestLoss || Input.Touches.Count == 0))
            return;

        ending = null;
        BackToNormalScale();
        if (won)
            ThrowPortEnter.Instance.Success();
        else
            ThrowPortEnter.Instance.Fail();
    }
}
