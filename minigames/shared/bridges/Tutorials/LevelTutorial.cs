using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>Teaches something in a level. The steps say what to touch, and what then happens.</summary>
public abstract class LevelTutorial : BraskG.Tutorial
{
    // The points between which the player pulls a bar.
    public Vector2 point1Pos;
    public Vector2 point2Pos;

    /// <summary>Whether the player hasn't learnt it yet.</summary>
    public virtual bool IsNeeded => true;

    protected static SpanUIMgr Controls => BraskGame.Controls;

    protected static BarCreatorUIMgr Creator => BraskGame.Creator;

    /// <summary>How far the view narrows to what matters; 0 if it doesn't.</summary>
    protected virtual float Fov => 0;

    public override void Init()
    {
        base.Init();
        tutorialSo = new TutorialSo { tutorialSteps = [.. MakeSteps()] };
        if (Fov > 0)
            BraskGame.Cameras.TweenFov(Fov, 0.5f);
    }

    /// <summary>The player doesn't want to see more.</summary>
    public virtual void Skip()
    {
    }

    /// <summary>The last step is done, or skipped.</summary>
    public virtual void Finish() => BraskGame.Config.SavePlayerConfig();

    protected abstract IEnumerable<TutorialStep> MakeSteps();

    protected static GridPoint? FindPoint(Vector2 place) => BraskGame.Grid.allPoints.Values.FirstOrDefault(point => GridMgr.IsSame(point.posInGrid, place));

    protected static void SetAutoConnect(bool isOn)
    {
        Creator.isAutoConnect = isOn;
        if (Controls.autoConnectToggle != null)
            Controls.autoConnectToggle.toggle.SetSilently(isOn);
        Controls.ShowToggles();
    }

    /// <summary>As if the player had switched it, so that it is remembered.</summary>
    protected static void SwitchAutoConnectOn() => Controls.autoConnectToggle!.isOn = true;

    protected static void Hide(params Component?[] controls)
    {
        foreach (var control in controls)
            SpanUIMgr.Show(control, false);
    }

    /// <summary>What the bridge costs, which the player should see; any tap goes on.</summary>
    protected static TutorialStep LookAtMoney() => new()
    {
        module = ETutorialModule.Finger,
        actionType = TutorialActonTpe.Next,
        target = Controls.budgetText!.Transform,
    };

    /// <summary>A button to press, which then does what it always does.</summary>
    protected static TutorialStep Press(SpanUIBtn button) => new()
    {
        module = ETutorialModule.Finger | ETutorialModule.Highlight,
        target = button.Transform,
        size = 0.09f,
        onActionDone = button.onClick.Raise,
    };

    /// <summary>A bar to pull from one place to another.</summary>
    protected IEnumerable<TutorialStep> Pull(Vector2 from, Vector2 to)
    {
        yield return new TutorialStep
        {
            module = ETutorialModule.Finger,
            actionType = TutorialActonTpe.DragBegin,
            position = from,
            size = 0.09f,
            onActionDone = () => Creator.StartCreate(Creator.GetView(FindPoint(from)), evt!, 0.01f),
        };
        yield return new TutorialStep
        {
            module = ETutorialModule.Finger,
            actionType = TutorialActonTpe.DragEnd,
            position = to,
            size = 0.07f,
            onActionDone = () => EndPull(from, to),
            onActionFail = () => Creator.EndCreate(Creator.GetView(FindPoint(from)), evt, forceEnd: true, changePos: true),
        };
    }

    /// <summary>A bar to delete by two taps, if it is there.</summary>
    protected static IEnumerable<TutorialStep> Delete(Vector2 from, Vector2 to)
    {
        var (start, end) = (FindPoint(from), FindPoint(to));
        if (start != null && end != null && BraskGame.Bridge.TryGetConnection(start, end, out var support))
            yield return new TutorialStep
            {
                module = ETutorialModule.Finger,
                actionType = TutorialActonTpe.DoubleClick,
                position = (from + to) / 2,
                size = 0.09f,
                onActionDone = () => Creator.OnDoubleClickDestroySupport(support!),
            };
    }

    /// <summary>A point to hold and then to move.</summary>
    protected IEnumerable<TutorialStep> Move(Vector2 from, Vector2 to)
    {
        yield return new TutorialStep
        {
            module = ETutorialModule.Finger,
            actionType = TutorialActonTpe.PressBegin,
            position = from,
            size = 0.09f,
            onActionPressing = time => Creator.UpdatePv(time, FindPoint(from)),
            onActionDone = () =>
            {
                Creator.UpdatePv(0, FindPoint(from));
                Creator.StartMove(Creator.GetView(FindPoint(from)), evt!, 0);
            },
            onActionFail = () => Creator.UpdatePv(0, FindPoint(from)),
        };
        yield return new TutorialStep
        {
            module = ETutorialModule.Finger,
            actionType = TutorialActonTpe.PressEnd,
            position = to,
            size = 0.07f,
            useGridPoint = true,
            onActionDone = () => EndMove(to),
            onActionFail = () => EndMove(from),
        };
    }

    private void EndMove(Vector2 to)
    {
        var point = Creator.curEndPoint;
        if (point == null)
            return;

        Creator.PutPoint(to);
        Creator.EndMove(Creator.GetView(point)!, evt, forceEnd: false);
    }

    private void EndPull(Vector2 from, Vector2 to)
    {
        if (Creator.curEndPoint == null)
            return;

        Creator.curEndPoint.Transform.Position = new Vector3(to, 0);
        Creator.EndCreate(Creator.GetView(FindPoint(from)), evt, forceEnd: false, changePos: false);
        if (Fov > 0)
            BraskGame.Cameras.BackFov(1);
    }
}
