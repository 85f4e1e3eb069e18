using System.Numerics;
using BraskG;
using Bridges;

namespace VureVuvoro;

/// <summary>A tutorial for a player who hasn't had it yet. He may skip it, and then finds the bridge finished.</summary>
public abstract class FirstTutorial : LevelTutorial
{
    /// <summary>The bridge that it builds.</summary>
    public string skipMapJson = "";

    public override void Skip()
    {
        var snapshots = Bridges.BraskGame.GetMgr<SnapshotMgr>()!;
        snapshots.LoadMapFroLevelMap(skipMapJson);
        snapshots.SyncCurrentMap();
    }

    public override void Finish()
    {
        Remember(Player);
        base.Finish();
    }

    protected abstract void Remember(Bridges.PlayerData player);

    protected static Bridges.PlayerData Player => Bridges.BraskGame.GetMgr<ConfigMgr>()!.playerData!;
}

/// <summary>Makes the left side of a bridge like the right one: a road, and wood below it.</summary>
public sealed class Tutorial_level1 : FirstTutorial
{
    /// <summary>Where the wood begins.</summary>
    public Vector2 point3Pos;

    public override bool IsNeeded => !Player.isCompletedTutorialOne;

    public override void Init()
    {
        SetAutoConnect(false);
        base.Init();
    }

    public override void Skip()
    {
        Controls.woodBtn!.onClick.Raise();
        base.Skip();
    }

    protected override void Remember(Bridges.PlayerData player) => player.isCompletedTutorialOne = true;

    protected override IEnumerable<TutorialStep> MakeSteps() =>
        [Press(Controls.roadBtn!), .. Pull(point1Pos, point2Pos), Press(Controls.woodBtn!), .. Pull(point3Pos, point2Pos), Press(Controls.StartBtn)];
}

/// <summary>Makes a bridge cheaper: deletes a bar, and moves a point. New points may connect by themselves from then on.</summary>
public sealed class Tutorial_Level2 : FirstTutorial
{
    public Vector2 barToDestroyedPoint1Pos;
    public Vector2 barToDestroyedPoint2Pos;
    public Vector2 pointToMovePos;
    public Vector2 pointToMovePosEnd;

    public override bool IsNeeded => !Player.isCompletedTutorialTwo;

    public override void Init()
    {
        SetAutoConnect(false);
        base.Init();
    }

    public override void Skip()
    {
        SwitchAutoConnectOn();
        base.Skip();
    }

    protected override void Remember(Bridges.PlayerData player) => player.isCompletedTutorialTwo = true;

    protected override IEnumerable<TutorialStep> MakeSteps() =>
        [LookAtMoney(), .. Delete(barToDestroyedPoint1Pos, barToDestroyedPoint2Pos), .. Move(pointToMovePos, pointToMovePosEnd), ConnectAll()];

    private static TutorialStep ConnectAll() => new()
    {
        module = ETutorialModule.Finger,
        target = Controls.autoConnectToggle!.Transform,
        size = 0.09f,
        onActionDone = SwitchAutoConnectOn,
    };
}
