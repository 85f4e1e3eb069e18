using System.Numerics;
using BraskG;
using Engine;
using TinyStaticData;

namespace Bridges;

/// <summary>Lets the player build step by step: his gestures are compared with the step, which then does what he meant.</summary>
public sealed class TutorialMgr : TutorialMgr<BraskGame>
{
    private const float ScreenDepth = 10;

    // The numbers of the texts.
    private const int TextPull = 8;
    private const int TextDelete = 9;
    private const int TextMove = 10;

    /// <summary>The time from one tap of the hand to the next, and how long a short one takes.</summary>
    private const float Rhythm = 1.3f;
    private const float Tap = 0.17f;

    /// <summary>How much is seen of the hand where the player pulls to.</summary>
    private const float Faded = 0.35f;

    // What of the hand's picture lies on the target: its fingertip on a place of the bridge; a button's face stays free.
    private static readonly Vector2 fingertip = new(0.3f, 0.8f);
    private static readonly Vector2 edge = new(0.05f, 1.05f);

    /// <summary>The hand with its finger up, and down.</summary>
    public Sprite? openHand;
    public Sprite? pressingHand;

    /// <summary>Says how to pull, delete or move what the hand points at.</summary>
    public Text? words;

    private float pressTime;

    protected override float HoldTime => 0.25f;

    protected override float RefreshTime => 0.05f;

    public void Begin(LevelTutorial tutorial)
    {
        curTutorial = tutorial;
        BeginTutorial();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (fingerModule == null || curStep == null)
            return;

        var hand = fingerModule.Get<Image>();
        hand.Sprite = IsHandDown(curStep.actionType) ? pressingHand : openHand;
        hand.Color = Color.White with { A = curState is "dragging" or "move" ? Faded : 1 };
        ShowWords(curStep.actionType switch
        {
            TutorialActonTpe.DragBegin or TutorialActonTpe.DragEnd => TextPull,
            TutorialActonTpe.DoubleClick => TextDelete,
            TutorialActonTpe.PressBegin or TutorialActonTpe.PressEnd => TextMove,
            _ => 0,
        });
    }

    protected override void Point()
    {
        fingerModule!.fingertip = curStep!.actionType == TutorialActonTpe.Click ? edge : fingertip;
        base.Point();
    }

    protected override NFsm<string, string> MakeMachine()
    {
        var machine = new NFsm<string, string>("default");
        machine.Configure("default").Permit("tClickDown", "down");
        machine.Configure("down").Permit("tPress", "pressing").Permit("tDragBegin", "dragging").Permit("tClickUp", "default").Permit("tClickDouble", "doubleDown");
        machine.Configure("doubleDown").Permit("tNext", "default");
        machine.Configure("pressing").Permit("tHoldLong", "move").Permit("tClickUp", "default").Permit("tDragBegin", "dragging");
        machine.Configure("dragging").Permit("tClickUp", "dragEnd");
        machine.Configure("dragEnd").Permit("tNext", "default");
        machine.Configure("move").Permit("tClickUp", "moveEnd");
        machine.Configure("moveEnd").Permit("tNext", "default");
        return machine;
    }

    protected override void OnGesture(string state)
    {
        switch (state)
        {
            case "down":
                pressTime = 0;
                if (skipBtn != null)
                    skipBtn.Object.Active = true;
                if (curStep is { actionType: not TutorialActonTpe.Next } && !IsOnTarget())
                    Wave();
                Click();
                break;
            case "pressing":
                pressTime = BarCreatorUIMgr.ShortPress;
                break;
            case "dragging":
                Compare(TutorialActonTpe.DragBegin);
                break;
            default:
                base.OnGesture(state);
                break;
        }
    }

    protected override void FollowFinger()
    {
        base.FollowFinger();
        if (curState is not ("down" or "pressing"))
            return;

        pressTime += Time.Step;
        if (curState == "down" && pressTime > HoldTime)
            Fire("tPress");
        if (curState != "pressing" || !IsOnTarget())
            return;

        curStep?.onActionPressing?.Invoke(pressTime);
        if (pressTime > LongPressTime)
            Fire("tHoldLong");
    }

    private void ShowWords(int text)
    {
        if (words == null)
            return;

        words.Object.Parent!.Active = text > 0;
        if (text > 0)
            words.Content = TinyLang.Get(text);
    }

    /// <summary>The player has touched something else, so the hand says where it is.</summary>
    private void Wave()
    {
        Tweens.Kill(fingerModule!, complete: true);
        fingerModule!.Transform.PunchRotation(new Vector3(0, 0, 25), 0.5f, 3).Id(fingerModule);
        BraskGame.PlaySound("wrong-place");
    }

    /// <summary>The hand taps once or twice, or holds a point; a bar it pulls all the way.</summary>
    private static bool IsHandDown(TutorialActonTpe gesture)
    {
        var time = Time.Now % Rhythm;
        return gesture switch
        {
            TutorialActonTpe.Click or TutorialActonTpe.Next => time < Rhythm / 2,
            TutorialActonTpe.DoubleClick => time is < Tap or (> 2 * Tap and < 3 * Tap),
            TutorialActonTpe.PressBegin => time < Rhythm - Tap,
            _ => true,
        };
    }

    /// <summary>What is on the screen gets a place in the world that covers it.</summary>
    protected override Vector3 PlaceOf(TutorialStep step)
    {
        if (step.target is not UiRect control)
        {
            var onBridge = new Vector3(step.GetPosition(), BraskGame.Creator.depth);
            return step.worldPos != default ? step.worldPos : onBridge;
        }

        var below = step.actionType == TutorialActonTpe.Next ? control.Rect.Height : 0; // so that the hand doesn't hide what there is to read
        var seen = control.PointToWorld(new Vector3(control.Rect.Center - new Vector2(0, below), 0));
        return BraskGame.Cameras.camMain.ScreenToWorld(new Vector2(seen.X, seen.Y), ScreenDepth);
    }

    protected override Vector2 PointFor(TutorialStep step)
    {
        var end = BraskGame.Creator.curEndPoint;
        if (!step.useGridPoint || end == null || step.actionType == TutorialActonTpe.DragBegin)
            return step.useCursorPoint ? BraskGame.Creator.cursorPos : base.PointFor(step);

        var seen = BraskGame.Cameras.camMain.WorldToScreen(new Vector3(end.Place, BraskGame.Creator.depth));
        return new Vector2(seen.X, seen.Y);
    }
}
