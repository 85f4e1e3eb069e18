using Engine;

namespace BraskG;

/// <summary>
/// The flow of a level, as the hole, worm and rescue games have it: "enter", "setConfig", "gamePre" while the level is
/// prepared, "transition", "running", then "win" or "fail". Every step is told as an event. A game says how it prepares a
/// level, and what it does at the end of one.
/// </summary>
public abstract class ProgressMgr<TGame> : BraskSceneSingleton<TGame, ProgressMgr<TGame>>, IProgressMgr
    where TGame : BraskGame<TGame>
{
    private const string RotationValue = "_Rotation";

    /// <summary>For developers: a level that is won or lost begins again, and nobody is told.</summary>
    public bool isTesting;

    public float shadowDistance = 50;

    /// <summary>The sky behind the game, which turns slowly.</summary>
    public Material? skyBox;

    /// <summary>The game's own copy of it.</summary>
    [NotStored]
    public Material? skyBox2;

    /// <summary>In degrees.</summary>
    [NotStored]
    public float skyRotation;

    /// <summary>The seconds since the run began.</summary>
    [NotStored]
    public float inGameTiemr;

    /// <summary>Whether the level is ready to be played.</summary>
    [NotStored]
    public bool isGamePreDone;

    /// <summary>How the last run of a test ended: 1 won, -1 lost.</summary>
    [NotStored]
    public int testState;

    /// <summary>Called once the run has begun, or in its next frame.</summary>
    public readonly Queue<Action> qWhenRunning = [];

    private NFsm<string, string>? fsm;

    /// <summary>Null until the flow has begun.</summary>
    public string? state => fsm?.State;

    /// <summary>The light without a source.</summary>
    protected virtual Color AmbientColor => new(0.75f, 0.82f, 0.86f);

    /// <summary>Whether the flow also logs its steps, and tells of its end.</summary>
    protected virtual bool IsTalkative => true;

    protected static TGame Game => BraskGame<TGame>.Instance!;

    /// <summary>Fires a trigger, which does nothing in a state that doesn't permit it.</summary>
    public void Fire(string trigger) => fsm?.TryFire(trigger);

    public void FireLoaded() => Fire("tLoaded");

    public void FireConfigSet() => Fire("tConfigSet");

    public void FireBeginRun()
    {
        if (isGamePreDone)
            Fire("tBeginRun");
    }

    public void FireEndRun() => Fire("tEndRun");

    /// <summary>The level is won.</summary>
    public virtual void FireWinRun()
    {
        Vibrate(HapticType.Success);
        EndRun(1, "tWinRun", isTesting);
    }

    /// <summary>The level is lost.</summary>
    public virtual void FireFailRun()
    {
        Vibrate(HapticType.Failure);
        EndRun(-1, "tFailRun", isTesting);
    }

    /// <summary>Tells the host that the level is won.</summary>
    public void NWin()
    {
        Log.Info("win");
        Game.onWin?.Invoke();
        Tell("NWin");
    }

    /// <summary>Tells the host that the level is lost.</summary>
    public void NFail()
    {
        Log.Info("fail");
        Game.onFail?.Invoke();
        Tell("NFail");
    }

    /// <summary>Plays the level again.</summary>
    public virtual void ResetLua()
    {
        Fire("tReset");
        Tell("ResetLua");
    }

    protected override void OnStart()
    {
        ApplySettings(SceneSettings.Current);
        SePhy2DCollisionMask();
        Configure(fsm = new NFsm<string, string>("enter"));
        fsm.Transitioned += Follow;
        BraskGame<TGame>.RegisterOnAsyncInited(() => StartRoutine(Begin()));
        fsm.Activate();
    }

    protected override void OnUpdate()
    {
        if (skyBox2 != null)
        {
            skyRotation = (skyRotation + Time.Step) % 360;
            skyBox2.Values.Set(RotationValue, skyRotation);
        }

        if (state != "running")
            return;

        inGameTiemr += Time.Step;
        CallWaiting();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Tell("OnDestroy");
    }

    /// <summary>Sets light and shadows. They are put back when the game is closed.</summary>
    protected virtual void ApplySettings(SceneSettings settings)
    {
        settings.AmbientMode = AmbientMode.Flat;
        settings.AmbientColor = AmbientColor;
        settings.ReflectionStrength = 0.55f;
        settings.Fog = false;
        settings.Shadows = ShadowQuality.Hard;
        settings.ShadowDistance = shadowDistance;
        if (skyBox != null)
            settings.Sky = skyBox2 = Assets.Copy(skyBox);
    }

    /// <summary>Says which layers meet.</summary>
    protected virtual void SePhy2DCollisionMask() => Tell("SePhy2DCollisionMask");

    /// <summary>Says which trigger leads where. A game may add its own ways.</summary>
    protected virtual void Configure(NFsm<string, string> flow)
    {
        flow.Configure("enter").Permit("tLoaded", "setConfig");
        flow.Configure("setConfig").Permit("tConfigSet", "gamePre");
        flow.Configure("gamePre").Permit("tBeginRun", "transition");
        flow.Configure("running").Permit("tEndRun", "transition").Permit("tReset", "transition").Permit("tFailRun", "fail").Permit("tWinRun", "win");
        flow.Configure("transition").Permit("tPreTranEnd", "gamePre").Permit("tRunTranEnd", "running");
        flow.Configure("fail").Permit("tReset", "transition");
    }

    /// <summary>What has to be there before the flow begins.</summary>
    protected virtual void Load()
    {
    }

    /// <summary>Builds the level and shows it. Ends with <see cref="EndPreparation"/>, after which the run begins by itself.</summary>
    protected abstract IEnumerator<Wait> Prepare();

    protected void EndPreparation()
    {
        isGamePreDone = true;
        Log.Info("游戏开始");
        FireBeginRun();
        Tell("BeginRun");
    }

    /// <summary>After each step, before it has any consequences.</summary>
    protected virtual void OnStep()
    {
    }

    /// <summary>The run is over, and the level shall be prepared again.</summary>
    protected virtual void Return(string trigger) => StartRoutine(ReturnAfterASecond());

    protected virtual void OnWin() => NWin();

    protected virtual void OnFail() => NFail();

    /// <param name="again">Whether the level begins again instead.</param>
    protected void EndRun(int result, string trigger, bool again)
    {
        if (again)
            testState = result;
        Fire(again ? "tEndRun" : trigger);
    }

    /// <summary>Tells an event in the name of the flow.</summary>
    protected void Tell(string name)
    {
        if (IsTalkative)
            BraskGame<TGame>.FireAction(name, this);
    }

    protected static void Vibrate(HapticType preset) => VibrationMgr<TGame>.Vibrate(preset);

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Frame;
        Load();
        FireLoaded();
    }

    private void Follow(StateChange<string, string> change)
    {
        Game.running = false;
        var step = $"{change.Source}->{change.Destination} t:{change.Trigger}";
        if (IsTalkative)
            Log.Info(step);
        BraskGame<TGame>.FireAction(step);
        OnStep();

        switch (change.Destination)
        {
            case "setConfig":
                FireConfigSet();
                break;
            case "gamePre":
                isGamePreDone = false;
                StartRoutine(Prepare());
                break;
            case "transition" when change.Source == "gamePre":
                StartRoutine(BeginRun());
                break;
            case "transition":
                Return(change.Trigger);
                break;
            case "running":
                Game.running = true;
                inGameTiemr = 0;
                CallWaiting();
                break;
            case "win":
                OnWin();
                break;
            case "fail":
                OnFail();
                break;
        }
    }

    private IEnumerator<Wait> BeginRun()
    {
        yield return Wait.Frame;
        Fire("tRunTranEnd");
    }

    private IEnumerator<Wait> ReturnAfterASecond()
    {
        var screens = BraskGame<TGame>.GetMgr<UIMgr<TGame>>();
        if (screens != null)
            yield return Wait.For(StartRoutine(screens.OnGameRun()));
        for (; inGameTiemr < 1; inGameTiemr += Time.Step)
            yield return Wait.Frame;
        Fire("tPreTranEnd");
    }

    private void CallWaiting()
    {
        while (state == "running" && qWhenRunning.TryDequeue(out var action))
            action?.Invoke();
    }
}
