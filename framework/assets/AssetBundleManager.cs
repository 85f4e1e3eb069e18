using Engine;
using War.Script;

namespace War.Base;

/// <summary>
/// Finds, loads and counts the asset bundles. They come from the package, from what was downloaded before, or from a server,
/// as the resource lists say. Here are only the names by which scripts know all that, the settings among them; the classes in
/// the folder "Bundles" do the work, and call one another. What a bundle is called and where it lies they ask here too, so that
/// a script's patch holds everywhere.
/// </summary>
public sealed partial class AssetBundleManager : AssetBundleKeeper
{
    public const float DELAY_RECALL_TIME = 3;
    public const float TIMEOUT_RECALL_TIME = 120;
    public const int SUGGEST_MAX_ASSETBUNDLE_COUNT = 8000;
    public const bool FIX_CHECK_LOADED_LIST = true;

    /// <summary>In every frame, when the bundles have been looked after.</summary>
    public static new event Action? OnUpdate
    {
        add => Now.Updated += value;
        remove => Now.Updated -= value;
    }

    /// <summary>The manager goes, and with it all that runs beside the frame.</summary>
    public static event Action? OnDestroyAction
    {
        add => Now.Destroyed += value;
        remove => Now.Destroyed -= value;
    }

    private static State Now => Statics<State>.Now;

    /// <summary>One look after all bundles.</summary>
    public static void _Update()
    {
        BundleReport.Now.TellOnRequest();
        CheckBundleToLoad();
        CheckBundleToCallBack();
        CheckRemoveBundle();
        CheckFakeBundle();
        UpdateFileTxt();
        BgDownloadFileMgr.CheckSaveCacheFileTxt(hashCaching);
        Guarded.CallAll(Now.Updated, static listener => listener());
    }

    public static void OnEvent(string mark, params object?[] args) => on_event?.Invoke(mark, args);

    /// <summary>What <see cref="CheckCallback"/> is at first. It changes nothing.</summary>
    public void instCheckCallback(string bundle, object? obj)
    {
    }

    protected override void OnCreate()
    {
        Now.Component = this;
        CheckCallback = instCheckCallback;
    }

    protected override void OnDestroy()
    {
        if (Now.Component != this)
            return;

        Now.Component = null;
        UpdateCachingFileTxt();
        m_EncryptResourceWorker?.Close();
        m_EncryptResourceWorker = null;
        ResourceLists.Now.Clear();
        MapFileInfo.Reset();
        BgDownloadFileMgr.Reset();
        BundleRequests.Now.Clear();
        ClearMGRCollection();
        BgDownloadMgr.Instance.End();
        FSMgr.Instance.Dispose();
        Guarded.CallAll(Now.Destroyed, static listener => listener());
        Now.Destroyed = Now.Updated = null;
        AssetBundleManifestObject = null;
        Bundle.UnloadAll(withAssets: true);
        Log.Info("AssetBundleManager Destroy finish..");
    }

    /// <summary>Runs a routine for those who have no component.</summary>
    internal static void Begin(IEnumerator<Wait> steps)
    {
        if (Now.Component != null)
            Now.Component.StartRoutine(steps);
    }

    private sealed class State
    {
        public AssetBundleManager? Component;
        public Action? Updated;
        public Action? Destroyed;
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
