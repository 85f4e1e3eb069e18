using System.Numerics;
using Engine;
using Pirell.Comp;

namespace BoxRunner;

/// <summary>The states of the runner's figure.</summary>
public enum AnimName
{
    walk01,
    jump01,
    jump02,
    jump03,
    stand,
    lose_00,
    jump_win,
}

/// <summary>The runner. He slides wherever he is sent, until something stops him, on a stack of bricks that grows and melts.</summary>
public sealed partial class PlayerControl : Component
{
    private const float TurnTime = 0.12f;
    private const float TimeToTurnBack = 0.9f; // after that he looks at the player
    private const int CoinsForWin = 280;

    /// <summary>One figure for each skin.</summary>
    public List<SceneObject> playerList = [];

    /// <summary>What moves: the stack with the figure on it.</summary>
    public Transform moveObj = null!;

    public Transform rayPoint = null!;

    /// <summary>Carries the bricks.</summary>
    public Transform dimianObj = null!;

    /// <summary>Carries the figure.</summary>
    public Transform dimianOnAvator = null!;

    /// <summary>Confetti for the winner.</summary>
    public SceneObject caidai = null!;

    public RunnerView followY = null!;
    public PlayerTrigger trigger = null!;

    /// <summary>The colours of his clothes, one for each world.</summary>
    public List<Color> avatorColors = [];

    private readonly List<DimianItem> dimianList = [];
    private Animator playerAnim = null!;
    private AnimName curPlayerAnimName;
    private float angle;
    private float turning;
    private float stoodFor;

    public static PlayerControl instance => Scene.Get<PlayerControl>();

    /// <summary>Whether he may be moved: the run has begun, and no dialog holds it.</summary>
    [NotStored]
    public bool gameStart;

    public bool gameOver { get; private set; }

    /// <summary>He is on his way to the strips, and nothing can go wrong any more.</summary>
    public bool gameReadyOver { get; set; }

    /// <summary>He can't be moved now.</summary>
    public bool dieBool { get; private set; }

    /// <summary>How many bricks he carries.</summary>
    public int showCount => dimianList.Count;

    /// <summary>The lowest first.</summary>
    public IReadOnlyList<DimianItem> dimianItems => dimianList;

    /// <summary>Sets everything up for a new run.</summary>
    public void Init()
    {
        StopRoutines();
        gameStart = gameOver = gameReadyOver = dieBool = moveBoolIng = false;
        (combo, keptDirection, swipe, isSwipeUsed) = (0, null, default, false);
        Forget();
        dimianList.Clear();
        DimianPool.instance.RestoreAll();
        LineStraightPool.instance.RestoreAll();
        Singletons.Clear();
        (angle, stoodFor) = (180, TimeToTurnBack);
        ShowPlayerObj(AppData.Instance.nowPlayerId);
        ScenesInfo.instance.Init();
        if (ScenesInfo.instance.levelInfo is { } level)
            dimianOnAvator.Object.Get<Dyed>().Set("paint", avatorColors[level.avatorColor % avatorColors.Count]);
        caidai.Active = false;
        EndExit.instance.Reset();
        FreshStack();
        PlayAnim(AnimName.stand, nowPlay: true);
        followY.Jump();
    }

    public void StartGame()
    {
        gameStart = true;
        gameOver = gameReadyOver = dieBool = moveBoolIng = false;
    }

    /// <summary>Puts him there, as at the start.</summary>
    public void PlaceAt(Vector3 place) => (moveObj.Position, startPoint, endPoint) = (place, place, place);

    /// <summary>Ends the run; only the first result counts. The client shows the result, while he celebrates or sits among his bricks.</summary>
    public void OnResult(bool isSuccess)
    {
        if (gameOver)
            return;

        Log.Info("该局结束了");
        gameOver = dieBool = true;
        AppData.Instance.curTankCount = 0;
        if (isSuccess)
        {
            AppData.Instance.moneyNum += CoinsForWin;
            caidai.Active = true;
            SoundManager.Instance.Play(SoundId.claps);
            PlayAnim(AnimName.jump_win);
            BoxRunnerEnter.Instance.Finish();
        }
        else
        {
            FallApart();
            BoxRunnerEnter.Instance.Fail();
        }
    }

    /// <param name="nowPlay">Begins again, should it play already.</param>
    public void PlayAnim(AnimName name, bool nowPlay = false)
    {
        if (curPlayerAnimName == name && !nowPlay)
            return;

        curPlayerAnimName = name;
        playerAnim.CrossFade(name.ToString(), 0.08f, time: nowPlay ? 0 : null);
    }

    public IEnumerator<Wait> PlayAnim1(AnimName name, float delay)
    {
        yield return Wait.Seconds(delay);
        if (!gameOver)
            PlayAnim(name);
    }

    /// <summary>Lets him wear a skin.</summary>
    public void ShowPlayerObj(int skin)
    {
        for (var i = 0; i < playerList.Count; i++)
            playerList[i].Active = i == skin;
        playerAnim = playerList[skin].Get<Animator>();
    }

    /// <summary>The turn about the vertical axis with which something faces a direction.</summary>
    public static float AngleOf(int direction) => direction switch { 0 => -90, 1 => 90, 2 => 0, _ => 180 };

    protected override void OnUpdate()
    {
        if (gameStart && !gameOver && !gameReadyOver)
            ReadSwipe();
    }

    protected override void OnLateUpdate()
    {
        if (gameStart && !dieBool && moveBoolIng)
            Move(moveSpeed * Time.Step);
        Turn();
    }

    /// <summary>He looks where he goes and, when he has stood for a while, at the player.</summary>
    private void Turn()
    {
        stoodFor = moveBoolIng ? 0 : stoodFor + Time.Step;
        var goal = stoodFor > TimeToTurnBack || gameOver ? 180 : AngleOf(moveDirection);
        angle = Smooth.Step(angle, angle + MathF.IEEERemainder(goal - angle, 360), ref turning, TurnTime, Time.Step);
        dimianOnAvator.LocalAngles = new Vector3(0, angle, 0);
    }
}
