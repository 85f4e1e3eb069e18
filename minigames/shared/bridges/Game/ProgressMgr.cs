using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>
/// The flow of a level: "enter" and "setConfig" while it is loaded, "drawing" while the player builds, "running" while cars
/// cross the bridge, with a "transition" in between, then "win" or "fail".
/// </summary>
public class ProgressMgr : BraskSceneSingleton<BraskGame, ProgressMgr>
{
    /// <summary>The steps of physics from the beginning of a run until the cars start: half a second.</summary>
    private const int StepsBeforeStart = 25;

    /// <summary>What shows the tutorials.</summary>
    public BraskReferObject? tutorialModuleRefer;

    /// <summary>For developers: a level that is won begins again, and nobody is told.</summary>
    [NotStored]
    public SpanLevel? testLevel;

    /// <summary>The seconds since the run began.</summary>
    [NotStored]
    public float inGameTiemr;

    [NotStored]
    public TutorialMgr? tutorialMgr;

    private NFsm<string, string>? fsm;
    private bool isCalledBack; // before the run has begun

    /// <summary>"" until the flow has begun.</summary>
    public string curState => fsm?.State ?? "";

    public void Loaded() => Fire("tLoaded");

    public void ConfigSet() => Fire("tConfigSet");

    public void BeginRun() => Fire("tBeginRun");

    /// <summary>While the view is still on its way to the run, it goes back as soon as it is there.</summary>
    public void EndRun()
    {
        isCalledBack = curState == "transition";
        Fire("tEndRun");
    }

    public void FailRun()
    {
        BraskGame.Vibrate(HapticType.Failure);
        Fire("tFailRun");
    }

    public void WinRun()
    {
        BraskGame.Vibrate(HapticType.Success);
        Fire("tWinRun");
    }

    public void NWin()
    {
        Log.Info("win");
        BraskGame.Instance!.onWin?.Invoke();
    }

    public void NFail() => BraskGame.Instance!.onFail?.Invoke();

    /// <summary>Starts over: while the player builds, or during a run, with the level's own bridge; after a loss with that of the player.</summary>
    public virtual void ResetLua()
    {
        if (curState != "drawing")
        {
            Fire("tReset");
            return;
        }

        StartOver();
        if (BraskGame.Controls.deletePop != null)
            BraskGame.Controls.deletePop.Close(); // it asks about the old bridge
        BraskGame.Cameras.Show(BraskGame.Levels.curLevel!);
        BraskGame.Snapshots.SyncCurrentMap();
        if (tutorialMgr == null)
            return;

        EndTutorial();
        StartRoutine(GenTutorial());
    }

    /// <summary>Shows how to play, if the level has a tutorial and the player hasn't learnt it yet.</summary>
    public IEnumerator<Wait> GenTutorial()
    {
        var tutorial = BraskGame.Levels.curLevel!.Find<LevelTutorial>();
        if (tutorial == null || tutorialModuleRefer == null || !tutorial.IsNeeded)
            yield break;

        var isLoaded = new BraskLoadingRefer();
        tutorialModuleRefer.InitReferAndGen(isLoaded, module => Show(module, tutorial));
        while (!isLoaded.loaded)
            yield return Wait.Frame;
    }

    protected void Fire(string trigger) => fsm?.TryFire(trigger);

    protected override void OnStart()
    {
        Physics2D.StepsItself = false;
        Configure(fsm = new NFsm<string, string>("enter"));
        fsm.Transitioned += Follow;
        BraskGame.RegisterOnAsyncInited(() => StartRoutine(Load()));
        fsm.Activate();
    }

    /// <summary>Says which trigger leads where.</summary>
    protected virtual void Configure(NFsm<string, string> flow)
    {
        flow.Configure("enter").Permit("tLoaded", "setConfig");
        flow.Configure("setConfig").Permit("tConfigSet", "drawing");
        flow.Configure("drawing").Permit("tBeginRun", "transition");
        flow.Configure("transition").Permit("tDrawTranEnd", "drawing").Permit("tRunTranEnd", "running");
        flow.Configure("running").Permit("tEndRun", "transition").Permit("tReset", "transition").Permit("tWinRun", "win")
            .Permit("tFailRun", BraskGame.Edition.ReportsLoss ? "fail" : "transition");
        flow.Configure("fail").Permit("tReset", "transition");
        flow.Configure("win");
    }

    /// <summary>Says which layers meet: 10 stones, 12 cars, 13 road, 14 other bars and ropes, 15 ground, 16 and 17 what is broken.</summary>
    protected virtual void SePhy2DCollisionMask()
    {
        foreach (var (a, b) in new[] { (10, 12), (10, 13), (10, 14), (10, 15), (10, 16), (10, 17), (12, 12), (12, 14), (12, 16), (13, 13), (13, 14), (13, 16), (14, 14), (14, 15), (17, 17) })
            Layers.Collisions2D[a, b] = false;
        SceneSettings.Current.ShadowDistance = BraskGame.Config.gameConfig.shadowDistance;
    }

    /// <summary>Prepares the level for building.</summary>
    protected virtual void Draw()
    {
        Physics2D.StepsItself = false;
        BraskGame.Levels.GenLevel(BraskGame.Instance!.levelIndex);
        BraskGame.Cameras.Show(BraskGame.Levels.curLevel!);
        BraskGame.Snapshots.SyncCurrentMap();
        BraskGame.Bridge.DeleteToDelete();
        BraskGame.Creator.OpenViews();
        SetCanUpdate(false);
        BraskGame.Levels.curLevel!.BeginLevel();
        BraskGame.Controls.InitFsm();
        BraskGame.Controls.Init();
    }

