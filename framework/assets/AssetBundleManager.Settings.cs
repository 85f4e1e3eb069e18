using Engine;

namespace War.Base;

// Settings for scripts to change.
public sealed partial class AssetBundleManager
{
    public const float TRIM_UNLOAD_COUNT_SCALE = 1.5f;

    /// <summary>How often each server is asked for a bundle of which it has a wrong version, or none.</summary>
    public const int MAX_REWEB_URL_TIMES = 2;

    public static readonly string UpdateConfigEncryptKey = BundleCipher.Key;

    /// <summary>What each bundle depends on; null until the start is over.</summary>
    public static BundleManifest? AssetBundleManifestObject
    {
        get => BundleSettings.Now.Manifest;
        set => BundleSettings.Now.Manifest = value;
    }

    public static BundleManifest? m_AssetBundleManifest
    {
        get => AssetBundleManifestObject;
        set => AssetBundleManifestObject = value;
    }

    /// <summary>Whether the start has an answer to its request for that.</summary>
    public static bool isManifestDone
    {
        get => BundleSettings.Now.IsManifestDone;
        set => BundleSettings.Now.IsManifestDone = value;
    }

    public static float loadTimeThreshold
    {
        get => BundleSettings.Now.LoadTimeThreshold;
        set => BundleSettings.Now.LoadTimeThreshold = value;
    }

    /// <summary>Every bundle comes from the package, since the server's list is the package's own.</summary>
    public static bool isLocal
    {
        get => BundleSettings.Now.IsLocal;
        set => BundleSettings.Now.IsLocal = value;
    }

    /// <summary>For those who develop the game: there may be another list, and downloads aren't kept.</summary>
    public static bool Is_RWing
    {
        get => BundleSettings.Now.IsDevelopment;
        set => BundleSettings.Now.IsDevelopment = value;
    }

    /// <summary>No server is asked for anything: the package has it all.</summary>
    public static bool s_IsLocalRWing
    {
        get => BundleSettings.Now.IsWithoutServers;
        set => BundleSettings.Now.IsWithoutServers = value;
    }

    /// <summary>How often the bundles are looked after in a frame.</summary>
    public static int UPDATE_NUM
    {
        get => BundleSettings.Now.ChecksInFrame;
        set => BundleSettings.Now.ChecksInFrame = value;
    }

    /// <summary>Seconds from one search for lost bundles to the next.</summary>
    public static int CHECK_FAKE_AB_SEC
    {
        get => BundleSettings.Now.LostSearchInterval;
        set => BundleSettings.Now.LostSearchInterval = value;
    }

    /// <summary>Whether bundles that are asked for by their address are never kept.</summary>
    public static bool ENABLE_ASSETBUNDLE_PACKAGEASSETS_UPDATE
    {
        get => BundleSettings.Now.KeepsNoRequested;
        set => BundleSettings.Now.KeepsNoRequested = value;
    }

    /// <summary>Whether bundles that come in from elsewhere are marked as those of a mini-game program.</summary>
    public static bool ENABLE_MINIAPP_ASSETBUNDLE
    {
        get => BundleSettings.Now.MarksMiniApps;
        set => BundleSettings.Now.MarksMiniApps = value;
    }

    /// <summary>The file that tells where the servers are. Any other name than "update.json" marks it as encrypted.</summary>
    public static string UPDATE_CONFIG
    {
        get => BundleSettings.Now.UpdateFile;
        set => BundleSettings.Now.UpdateFile = value;
    }

    public static string REQ_URL_CONFIG
    {
        get => BundleSettings.Now.RequestFile;
        set => BundleSettings.Now.RequestFile = value;
    }

    /// <summary>What the servers say of themselves, once it is known.</summary>
    public static string? serverUpdateJson
    {
        get => BundleSettings.Now.ServerUpdate;
        set => BundleSettings.Now.ServerUpdate = value;
    }

    public static Action<string, object?>? on_event
    {
        get => BundleSettings.Now.Heard;
        set => BundleSettings.Now.Heard = value;
    }

    /// <summary>For scripts to set; the manager has its own way to check its answers.</summary>
    public static Action<string, object?>? CheckCallback
    {
        get => BundleSettings.Now.Called;
        set => BundleSettings.Now.Called = value;
    }

    /// <summary>Told when the download of a bundle begins.</summary>
    public static Action<string>? OnTryLoad
    {
        get => BundleSettings.Now.DownloadBegins;
        set => BundleSettings.Now.DownloadBegins = value;
    }

    /// <inheritdoc cref="BundleDownloads.TimeLimit"/>
    public static int CONST_MAX_TIME_OUT
    {
        get => BundleDownloads.Now.TimeLimit;
        set => BundleDownloads.Now.TimeLimit = value;
    }

    /// <inheritdoc cref="BundleDownloads.IsDirect"/>
    public static bool s_IsEnableHttpsocket2Reweb
    {
        get => BundleDownloads.Now.IsDirect;
        set => BundleDownloads.Now.IsDirect = value;
    }

    /// <inheritdoc cref="ReleasedBundles.LeastMemory"/>
    public static int MEM_UNLOAD_SIZE
    {
        get => ReleasedBundles.Now.LeastMemory;
        set => ReleasedBundles.Now.LeastMemory = value;
    }

    /// <inheritdoc cref="ReleasedBundles.LeastCount"/>
    public static int MEM_UNLOAD_COUNT
    {
        get => ReleasedBundles.Now.LeastCount;
        set => ReleasedBundles.Now.LeastCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.ClosedPercent"/>
    public static int DEFAULT_UNLOAD_PERCENT
    {
        get => ReleasedBundles.Now.ClosedPercent;
        set => ReleasedBundles.Now.ClosedPercent = value;
    }

    public static int TRIM_UNLOAD_COUNT_MIN
    {
        get => ReleasedBundles.Now.LeastTrimCount;
        set => ReleasedBundles.Now.LeastTrimCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.TrimCount"/>
    public static int TRIM_UNLOAD_COUNT
    {
        get => ReleasedBundles.Now.TrimCount;
        set => ReleasedBundles.Now.TrimCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.GoTogether"/>
    public static bool MAJOR_UNLOAD_TYPE
    {
        get => ReleasedBundles.Now.GoTogether;
        set => ReleasedBundles.Now.GoTogether = value;
    }

    /// <inheritdoc cref="LoadedBundles.Variants"/>
    public static string[] Variants
    {
        get => LoadedBundles.Now.Variants;
        set => LoadedBundles.Now.Variants = value;
    }

    public static string[] m_Variants
    {
        get => Variants;
        set => Variants = value;
    }
}
