using Engine;

namespace War.Base;

/// <summary>
/// Finds, loads and counts the asset bundles. They come from the package, from what was downloaded before, or from a server,
/// as the resource lists say. The settings are there for scripts to change.
/// </summary>
public sealed partial class AssetBundleManager : Component
{
    public const float DELAY_RECALL_TIME = 3;
    public const float TIMEOUT_RECALL_TIME = 120;
    public const int SUGGEST_MAX_ASSETBUNDLE_COUNT = 8000;
    public const bool FIX_CHECK_LOADED_LIST = true;

    public static float loadTimeThreshold = 222;

    /// <summary>Every bundle comes from the package.</summary>
    public static bool isLocal;

    /// <summary>For those who develop the game: downloads aren't kept, and there may be other lists.</summary>
    public static bool Is_RWing;

    /// <summary>No server is asked for anything: the package has it all.</summary>
    public static bool s_IsLocalRWing;

    public static int UPDATE_NUM = 1;

    private static AssetBundleManager? instance;

    /// <summary>What each bundle depends on; null until the start is over.</summary>
    public static BundleManifest? AssetBundleManifestObject { get; set; }

    protected override void OnCreate() => instance = this;

    protected override void OnUpdate()
    {
        for (var i = 0; i < UPDATE_NUM; i++)
            _Update();
    }

    private static void _Update()
    {
        CheckBundleToLoad();
        CheckOperations();
        CheckBundleToCallBack();
        CheckRemoveBundle();
    }
}
