using System.Numerics;
using Engine;

namespace ThiefBoard;

/// <summary>The other half of a turn: the thief flees, grandmas wander, lights change. Who can't flee any more is caught.</summary>
public sealed class ChessManager : SingletonNode<ChessManager>
{
    private const int ShutTime = 3; // of a box that the thief has entered
    private const float RunTime = 1.5f;
    private const float Outside = 600; // of the picture, from the middle of the board

    public AIController theif = null!;
    public List<AIController> grandmas = [];
    public List<AIController> boxs = [];
    public List<ObstacleController> lightList = [];

    private Sprite? hideTheif;
    private Sprite? normalBox;
    private Sequence? quence;
    private bool isWon;

    /// <summary>Through which the board is seen.</summary>
    public Camera UICamera => CameraManager.Instance.uiCam;

    public MovePoint nextTheifPoint { get; private set; } = null!;

    /// <summary>The police have moved, so it is the others' turn.</summary>
    public bool isPlayerMove { get; set; }

    public bool isGameOver { get; private set; }

    /// <summary>
    /// The thief's next step to the nearest exit; null if he can't reach any. Afterwards his place knows all that he can do.
    /// </summary>
    public MovePoint? FindWayOut()
    {
        var place = theif.NowPoint;
        place.GetTheifCanMovePoint();
        place.GetAllMovePoint();

        var next = PointManager.Instance.GetNextPoint();
        for (var temp = next != null ? next.step : 0; temp > 1; temp--)
            next = next!.frontPoint;
        return next;
    }

    public void TehifMove()
    {
        var next = FindWayOut();
        if (next == null && Guide.Instance != null)
            next = Guide.Instance.LeadTheif();
        nextTheifPoint = next != null ? next : ChooseAny(theif.NowPoint);
        LeaveBoxes();
        CheckLeaveLight(theif);
        theif.move(nextTheifPoint);
        if (Guide.Instance != null)
            Guide.Instance.UpdateGuide();
        ReSetPoint();
        EnterBoxes();

        if (nextTheifPoint.pointType == E_PointType.Exit)
        {
            Decide(won: false);
            return;
        }

        PointManager.Instance.ClearAllPoint();
        foreach (var grandma in grandmas)
            grandma.isTheifHide &= grandma.NowPoint == theif.NowPoint;
        if (theif.NowPoint.IsTheifCanMove())
            ReSetPoint();
        else
            Decide(won: true);
    }

    public void GrandMaMove()
    {
        foreach (var grandma in grandmas)
        {
            if (grandma.NowPoint == theif.NowPoint)
                grandma.isTheifHide = true;
            else if (!isInLight(grandma))
                Wander(grandma);
            PointManager.Instance.ClearAllPoint();
        }
    }

    /// <summary>Whether a red light holds the piece.</summary>
    public bool isInLight(BaseController controller) =>
        lightList.Exists(light => light.NowPoint == controller.NowPoint && (light.state == ELight_State.Red || light.lastState == ELight_State.Red));

    public void CheckInLight(BaseController controller) => MarkLights(controller, true);

    public void CheckLeaveLight(BaseController controller) => MarkLights(controller, false);

    /// <summary>Shuts again what was open for the thief only.</summary>
    public void ReSetPoint()
    {
        CheckInLight(theif);
        foreach (var light in lightList)
            light.ResetNowEnptyState();
        ResetGrandma();
        ResetBoxs();
    }

    public void ResetGrandma() => Occupy(grandmas);

    public void ResetBoxs() => Occupy(boxs);

    /// <summary>Lights don't stop the thief, unless somebody stands there.</summary>
    internal void FreeLights()
    {
        foreach (var light in lightList)
            if (!light.isAnyHide)
                light.NowPoint.isEnpty = true;
    }

    /// <summary>The thief jumps for joy and runs away, first up, then across the picture if something stands in his way.</summary>
    public void Escape()
    {
        var rect = theif.UiRect;
        var place = theif.NowPoint.Place;
        var corner = place with { Y = MathF.Max(place.Y, LevelController.Instance.wayOut) };
        var gone = corner.Y < Outside ? corner with { X = place.X > 0 ? -Outside : Outside } : corner;
        var (up, aside) = (Vector2.Distance(place, corner), Vector2.Distance(corner, gone));
        var upTime = RunTime * up / (up + aside);
        quence = Tweens.Sequence()
            .Wait(0.5f)
            .Append(rect.MoveAnchorTo(place + new Vector2(0, 60), 0.5f))
            .Append(rect.MoveAnchorTo(place, 0.5f))
            .Call(() => theif.Run(Vector2.UnitY, upTime))
            .Append(rect.MoveAnchorTo(corner, upTime).Ease(Ease.Linear))
            .Call(() => theif.Run(gone - corner, RunTime - upTime))
            .Append(rect.MoveAnchorTo(gone, RunTime - upTime).Ease(Ease.Linear))
            .Call(GameManager.Instance.ReportEscape);
        MusicManager.Instance.PlayMusic(3);
    }

