using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>
/// Leads the player through a <see cref="Tutorial"/>. It stands on a rectangle over the play area, tells the gestures made
/// there apart, and compares them with the present step. A game with gestures of its own overrides <see cref="MakeMachine"/>,
/// <see cref="OnGesture"/> and <see cref="FollowFinger"/>.
/// </summary>
public abstract class TutorialMgr<TGame> : BraskSceneSingleton<TGame, TutorialMgr<TGame>>, ITutorialRunner, IPointerDown, IPointerUp, IBeginDrag, IDrag
    where TGame : BraskGame<TGame>
{
    private const float Nudge = 0.01f; // the part of the screen by which a target moves before the finger goes after it

    public TutorialModule_Arrow? arrowModule;
    public TutorialModule_Highlighter? highlighterModule;
    public TutorialModule_Popup? popupModule;
    public TutorialModule_Finger? fingerModule;

    /// <summary>Ends the tutorial when it is pressed.</summary>
    public Button? skipBtn;

    public Tutorial? curTutorial;
    public Action? onTutorialFinished;

    /// <summary>Called before <see cref="onTutorialFinished"/> when the player doesn't want to see more.</summary>
    public Action? onTutorialSkiped;

    private NFsm<string, string>? fsm;
    private bool hasClicked; // the next click soon after makes it a double one
    private float clickTimer;
    private float timer; // since the finger went down
    private float totalTimer;
    private float moveFromStartTimer; // held on the target
    private bool isJudged; // the present state of the gesture
    private float lastUpdateTime;
    private Vector2 pointedAt; // by the finger

    /// <summary>Where the target is, in parts of the screen.</summary>
    public Vector2 targetUvPos { get; private set; }

    /// <summary>The finger that touched last.</summary>
    public PointerEvent? eventData { get; private set; }

    public TutorialStep? curStep => curTutorial != null ? curTutorial.curStep : null;

    public float size => curStep?.size ?? 0.05f;

    public float power1 => curStep?.power1 ?? 0.7f;

    public float power2 => curStep?.power2 ?? 0.25f;

    public string curState => fsm?.State ?? "";

    /// <summary>Whether the last step is done, or the tutorial was skipped.</summary>
    public bool isFinished { get; private set; }

    /// <summary>The seconds after which a finger that stays down holds, and isn't tapping any more.</summary>
    protected virtual float HoldTime => 0.3f;

    /// <summary>The most seconds between the taps of a double one.</summary>
    protected virtual float DoubleClickTime => 0.35f;

    /// <summary>The seconds of holding that make a long press.</summary>
    protected virtual float LongPressTime => 1.1f;

    /// <summary>The seconds after which the modules follow a target that moves; 0 if they stay.</summary>
    protected virtual float RefreshTime => 0;

    public void BeginTutorial()
    {
        if (curTutorial == null)
            return;

        isFinished = hasClicked = false;
        curTutorial.Init();
        foreach (var step in curTutorial.tutorialSteps ?? [])
            step.Runner = this;
        fsm = MakeMachine();
        fsm.Transitioned += OnTran;
        if (skipBtn != null)
        {
            skipBtn.Clicked.Remove(Skip);
            skipBtn.Clicked.Add(Skip);
        }

        Log.Info($"Tutorial inited: {curTutorial.GetType().Name} ");
        Next();
    }

    /// <returns>False if the tutorial is over.</returns>
    public bool Next()
    {
        isJudged = true;
        if (curTutorial!.Next())
        {
            Loaded();
            return true;
        }

        Finished(skip: false);
        return false;
    }

    /// <param name="skip">Whether there were steps left.</param>
    public void Finished(bool skip)
    {
        if (isFinished)
            return;

        isFinished = isJudged = true;
        foreach (var module in new TutorialModule?[] { arrowModule, highlighterModule, popupModule, fingerModule })
            if (module != null)
                module.Hide();
        if (skipBtn != null)
            skipBtn.Object.Active = false;
        Object.Active = false;
        if (skip)
            onTutorialSkiped?.Invoke();
        onTutorialFinished?.Invoke();
        Log.Info("Tutorial is finished");
    }

    public bool Pre()
    {
        if (!curTutorial!.Pre())
            return false;

        Loaded();
        return true;
    }

    /// <summary>Shows the present step.</summary>
    public void Loaded()
    {
        Place();
        if (Switch(fingerModule, curStep!.hasFinger))
            Point();
    }

    /// <summary>Lets the finger show the present step.</summary>
    protected virtual void Point()
    {
        pointedAt = targetUvPos;
        if (curStep!.actionType == TutorialActonTpe.DragBegin && curTutorial![curTutorial.currentStepIndex + 1] is { } goal)
            fingerModule!.SetTargetTo(targetUvPos, FindUv(goal), 1);
        else
            fingerModule!.SetTarget(targetUvPos);
    }

    /// <summary>Whether a point of the screen is so near to a target.</summary>
    public virtual bool CampareWucha(Vector2 screenPos, Vector2 targetUvPos, float wucha) =>
        Vector2.Distance(screenPos / new Vector2(Screen.Width, Screen.Height), targetUvPos) <= wucha;

    public void OnPointerDown(PointerEvent pointer)
    {
        eventData = pointer;
        if (curTutorial != null)
            curTutorial.evt = pointer;
        Fire("tClickDown");
        totalTimer = 0;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        Fire("tClickUp");
        totalTimer = 0;
    }

    public void OnBeginDrag(PointerEvent pointer) => Fire("tDragBegin");

    public void OnDrag(PointerEvent pointer)
    {
    }

    protected override void OnUpdate()
    {
        if (fsm == null || isFinished)
            return;

        FollowFinger();
        if (RefreshTime <= 0 || curStep == null || Time.Now - lastUpdateTime < RefreshTime)
            return;

        lastUpdateTime = Time.Now;
        Place();
        if (curStep.hasFinger && fingerModule != null && Vector2.Distance(pointedAt, targetUvPos) > Nudge)
            Point();
    }

    /// <summary>Which trigger leads from one state of a gesture to another. It begins in "default".</summary>
    protected virtual NFsm<string, string> MakeMachine()
    {
        var machine = new NFsm<string, string>("default");
        machine.Configure("default").Permit("tClickDown", "down");
        machine.Configure("down").Permit("tClickUp", "default").Permit("tHold1", "holding1").Permit("tClickDouble", "doubleDown");
        machine.Configure("doubleDown").Permit("tNext", "default");
        machine.Configure("holding1").Permit("tClickUp", "dragEnd").Permit("tHold2", "move");
        machine.Configure("dragEnd").Permit("tNext", "default");
        machine.Configure("move").Permit("tClickUp", "moveEnd");
        machine.Configure("moveEnd").Permit("tNext", "default");
        return machine;
    }

    /// <summary>The gesture has come to a state: compares it with the step, where it ends one.</summary>
    protected virtual void OnGesture(string state)
    {
        switch (state)
        {
            case "down":
                Click();
                break;
            case "holding1":
                moveFromStartTimer = 0;
                Compare(TutorialActonTpe.DragBegin);
                break;
            case "move":
                Compare(TutorialActonTpe.PressBegin);
                break;
            case "dragEnd":
                Compare(TutorialActonTpe.DragEnd);
                Fire("tNext");
                break;
            case "moveEnd":
                Compare(TutorialActonTpe.PressEnd);
                Fire("tNext");
                break;
            case "doubleDown":
                Fire("tNext");
                break;
        }
    }

    /// <summary>In each frame: tells what takes time, as holding.</summary>
    protected virtual void FollowFinger()
    {
        if (curState == "down")
            WaitForHold();
        if (clickTimer > 0)
            clickTimer -= Time.Step;
        else
            hasClicked = false;
        if (curState == "holding1" && IsOnTarget())
            WaitForLongPress();
        if (curState is "down" or "holding1")
            totalTimer += Time.Step;
        curStep?.onActionIng?.Invoke(totalTimer);
    }

    /// <summary>Where in the world a step wants the finger.</summary>
    protected virtual Vector3 PlaceOf(TutorialStep step) => new(step.GetPosition(), 0);

    /// <summary>Which point of the screen counts for a step: where the finger is, and for a drag that begins, where it was pressed.</summary>
    protected virtual Vector2 PointFor(TutorialStep step) => step.actionType == TutorialActonTpe.DragBegin ? eventData!.PressPosition : eventData!.Position;

    protected void Fire(string trigger) => fsm?.TryFire(trigger);

    /// <summary>A tap, or the second one of a double tap.</summary>
    protected void Click()
    {
        timer = 0;
        clickTimer = DoubleClickTime;
        hasClicked = !hasClicked;
        if (hasClicked)
        {
            Compare(TutorialActonTpe.Click);
            Compare(TutorialActonTpe.Next);
        }
        else
        {
            Compare(TutorialActonTpe.DoubleClick);
            Fire("tClickDouble");
        }
    }

    /// <summary>Completes the present step, or fails it, if it waits for that gesture.</summary>
    protected void Compare(TutorialActonTpe gesture)
    {
        var step = curStep;
        if (!BraskGame<TGame>.Running || isFinished || step?.actionType != gesture)
            return;

        isJudged = true;
        if (gesture == TutorialActonTpe.Next || IsOnTarget())
            step.Complete();
        else
            step.Fail();
    }

    protected bool IsOnTarget() => !Input.IsCanceled && curStep is { } step && CampareWucha(PointFor(step), targetUvPos, size);

    private static bool Switch(TutorialModule? module, bool on)
    {
        if (module == null)
            return false;

        if (on)
            module.Show();
        else
            module.Hide();
        return on;
    }

    private void WaitForHold()
    {
        timer += Time.Step;
        if (timer <= HoldTime)
            return;

        timer = 0;
        hasClicked = false;
        Fire("tHold1");
    }

    private void WaitForLongPress()
    {
        moveFromStartTimer += Time.Step;
        if (moveFromStartTimer <= LongPressTime)
            return;

        moveFromStartTimer = 0;
        Fire("tHold2");
    }

    private void OnTran(StateChange<string, string> change)
    {
        var wasJudged = isJudged;
        isJudged = false;
        OnGesture(change.Destination);
        if (change.Destination == "default" && change.Source != "doubleDown" && !wasJudged && !isFinished)
            curStep?.Fail(); // it was another gesture than that of the step
    }

    private void Skip() => Finished(skip: true);

    private void Place()
    {
        var step = curStep!;
        targetUvPos = FindUv(step);
        if (Switch(arrowModule, step.hasArrow))
            arrowModule!.SetTarget(targetUvPos, size);
        if (Switch(highlighterModule, step.hasHighlight))
            highlighterModule!.SetTarget(targetUvPos, size, power1, power2);
        if (Switch(popupModule, step.hasPopup))
            popupModule!.ShowText(targetUvPos, size, $"{curTutorial!.currentStepIndex + 1}.{step.textInfo}");
    }

    private Vector2 FindUv(TutorialStep step)
    {
        var place = PlaceOf(step);
        var camera = BraskGame<TGame>.Instance!.mainCam;
        var seen = camera != null ? camera.WorldToScreen(place) : place; // a canvas on the screen is laid out in pixels
        return new Vector2(seen.X / Screen.Width, seen.Y / Screen.Height);
    }
}
