using System.Diagnostics;
using Engine;
using War.Base;

namespace War.Script;

/// <summary>Brings the moments of each frame to the scripts, and the back key.</summary>
public sealed class MainLoop : Component
{
    private const float DoubleTapTime = 0.5f;

    /// <summary>When the back key was last pressed, in real seconds.</summary>
    [NotStored]
    public float lastEscape = -1;

    private double lastUpdate;
    private double lastOnDemand;
    private bool isBackAsked;

    /// <summary>What the bundle of scripts is encrypted with.</summary>
    public static string AssetBundleEncryptKey => BundleCipher.Key;

    public delegate void ApplicationPauseHandler(bool pauseStatus);

    public delegate void ApplicationFocusHandler(bool focusStatus);

    public static MainLoop? Instance { get => Now.Instance; set => Now.Instance = value; }

    public static ApplicationPauseHandler? OnApplicationPauseHandler { get => Now.OnApplicationPauseHandler; set => Now.OnApplicationPauseHandler = value; }

    public static ApplicationFocusHandler? OnApplicationFocusHandler { get => Now.OnApplicationFocusHandler; set => Now.OnApplicationFocusHandler = value; }

    public ObjectManager? m_ObjectManager { get; set; }

    /// <summary>When the last frame came, in real seconds.</summary>
    public float m_LastUpdateTime { get => (float)lastUpdate; set => lastUpdate = value; }

    /// <summary>Has the next frame act as if the back key had been pressed.</summary>
    public void DoOpenClose(string content)
    {
        Log.Info("DoOpenClose");
        isBackAsked = true;
    }

    public void RegisterApplicationPauseHandler(ApplicationPauseHandler handler) => OnApplicationPauseHandler += handler;

    public void UnRegisterApplicationPauseHandler(ApplicationPauseHandler handler) => OnApplicationPauseHandler -= handler;

    public void RegisterApplicationFocusHandler(ApplicationFocusHandler handler) => OnApplicationFocusHandler += handler;

    public void UnRegisterApplicationFocusHandler(ApplicationFocusHandler handler) => OnApplicationFocusHandler -= handler;

    protected override void OnCreate()
    {
        Instance = this;
        m_ObjectManager = new ObjectManager();
        EncryptResourceWorker.Decryptor = BundleCipher.Decrypt;
        SceneObjectPool.Initialize();
        lastUpdate = Time.ExactRealNow;
    }

    protected override void OnUpdate()
    {
        var scripts = LuaManager.Instance;
        var step = (float)(Time.ExactRealNow - lastUpdate) * Time.Scale;
        if (scripts != null)
            Guarded.Call(scripts.UpdateFunc, step);
        m_ObjectManager?.Update(step);
        lastUpdate = Time.ExactRealNow;

        if (isBackAsked || WasTapped(Key.Escape) || WasTapped(Key.Return))
            GoBack();
    }

    protected override void OnFixedUpdate()
    {
        var scripts = LuaManager.Instance;
        if (scripts != null)
            Guarded.Call(scripts.FixedUpdateFunc, Time.FixedStep);
        m_ObjectManager?.FixedUpdate(Time.FixedStep);
    }

    protected override void OnLateUpdate()
    {
        var scripts = LuaManager.Instance;
        if (scripts != null)
            Guarded.Call(scripts.LateUpdateFunc);
        m_ObjectManager?.LateUpdate();

        // The time that a call takes isn't part of the next step.
        var begun = Stopwatch.GetTimestamp();
        if (scripts != null)
            Guarded.Call(scripts.UpdateOnDemandFunc, (float)Math.Max(0, Time.ExactRealNow - lastOnDemand));
        lastOnDemand = Time.ExactRealNow + Stopwatch.GetElapsedTime(begun).TotalSeconds;
    }

    protected override void OnPause(bool paused) => Guarded.CallAll(OnApplicationPauseHandler, handler => handler(paused));

    protected override void OnFocus(bool focused) => Guarded.CallAll(OnApplicationFocusHandler, handler => handler(focused));

    protected override void OnDestroy()
    {
        m_ObjectManager?.Destroy();
        SceneObjectPool.Destroy();
    }

    /// <summary>What a text field or another control takes closes no screen.</summary>
    private static bool WasTapped(Key key) => Input.WasPressed(key) && !Input.IsUsed(key);

    private void GoBack()
    {
        var scripts = LuaManager.Instance;
        isBackAsked = false;
        if (scripts != null)
            Guarded.Call(scripts.ClickBackBtn, Time.RealNow - lastEscape < DoubleTapTime);
        lastEscape = Time.RealNow;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public MainLoop? Instance;
        public ApplicationPauseHandler? OnApplicationPauseHandler;
        public ApplicationFocusHandler? OnApplicationFocusHandler;
    }
}
