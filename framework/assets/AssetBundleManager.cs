using Engine;
using War.Script;

namespace War.Base;

/// <summary>
/// Finds, loads and counts the asset bundles. They come from the package, from what was downloaded before, or from a server,
/// as the resource lists say. The settings are there for scripts to change.
/// </summary>
public sealed partial class AssetBundleManager : AssetBundleKeeper
{
    public const float DELAY_RECALL_TIME = 3;
    public const float TIMEOUT_RECALL_TIME = 120;
    public const int SUGGEST_MAX_ASSETBUNDLE_COUNT = 8000;
    public const bool FIX_CHECK_LOADED_LIST = true;

    public static float loadTimeThreshold = 222;

    /// <summary>Every bundle comes from the package, since the server's list is the package's own.</summary>
    public static bool isLocal;

    /// <summary>For those who develop the game: there may be another list, and downloads aren't kept.</summary>
    public static bool Is_RWing;

    /// <summary>No server is asked for anything: the package has it all.</summary>
    public static bool s_IsLocalRWing;

    /// <summary>How often the bundles are looked after in a frame.</summary>
    public static int UPDATE_NUM = 1;

    public static Action<string, object?>? on_event;

    private static AssetBundleManager? instance;

    static AssetBundleManager() => Game.Ended += Forget;

    /// <summary>In every frame, when the bundles have been looked after.</summary>
    public static new event Action? OnUpdate;

    /// <summary>The manager goes, and with it all that runs beside the frame.</summary>
    public static event Action? OnDestroyAction;

    /// <summary>What each bundle depends on; null until the start is over.</summary>
    public static BundleManifest? AssetBundleManifestObject { get; set; }

    public static void OnEvent(string mark, params object?[] args) => on_event?.Invoke(mark, args);

    /// <summary>One look after all bundles.</summary>
    public static void _Update()
    {
        ReportOnRequest();
        CheckBundleToLoad();
        CheckOperations();
        CheckBundleToCallBack();
        CheckRemoveBundle();
        CheckFakeBundle();
        UpdateFileTxt();
        TellAll(OnUpdate);
    }

    protected override void OnCreate() => instance = this;

    protected override void OnDestroy()
    {
        if (instance != this)
            return;

        instance = null;
        m_EncryptResourceWorker?.Close();
        m_EncryptResourceWorker = null;
        ForgetLists();
        waiting.Clear(); // nobody is left to be told
        ClearMGRCollection();
        BgDownloadMgr.Instance.Dispose();
        FSMgr.Instance.Dispose();
        TellAll(OnDestroyAction);
        OnDestroyAction = OnUpdate = null;
        AssetBundleManifestObject = null;
        Bundle.UnloadAll(withAssets: true);
        Log.Info("AssetBundleManager Destroy finish..");
    }

    /// <summary>Runs a routine for those who have no component.</summary>
    internal static void Begin(IEnumerator<Wait> steps)
    {
        if (instance != null)
            instance.StartRoutine(steps);
    }

    private static void Forget()
    {
        isLocal = Is_RWing = s_IsLocalRWing = false;
        serverUpdateJson = file_url = resource_url = res_key = ch_res_key = null;
        resource_urls = null;
        DNS_LIST = null;
        (DNS_IND, URL_LENGTH) = (0, 2);
        trackEvent = null;
        AssetLoader.trackEvent = null;
        on_event = null;
        OnTryLoad = null;
        LogHelpBase.bPrintT = true;
        userUniformProperties.Clear();
        needCopyPackageAsset.Clear();
        cacheRetryTimesDic.Clear();
    }

    /// <summary>Calls all who listen, though one of them fail.</summary>
    private static void TellAll(Action? listeners)
    {
        if (listeners == null)
            return;

        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Guarded.Call(listener);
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
