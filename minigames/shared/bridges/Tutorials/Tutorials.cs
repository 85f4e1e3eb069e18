using System.Numerics;
using BraskG;

namespace Bridges;

/// <summary>One piece of road from bank to bank, and start.</summary>
public sealed class Tutorial_level1 : LevelTutorial
{
    protected override float Fov => 52;

    public override void OnBack() => Hide(
        Controls.ropeBtn, Controls.woodBtn, Controls.steelBtn, Controls.prestepBtn, Controls.clearAllBtn, Controls.autoConnectToggle, Controls.gridToggle, Controls.descriptionBtn);

    protected override IEnumerable<TutorialStep> MakeSteps() => [Press(Controls.roadBtn!), .. Pull(point1Pos, point2Pos), Press(Controls.StartBtn)];
}

/// <summary>A post of wood below the road.</summary>
public sealed class Tutorial2_level2 : LevelTutorial
{
    protected override float Fov => 55;

    public override void Init()
    {
        SwitchAutoConnectOn();
        base.Init();
    }

    public override void OnBack() => Hide(Controls.ropeBtn, Controls.steelBtn, Controls.prestepBtn, Controls.clearAllBtn, Controls.descriptionBtn);

    protected override IEnumerable<TutorialStep> MakeSteps() => [Press(Controls.woodBtn!), .. Pull(point1Pos, point2Pos)];
}

/// <summary>A bar that isn't needed goes.</summary>
public sealed class Tutorial2_Level3 : LevelTutorial
{
    public Vector2 barToDestroyedPoint1Pos;
    public Vector2 barToDestroyedPoint2Pos;

    public override void OnBack()
    {
        SetAutoConnect(false);
        Hide(Controls.ropeBtn, Controls.steelBtn, Controls.prestepBtn, Controls.clearAllBtn, Controls.autoConnectToggle, Controls.descriptionBtn);
    }

    protected override IEnumerable<TutorialStep> MakeSteps() => [LookAtMoney(), .. Delete(barToDestroyedPoint1Pos, barToDestroyedPoint2Pos)];
}

/// <summary>The other controls, one after the other. Somebody has begun to build into the air, so there is something to undo and to clear.</summary>
public sealed class Tutorial2_Level4 : LevelTutorial
{
    /// <summary>The joints of what stands there, from a pin on.</summary>
    public List<Vector2> scribble = [];

    private bool isDone;

    public override void Init()
    {
        Controls.woodBtn!.onClick.Raise();
        SetAutoConnect(false);
        base.Init();
        for (var i = 1; i < scribble.Count; i++)
        {
            BraskGame.Grid.GetOrCreatePoint(new Vector3(scribble[i - 1], 0), out var from);
            BraskGame.Grid.GetOrCreatePoint(new Vector3(scribble[i], 0), out var to);
            Creator.CreateBar(Creator.curTemplate, from, to);
            BraskGame.Snapshots.Snapshot();
        }
    }

    public override void OnBack() => Hide(Controls.ropeBtn, Controls.steelBtn);

    public override void Skip() => Clear();

    public override void Finish()
    {
        isDone = true;
        base.Finish();
    }

    protected override IEnumerable<TutorialStep> MakeSteps()
    {
        if (!isDone)
            Hide(Controls.clearAllBtn, Controls.descriptionBtn, Controls.autoConnectToggle);
        return
        [
            Reveal(Controls.prestepBtn!, Controls.clearAllBtn, BraskGame.Snapshots.PreStop),
            Reveal(Controls.clearAllBtn!, Controls.descriptionBtn, Clear),
            Reveal(Controls.descriptionBtn!, Controls.autoConnectToggle),
            Reveal(Controls.autoConnectToggle!, null, SwitchAutoConnectOn),
        ];
    }

    private static void Clear()
    {
        BraskGame.Snapshots.ClearCurMap();
        BraskGame.Snapshots.Forget();
    }

    private static TutorialStep Reveal(SpanUIControl control, SpanUIControl? next, Action? use = null) => new()
    {
        module = ETutorialModule.Finger,
        target = control.Transform,
        size = 0.09f,
        onActionDone = () =>
        {
            control.ShowTextForAWhile();
            SpanUIMgr.Show(next, true);
            use?.Invoke();
        },
    };
}

/// <summary>A rope from above.</summary>
public sealed class Tutorial_level3 : LevelTutorial
{
    public override void OnBack() => Hide(Controls.steelBtn);

    protected override IEnumerable<TutorialStep> MakeSteps() => [Press(Controls.ropeBtn!), .. Pull(point1Pos, point2Pos)];
}

/// <summary>Steel, which bears more.</summary>
public sealed class Tutorial_level4 : LevelTutorial
{
    public override void Init()
    {
        SetAutoConnect(true);
        base.Init();
    }

    protected override IEnumerable<TutorialStep> MakeSteps() => [Press(Controls.steelBtn!), .. Pull(point1Pos, point2Pos)];
}

/// <summary>An arch of steel, where there is no wood.</summary>
public sealed class Tutorial_level5 : LevelTutorial
{
    public override void Init()
    {
        SetAutoConnect(true);
        base.Init();
    }

    public override void OnBack() => Hide(Controls.woodBtn);

    protected override IEnumerable<TutorialStep> MakeSteps() => [Press(Controls.steelBtn!), .. Pull(point1Pos, point2Pos)];
}