    protected override void OnUpdate()
    {
        if (curState == "running")
            inGameTiemr += Time.Step;
    }

    private IEnumerator<Wait> Load()
    {
        yield return Wait.Frame;
        var levels = BraskGame.Levels;
        levels.LoadLevel(BraskGame.Instance!.levelIndex);
        while (levels.curLevelTemplate == null && !levels.HasFailed)
            yield return Wait.Frame;

        if (levels.HasFailed)
        {
            NFail();
            yield break;
        }

        LoadBridge();
        Loaded();
    }

    /// <summary>The one that is saved, or that the level comes with.</summary>
    protected static void LoadBridge()
    {
        var (config, preset) = (BraskGame.Config, BraskGame.Levels.curLevelTemplate!.mapJson);
        if (preset == "")
            BraskGame.Snapshots.LoadMapFromDisk(config.curLevelIndex, config.gameVersion);
        else
            BraskGame.Snapshots.LoadMapFroLevelMap(preset);
    }

    /// <summary>Forgets what the player has built.</summary>
    protected virtual void StartOver()
    {
        BraskGame.Snapshots.Forget();
        LoadBridge();
    }

    private void Follow(StateChange<string, string> change)
    {
        Log.Info($"{change.Destination}->{change.Source} {change.Trigger}");
        BraskGame.Instance!.running = change.Destination is "drawing" or "running";
        switch (change.Destination)
        {
            case "setConfig":
                SePhy2DCollisionMask();
                BraskGame.Config.SetConfig();
                break;
            case "drawing":
                Draw();
                if (change.Source == "setConfig")
                    StartRoutine(GenTutorial());
                break;
            case "transition":
                StartRoutine(change.Source == "drawing" && change.Trigger == "tBeginRun" ? GoRunning() : GoBack(change.Source, change.Trigger));
                break;
            case "running":
                var level = BraskGame.Levels.curLevel!;
                level.StartRoutine(Run(level)); // and ends with it
                break;
            case "win":
                NWin();
                break;
            case "fail":
                NFail();
                break;
        }
    }

    private IEnumerator<Wait> GoRunning()
    {
        isCalledBack = false;
        var level = BraskGame.Levels.curLevel!;
        BraskGame.Snapshots.SyncCurrentMap();
        level.RenewCars();
        BraskGame.Controls.fsm!.TryFire("tRun");
        BraskGame.Creator.CloseViews();
        if (level.water != null)
            level.water.BeginRun();
        if (level.mid != null)
            level.mid.Object.Active = true;
        yield return Wait.For(StartRoutine(BraskGame.Cameras.TranFrom2DTo3D()));
        if (!isCalledBack)
        {
            Fire("tRunTranEnd");
            yield break;
        }

        inGameTiemr = BraskGame.Edition.ShortestRun; // there is none to be seen
        StartRoutine(GoBack("drawing", "tEndRun"));
    }

    private IEnumerator<Wait> GoBack(string source, string trigger)
    {
        for (var least = trigger == "tReset" ? 0.25f : BraskGame.Edition.ShortestRun; inGameTiemr < least; inGameTiemr += Time.Step)
            yield return Wait.Frame;

        BraskGame.Controls.fsm!.TryFire("tEndRun");
        yield return Wait.For(StartRoutine(trigger == "tReset" ? BraskGame.Cameras.TranFrom3DTo2DFast() : BraskGame.Cameras.TranFrom3DTo2D()));
        if (trigger == "tReset" && source == "running")
            StartOver();
        Fire("tDrawTranEnd");
    }

    /// <summary>All that decides about the run happens in steps of physics, so that a bridge does the same each time, however fast the frames come.</summary>
    private IEnumerator<Wait> Run(SpanLevel level)
    {
        inGameTiemr = 0;
        Physics2D.StepsItself = true;
        BraskGame.Grid.SetDynamic();
        foreach (var support in BraskGame.Bridge.connections.Values)
            support.SetRigidbodyDynamic(true);
        var proxies = BraskGame.GetMgr<Physic3DWorldMgr>();
        if (proxies != null)
            proxies.OnBeginRun();

        yield return Wait.For(level.StartRoutine(level.StartAnimation()));
        for (var step = 0; step < StepsBeforeStart; step++)
            yield return Wait.FixedStep;
        if (curState == "running")
            SetCanUpdate(true);
    }

    private static void SetCanUpdate(bool canUpdate)
    {
        var level = BraskGame.Levels.curLevel!;
        level.cars.ForEach(car => car.SetCanUpdate(canUpdate));
        level.ballons.ForEach(balloon => balloon.SetCanUpdate(canUpdate));
    }

    private void Show(SceneObject? module, LevelTutorial tutorial)
    {
        if (module == null)
            return;

        var place = (UiRect)module.Transform;
        module.SetParent(BraskGame.Controls.overlayCanvas!.Object, keepWorldPose: false);
        place.LocalScale = Vector3.One;
        tutorialMgr = module.Get<TutorialMgr>(In.AllChildren);
        BraskGame.AddMgr(typeof(TutorialMgr), tutorialMgr);
        tutorialMgr.onTutorialFinished = tutorial.Finish;
        tutorialMgr.onTutorialSkiped = tutorial.Skip;
        tutorialMgr.Begin(tutorial);
    }

    private void EndTutorial()
    {
        var module = tutorialMgr!.Object;
        tutorialMgr = null;
        BraskGame.RemoveMgr<TutorialMgr>();
        module.Destroy();
    }
}
