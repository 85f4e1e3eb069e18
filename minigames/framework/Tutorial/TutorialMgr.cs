using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>
/// Leads the player through a <see cref="Tutorial"/>. It stands on a rectangle over the play area, tells the gestures made
/// there apart, and compares them with the present step.
/// </summary>
public abstract class TutorialMgr<TGame> : BraskSceneSingleton<TGame, TutorialMgr<TGame>>, ITutorialRunner, IPointerDown, IPointerUp
    where TGame : BraskGame<TGame>
{
    private const float HoldTime = 0.3f;
    private const float DoubleClickTime = 0.35f;
    private const float LongPressTime = 1.1f;

    public TutorialModule_Arrow? arrowModule;
    public TutorialModule_Highlighter? highlighterModule;
    public TutorialModule_Popup? popupModule;
    public Tutorial? curTutorial;
    public Action? onTutorialFinished;

    private NFsm<string, string>? fsm;
    private bool hasClicked; // the next click soon after makes it a double one
    private float clickTimer;
    private float timer; // since the finger went down
    private float totalTimer;
    private float moveFromStartTimer; // held on the target
    private bool isJudged; // the present state of the gesture

    /// <summary>Where the target is, in parts of the screen.</summary>
    public Vector2 targetUvPos { get; private set; }

    /// <summary>The finger that touched last.</summary>
    public PointerEvent? eventData { get; private set; }

    public TutorialStep? curStep => curTutorial != null ? curTutorial.curStep : null;

    public float size => curStep?.size ?? 0.05f;

    public float power1 => curStep?.power1 ?? 0.7f;

    public float power2 => curStep?.power2 ?? 0.25f;

    public string curState => fsm?.State ?? "";

    public void BeginTutorial()
    {
        if (curTutorial == null)
            return;

        curTutorial.Init();
        foreach (var step in curTutorial.tutorialSteps ?? [])
            step.Runner = this;
        fsm = MakeMachine();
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

        foreach (var module in new TutorialModule?[] { arrowModule, highlighterModule, popupModule })
            if (module != null)
                module.Hide();
        Object.Active = false;
        onTutorialFinished?.Invoke();
        Log.Info("Tutorial is finished");
        return false;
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
        var step = curStep!;
        var place = new Vector3(step.GetPosition(), 0);
        var camera = BraskGame<TGame>.Instance!.mainCam;
        var seen = camera != null ? camera.WorldToScreen(place) : place; // a canvas on the screen is laid out in pixels
        targetUvPos = new Vector2(seen.X / Screen.Width, seen.Y / Screen.Height);

        if (Switch(arrowModule, step.hasArrow))
            arrowModule!.SetTarget(targetUvPos, size);
        if (Switch(highlighterModule, step.hasHighlight))
            highlighterModule!.SetTarget(targetUvPos, size, power1, power2);
        if (Switch(popupModule, step.hasPopup))
            popupModule!.ShowText(targetUvPos, size, $"{curTutorial!.currentStepIndex + 1}.{step.textInfo}");
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        eventData = pointer;
        if (curTutorial != null)
            curTutorial.evt = pointer;
        fsm?.TryFire("tClickDown");
        totalTimer = 0;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        fsm?.TryFire("tClickUp");
        totalTimer = 0;
    }

    protected override void OnUpdate()
    {
        if (fsm == null)
            return;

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

    private NFsm<string, string> MakeMachine()
    {
        var machine = new NFsm<string, string>("default");
        machine.Configure("default").Permit("tClickDown", "down");
        machine.Configure("down").Permit("tClickUp", "default").Permit("tHold1", "holding1").Permit("tClickDouble", "doubleDown");
        machine.Configure("doubleDown").Permit("tNext", "default");
        machine.Configure("holding1").Permit("tClickUp", "dragEnd").Permit("tHold2", "move");
        machine.Configure("dragEnd").Permit("tNext", "default");
        machine.Configure("move").Permit("tClickUp", "moveEnd");
        machine.Configure("moveEnd").Permit("tNext", "default");
        machine.Transitioned += OnTran;
        return machine;
    }

    private void WaitForHold()
    {
        timer += Time.Step;
        if (timer <= HoldTime)
            return;

        timer = 0;
        hasClicked = false;
        fsm!.TryFire("tHold1");
    }

    private void WaitForLongPress()
    {
        moveFromStartTimer += Time.Step;
        if (moveFromStartTimer <= LongPressTime)
            return;

        moveFromStartTimer = 0;
        fsm!.TryFire("tHold2");
    }

    private void OnTran(StateChange<string, string> change)
    {
        var wasJudged = isJudged;
        isJudged = false;
        switch (change.Destination)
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
                fsm!.TryFire("tNext");
                break;
            case "moveEnd":
                Compare(TutorialActonTpe.PressEnd);
                fsm!.TryFire("tNext");
                break;
            case "doubleDown":
                fsm!.TryFire("tNext");
                break;
            case "default" when change.Source != "doubleDown" && !wasJudged: // it was another gesture than that of the step
                curStep?.Fail();
                break;
        }
    }

    private void Click()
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
            fsm!.TryFire("tClickDouble");
        }
    }

    private void Compare(TutorialActonTpe gesture)
    {
        var step = curStep;
        if (!BraskGame<TGame>.Running || step?.actionType != gesture)
            return;

        isJudged = true;
        if (gesture == TutorialActonTpe.Next || IsOnTarget())
            step.Complete();
        else
            step.Fail();
    }

    private bool IsOnTarget()
    {
        var touched = eventData!.Position / new Vector2(Screen.Width, Screen.Height);
        return Vector2.Distance(touched, targetUvPos) <= size;
    }
}
