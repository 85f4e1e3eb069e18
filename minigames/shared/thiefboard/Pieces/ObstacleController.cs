using Engine;

namespace ThiefBoard;

public enum ELight_State
{
    Green,
    Red,
    Yellow,
    RedBlink,
}

/// <summary>A traffic light. It shuts its place while it is red, and holds whoever stands there.</summary>
public sealed class ObstacleController : BaseController
{
    private const float BlinkTime = 0.2f;

    /// <summary>Green twice: it lasts longest.</summary>
    public static readonly IReadOnlyList<ELight_State> stateList = [ELight_State.Green, ELight_State.Green, ELight_State.Yellow, ELight_State.Red, ELight_State.RedBlink];

    /// <summary>Where it is in <see cref="stateList"/>.</summary>
    public int nowIndex;

    public Image image = null!;

    /// <summary>For green, red and yellow.</summary>
    public List<Sprite> spriteList = [];

    private bool nowEnpty = true;

    /// <summary>The moves of the thief until the next state.</summary>
    public int continueRound { get; private set; }

    private Sprite? blinkSprite;
    private bool isBlinking;
    private float blinkTime;

    public ELight_State state { get; private set; }

    public ELight_State lastState { get; private set; }

    /// <summary>Whether a piece stands here.</summary>
    public bool isAnyHide { get; set; }

    /// <summary>It stays where it is.</summary>
    public override void move(MovePoint point)
    {
    }

    public void InitSprite() => image.Sprite = spriteList[0];

    /// <summary>After each move of the thief.</summary>
    public void UpdateState()
    {
        if (--continueRound > 0)
            return;

        nowIndex = (nowIndex + 1) % stateList.Count;
        ChangeState();
    }

    public void ChangeState()
    {
        lastState = state;
        state = stateList[nowIndex];
        continueRound = state == ELight_State.Green ? 2 : 1;
        StopBlink();

        image.Sprite = spriteList[state switch { ELight_State.Green => 0, ELight_State.Yellow => 2, _ => 1 }];
        if (state is ELight_State.Yellow or ELight_State.RedBlink)
            StartBlink();
        if (state != ELight_State.Yellow)
            SetOpen(state == ELight_State.Green);
    }

    /// <summary>Opens or shuts the place, unless a piece stands there.</summary>
    public void ResetNowEnptyState()
    {
        if (!isAnyHide)
            NowPoint.isEnpty = nowEnpty;
        ChessManager.Instance.ResetGrandma();
    }

    public void ChangeImage(bool isRed)
    {
        foreach (var police in PoliceManager.Instance.polices)
            if (police.NowPoint == NowPoint)
                police.ShowHeld(isRed);
    }

    public void StartBlink()
    {
        blinkSprite = image.Sprite;
        blinkTime = 0;
        isBlinking = true;
    }

    public void StopBlink() => isBlinking = false;

    protected override void OnStart()
    {
        ChangeState();
        ResetNowEnptyState();
    }

    protected override void OnUpdate()
    {
        if (!isBlinking || (blinkTime += Time.Step) < BlinkTime)
            return;

        blinkTime = 0;
        var off = GamePanel.Instance.lightSprites[LevelController.Instance.Theme != 0 ? 1 : 0];
        image.Sprite = image.Sprite == blinkSprite ? off : blinkSprite;
    }

    private void SetOpen(bool isOpen)
    {
        nowEnpty = isOpen;
        NowPoint.Object.Children[1].Active = !isOpen;
        NowPoint.Object.Children[2].Active = isOpen;
        ChangeImage(!isOpen);
        ResetNowEnptyState();
    }
}
