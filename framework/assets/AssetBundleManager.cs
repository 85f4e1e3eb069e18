using Engine;
using War.Script;

namespace War.Base;

/// <summary>
/// Finds, loads and counts the asset bundles. They come from the package, from what was downloaded before, or from a server,
/// as the resource lists say. Here are only the names by which scripts know all that, the settings among them; the classes in
/// the folder "Bundles" do the work. They call one another by these names too, so that a script's patch holds everywhere.
/// </summary>
public sealed partial class AssetBundleManager : AssetBundleKeeper
{
    public const float DELAY_RECALL_TIME = 3;
    public const float TIMEOUT_RECALL_TIME = 120;
    public const int SUGGEST_MAX_ASSETBUNDLE_COUNT = 8000;
    public const bool FIX_CHECK_LOADED_LIST = true;

    private static State state = new();

    static AssetBundleManager() => Game.Ended += static () => state = new State();

    /// <summary>In every frame, when the bundles have been looked after.</summary>
    public static new event Action? OnUpdate
    {
        add => state.Updated += value;
        remove => state.Updated -= value;
    }

    /// <summary>The manager goes, and with it all that runs beside the frame.</summary>
    public static event Action? OnDestroyAction
    {
        add => state.Destroyed += value;
        remove => state.Destroyed -= value;
    }

    /// <summary>One look after all bundles.</summary>
    public static void _Update()
    {
        state.Report.TellOnRequest(state.Loaded, state.Requests, state.Released);
        state.Loaded.ReceiveAll();
        state.Requests.AnswerAll(state.Loaded);
        state.Released.Check();
        CheckFakeBundle();
        UpdateFileTxt();
        TellAll(state.Updated);
    }

    public static void OnEvent(string mark, params object?[] args) => on_event?.Invoke(mark, args);

    protected override void OnCreate() => state.Component = this;

    protected override void OnDestroy()
    {
        if (state.Component != this)
            return;

        state.Component = null;
        m_EncryptResourceWorker?.Close();
        m_EncryptResourceWorker = null;
        state.Lists = new ResourceLists();
        MapFileInfo.Reset();
        BgDownloadFileMgr.Reset();
        state.Requests = new BundleRequests(); // nobody is left to be told
        ClearMGRCollection();
        BgDownloadMgr.Instance.Dispose();
        FSMgr.Instance.Dispose();
        TellAll(state.Destroyed);
        state.Destroyed = state.Updated = null;
        AssetBundleManifestObject = null;
        Bundle.UnloadAll(withAssets: true);
        Log.Info("AssetBundleManager Destroy finish..");
    }

    /// <summary>Runs a routine for those who have no component.</summary>
    internal static void Begin(IEnumerator<Wait> steps)
    {
        if (state.Component != null)
            state.Component.StartRoutine(steps);
    }

    /// <summary>Calls all who listen, though one of them fail.</summary>
    private static void TellAll(Action? listeners)
    {
        if (listeners == null)
            return;

        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Guarded.Call(listener);
    }

    /// <summary>All that is known of the bundles in one game.</summary>
    private sealed class State
    {
        public AssetBundleManager? Component;
        public Action? Updated;
        public Action? Destroyed;
        public ResourceLists Lists = new();
        public BundleRequests Requests = new();

        public BundleSettings Settings { get; } = new();

        public BundlePlaces Places { get; } = new();

        public BundleServers Servers { get; } = new();

        public BundleSources Sources { get; } = new();

        public BundleDownloads Downloads { get; } = new();

        public LoadedBundles Loaded { get; } = new();

        public ReleasedBundles Released { get; } = new();

        public PackageCopy PackageCopy { get; } = new();

        public GameEvents Events { get; } = new();

        public BundleReport Report { get; } = new();
    }
}

/// <summary>Has the bundles looked after in every frame. The manager can't do it itself: scripts know one of its events by that name.</summary>
public abstract class AssetBundleKeeper : Component
{
    protected sealed override void OnUpdate()
    {
        for (var i = 0; i < AssetBundleManager.UPDATE_NUM; i++)
            AssetBundleManager._Update();
    }
}
