using Engine;
using Utility;
using War.Base;
using War.Script;

/// <summary>
/// What the application as a whole needs done: it measures the frame rate, rests while the game is in the background, keeps
/// the log files in order, and switches all components of a class at once.
/// </summary>
public class UtilityManager : Component
{
    private const int RestingFrameRate = 2;
    private const int SlowestFrameRate = 10;
    private const int UsualFrameRate = 30;

    private readonly List<Action> updateFPSChanged = [];
    private readonly Dictionary<Type, ComponentSetInfo> componentSet = [];
    private readonly FPSUtility fpsUtility = new();
    private int preFPSCount;
    private int lastTargetFrameRate = 60;

    /// <summary>The last measurement.</summary>
    public int CurrentFps => fpsUtility.currentFps;

    /// <summary>Null if there is none in the scene.</summary>
    public static UtilityManager? GetInstance() => Now.Instance;

    /// <summary>Has an action called when memory runs short, once however often it is registered.</summary>
    public static void RegisterLowMemory(Action action)
    {
        App.MemoryLow -= action;
        App.MemoryLow += action;
    }

    public static void UnregisterLowMemory(Action action) => App.MemoryLow -= action;

    /// <summary>Has an action called after each measurement, as often as it is registered.</summary>
    public void RegisterFPSListener(Action handler) => updateFPSChanged.Add(handler);

    public void UnRegisterFPSListener(Action handler)
    {
        if (updateFPSChanged.LastIndexOf(handler) is var last and >= 0)
            updateFPSChanged.RemoveAt(last);
    }

    /// <summary>Takes a component in among those that can be switched by their class.</summary>
    public void AddComponent(Component component)
    {
        if (!componentSet.TryGetValue(component.GetType(), out var set))
            componentSet[component.GetType()] = set = new ComponentSetInfo();
        if (set.componentSet.TryGetValue(component, out var known))
            known.SetComponent(component);
        else
            set.componentSet[component] = new ComponentInfo(component);
    }

    public void RemoveComponent(Component component) => componentSet.GetValueOrDefault(component.GetType())?.componentSet.Remove(component);

    /// <summary>Switches all registered components of exactly that class.</summary>
    public void EnableComponentType(Type type, bool bEnabled)
    {
        if (!componentSet.TryGetValue(type, out var set))
            return;

        set.bEnabled = bEnabled;
        foreach (var info in set.componentSet.Values.ToArray()) // one may leave when it is switched
            info.SetEnabled(bEnabled);
    }

    /// <summary>Whether a component may be switched that way: not on, while its class is off.</summary>
    public bool OnEnabledComponent(Component component, bool bEnabled) =>
        bEnabled && componentSet.GetValueOrDefault(component.GetType()) is not { bEnabled: false };

    protected override void OnCreate()
    {
        if (Now.Instance != null)
        {
            Log.Error("已经存在UtilityManager组件，节点名:" + Now.Instance.Object.Name);
            Destroy();
        }
        else
        {
            Now.Instance = this;
        }

        var log = LogDebug.Instance;
        log.DeleteOldLogFiles();
        Log.Written -= log.HandleLog;
        Log.Written += log.HandleLog;
    }

    protected override void OnStart() => fpsUtility.Start();

    protected override void OnUpdate()
    {
        fpsUtility.Update();
        if (fpsUtility.GetFpsCount() == preFPSCount)
            return;

        preFPSCount = fpsUtility.GetFpsCount();
        foreach (var handler in updateFPSChanged.ToArray())
            Guarded.Call(handler);
    }

    protected override void OnPause(bool paused)
    {
        if (paused)
            (lastTargetFrameRate, Time.TargetFrameRate) = (Time.TargetFrameRate, RestingFrameRate);
        else
            Time.TargetFrameRate = lastTargetFrameRate > SlowestFrameRate ? lastTargetFrameRate : UsualFrameRate;
        LogDebug.Instance.OnApplicationPause(paused);
    }

    protected override void OnFocus(bool focused) => LogDebug.Instance.OnApplicationPause(!focused);

    /// <summary>A second manager, which was refused, leaves the log to the first.</summary>
    protected override void OnDestroy()
    {
        if (!ReferenceEquals(Now.Instance, this))
            return;

        Now.Instance = null;
        var log = LogDebug.Instance;
        Log.Written -= log.HandleLog;
        log.Destroy();
    }

    /// <summary>The registered components of one class.</summary>
    public class ComponentSetInfo
    {
        public Dictionary<Component, ComponentInfo> componentSet = [];

        /// <summary>Whether they may be on.</summary>
        public bool bEnabled = true;
    }

    public class ComponentInfo(Component component)
    {
        public Component component = component;

        public void SetComponent(Component component) => this.component = component;

        public void SetEnabled(bool bEnabled) => component.Enabled = bEnabled;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public UtilityManager? Instance; }
}
