using Engine;

namespace BraskG;

/// <summary>
/// The main object of a game. Each game has a class of its own for it, which also tells the framework's classes whose they
/// are: <c>public sealed class BraskGame : BraskGame&lt;BraskGame&gt;;</c> So games share no manager, event or static.
/// </summary>
[Order(-1049)]
public abstract partial class BraskGame<TGame> : BraskNode<TGame> where TGame : BraskGame<TGame>
{
    /// <summary>The level to play, from 1.</summary>
    public int levelIndex;

    /// <summary>The language of the texts, as their table names it. Chosen at the start if it is empty.</summary>
    public string Language = "";

    public BraskGamePath<TGame>? BraskGamePath;

    /// <summary>Whether to log what happens to managers.</summary>
    public bool debugMgr;

    // What the host or its scripts may install. The game calls those that it has a use for.
    public Action? onWin;
    public Action? onFail;
    public Action? onClose;
    public Action? onPause;
    public Action? onResume;
    public Action? onReset;
    public Action? onPlay;
    public Action? onLuaStateNone;
    public Action? onLuaStateLoading;
    public Action? onLuaStatePlaying;
    public Action? onLuaStatePause;
    public Action? onLuaStateFinish;

    /// <summary>Attaches a script to an object that is ready for it.</summary>
    public Action<SceneObject>? createLuaComponentDel;

    public Action? onUpdate;
    public Action? onFixedUpdate;

    /// <summary>Whether the level is being played just now; told by the game's flow.</summary>
    [NotStored]
    public bool running;

    // Kept here for scripts that build the levels.
    [NotStored]
    public BraskLevel<TGame>? curLevel;

    [NotStored]
    public BraskLevel<TGame>? curSceneLevel;

    [Stored]
    protected Camera? _mainCam;

    [Stored]
    protected Camera? _uiCam;

    private bool isQuitting;

    /// <summary>The game that is open, or null.</summary>
    public static TGame? Instance
    {
        get => Now.Game;
        private set => Now.Game = value;
    }

    public static bool ApplicationIsQuitting => Instance != null && Instance.isQuitting;

    public static bool DebugMgr => Current.debugMgr;

    public static bool Running => Instance != null && Instance.running;

    /// <summary>The scene's main camera, unless the template names one.</summary>
    public Camera? mainCam
    {
        get
        {
            if (ReferenceEquals(_mainCam, null))
                _mainCam = Camera.Main;
            return _mainCam;
        }
        set => _mainCam = value;
    }

    public Camera? uiCam
    {
        get => _uiCam;
        set => _uiCam = value;
    }

    private static State Now => Statics<State>.Now;

    /// <summary>The game's events, or null.</summary>
    public DelegateMgr<TGame>? delegateMgr => Events;

    public string gameName => BraskGamePath != null ? BraskGamePath.gameName : "";

    /// <summary>Whether a subscriber has one handler for each event, the first, as in the bridge games. In others it may have several.</summary>
    protected internal virtual bool KeepsFirstHandler => false;

    public void SetAsInstance() => Instance = (TGame)this;

    public void SetInstanceAsNull() => Instance = null;

    public void CreateLuaComponent(SceneObject sceneObject) => createLuaComponentDel?.Invoke(sceneObject);

    protected override void OnCreate()
    {
        HostSettings.Keep();
        SetAsInstance();
    }

    protected override void OnUpdate() => onUpdate?.Invoke();

    protected override void OnFixedUpdate() => onFixedUpdate?.Invoke();

    protected override void OnQuit() => isQuitting = true;

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ForgetCallbacks();
        if (Instance == this)
            (Now.Game, Now.Inited) = (null, null);
        HostSettings.Restore();
        Log.Info("Brask Game Destroyed");
    }

    /// <summary>A script's function that uses this object would keep it for ever.</summary>
    private void ForgetCallbacks()
    {
        onWin = onFail = onClose = onPause = onResume = onReset = onPlay = onUpdate = onFixedUpdate = null;
        onLuaStateNone = onLuaStateLoading = onLuaStatePlaying = onLuaStatePause = onLuaStateFinish = null;
        createLuaComponentDel = null;
    }

    private sealed class State
    {
        public TGame? Game;

        /// <summary>Called when the game begins.</summary>
        public Action? Inited;
    }
}