    protected override void OnStart()
    {
        ChangeSprite();
        ShowFear();
    }

    protected override void OnUpdate()
    {
        if (isGameOver || !isPlayerMove)
            return;

        isPlayerMove = false;
        if (theif.NowPoint.IsTheifCanMove())
            PlayOthers();
        else
            Decide(won: true);

        if (!isGameOver)
            return;

        ShowEnd();
        GameManager.Instance.GameOver(isWon); // after which the host may have closed the game
    }

    protected override void OnDisable() => quence?.Kill();

    private static MovePoint ChooseAny(MovePoint place) => place.canMovePointList[Chance.Range(0, place.canMovePointList.Count)];

    private static void Occupy(List<AIController> pieces)
    {
        foreach (var piece in pieces)
            piece.NowPoint.isEnpty = false;
    }

    /// <summary>No police piece can move, so the others go on.</summary>
    private void Delay() => isPlayerMove = true;

    private void PlayOthers()
    {
        TehifMove();
        if (!isGameOver)
            GrandMaMove();
        foreach (var light in lightList)
            light.UpdateState();
        ReSetPoint();
        ShowFear();
        if (!PoliceManager.Instance.CheckAllPoliceCanMove())
            Tweens.CallLater(1, Delay).For(this);
    }

    /// <summary>The thief trembles while police stand next to him.</summary>
    private void ShowFear()
    {
        var isNear = PoliceManager.Instance.polices.Exists(police => theif.NowPoint.connectPointList.Contains(police.NowPoint));
        theif.Feel(isNear ? "scared" : "idle");
    }

    private void ShowEnd()
    {
        theif.Feel(isWon ? "sad" : "dance");
        foreach (var police in PoliceManager.Instance.polices)
            police.Feel(isWon ? "cheer" : "sad");
        foreach (var grandma in grandmas)
            grandma.Feel(isWon ? "wave" : "idle");
    }

    private void Decide(bool won)
    {
        (isGameOver, isWon) = (true, won);
        Log.Info(won ? "gameover" : "失败");
    }

    private void ChangeSprite()
    {
        var num = LevelController.Instance.Theme;
        var sprites = SpriteManager.Instance;
        theif.StandUp();
        PoliceManager.Instance.ChangeSprite(num);
        foreach (var grandma in grandmas)
        {
            grandma.image.Sprite = sprites.grandmaSprites[num];
            grandma.StandUp();
        }

        normalBox = sprites.boxSprites[num];
        hideTheif = sprites.hideBoxSprites[num];
        foreach (var box in boxs)
            box.image.Sprite = normalBox;

        if (num != 1)
            return;

        foreach (var light in lightList)
        {
            light.spriteList = sprites.lightsSprites;
            light.InitSprite();
        }
    }

    private void LeaveBoxes()
    {
        foreach (var box in boxs)
            if (box.isTheifHide)
                ShowInside(box, false);
    }

    private void EnterBoxes()
    {
        foreach (var box in boxs)
        {
            if (box.NowPoint == theif.NowPoint)
            {
                ShowInside(box, true);
                box.intervalTime = ShutTime;
            }

            if (box.intervalTime > 0)
                box.intervalTime--;
            box.ShowLid();
        }
    }

    private void ShowInside(AIController box, bool isInside)
    {
        box.isTheifHide = isInside;
        box.image.Sprite = isInside ? hideTheif : normalBox;
        theif.image.Enabled = !isInside;
    }

    private void Wander(AIController grandma)
    {
        if (Chance.Range(0, 3) == 1)
        {
            Log.Info("不动");
            CheckInLight(grandma);
            return;
        }

        grandma.NowPoint.GetCanMovePoint();
        if (grandma.NowPoint.canMovePointList.Count == 0)
            return;

        var point = ChooseAny(grandma.NowPoint);
        CheckLeaveLight(grandma);
        grandma.move(point);
        CheckInLight(grandma);
    }

    private void MarkLights(BaseController controller, bool isThere)
    {
        foreach (var light in lightList)
            if (light.NowPoint == controller.NowPoint)
                light.isAnyHide = isThere;
    }
}
