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
        get => Now.Settings.Manifest;
        set => Now.Settings.Manifest = value;
    }

    public static BundleManifest? m_AssetBundleManifest
    {
        get => AssetBundleManifestObject;
        set => AssetBundleManifestObject = value;
    }

    /// <summary>Whether the start has an answer to its request for that.</summary>
    public static bool isManifestDone
    {
        get => Now.Settings.IsManifestDone;
        set => Now.Settings.IsManifestDone = value;
    }

    public static float loadTimeThreshold
    {
        get => Now.Settings.LoadTimeThreshold;
        set => Now.Settings.LoadTimeThreshold = value;
    }

    /// <summary>Every bundle comes from the package, since the server's list is the package's own.</summary>
    public static bool isLocal
    {
        get => Now.Settings.IsLocal;
        set => Now.Settings.IsLocal = value;
    }

    /// <summary>For those who develop the game: there may be another list, and downloads aren't kept.</summary>
    public static bool Is_RWing
    {
        get => Now.Settings.IsDevelopment;
        set => Now.Settings.IsDevelopment = value;
    }

    /// <summary>No server is asked for anything: the package has it all.</summary>
    public static bool s_IsLocalRWing
    {
        get => Now.Settings.IsWithoutServers;
        set => Now.Settings.IsWithoutServers = value;
    }

    /// <summary>How often the bundles are looked after in a frame.</summary>
    public static int UPDATE_NUM
    {
        get => Now.Settings.ChecksInFrame;
        set => Now.Settings.ChecksInFrame = value;
    }

    /// <summary>Seconds from one search for lost bundles to the next.</summary>
    public static int CHECK_FAKE_AB_SEC
    {
        get => Now.Settings.LostSearchInterval;
        set => Now.Settings.LostSearchInterval = value;
    }

    /// <summary>Whether bundles that are asked for by their address are never kept.</summary>
    public static bool ENABLE_ASSETBUNDLE_PACKAGEASSETS_UPDATE
    {
        get => Now.Settings.KeepsNoRequested;
        set => Now.Settings.KeepsNoRequested = value;
    }

    /// <summary>Whether bundles that come in from elsewhere are marked as those of a mini-game program.</summary>
    public static bool ENABLE_MINIAPP_ASSETBUNDLE
    {
        get => Now.Settings.MarksMiniApps;
        set => Now.Settings.MarksMiniApps = value;
    }

    /// <summary>The file that tells where the servers are. Any other name than "update.json" marks it as encrypted.</summary>
    public static string UPDATE_CONFIG
    {
        get => Now.Settings.UpdateFile;
        set => Now.Settings.UpdateFile = value;
    }

    public static string REQ_URL_CONFIG
    {
        get => Now.Settings.RequestFile;
        set => Now.Settings.RequestFile = value;
    }

    /// <summary>What the servers say of themselves, once it is known.</summary>
    public static string? serverUpdateJson
    {
        get => Now.Settings.ServerUpdate;
        set => Now.Settings.ServerUpdate = value;
    }

    public static Action<string, object?>? on_event
    {
        get => Now.Settings.Heard;
        set => Now.Settings.Heard = value;
    }

    /// <summary>For scripts to set; the manager has its own way to check its answers.</summary>
    public static Action<string, object?>? CheckCallback
    {
        get => Now.Settings.Called;
        set => Now.Settings.Called = value;
    }

    /// <summary>Told when the download of a bundle begins.</summary>
    public static Action<string>? OnTryLoad
    {
        get => Now.Settings.DownloadBegins;
        set => Now.Settings.DownloadBegins = value;
    }

    /// <inheritdoc cref="BundleDownloads.TimeLimit"/>
    public static int CONST_MAX_TIME_OUT
    {
        get => Now.Downloads.TimeLimit;
        set => Now.Downloads.TimeLimit = value;
    }

    /// <inheritdoc cref="BundleDownloads.IsDirect"/>
    public static bool s_IsEnableHttpsocket2Reweb
    {
        get => Now.Downloads.IsDirect;
        set => Now.Downloads.IsDirect = value;
    }

    /// <inheritdoc cref="ReleasedBundles.LeastMemory"/>
    public static int MEM_UNLOAD_SIZE
    {
        get => Now.Released.LeastMemory;
        set => Now.Released.LeastMemory = value;
    }

    /// <inheritdoc cref="ReleasedBundles.LeastCount"/>
    public static int MEM_UNLOAD_COUNT
    {
        get => Now.Released.LeastCount;
        set => Now.Released.LeastCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.ClosedPercent"/>
    public static int DEFAULT_UNLOAD_PERCENT
    {
        get => Now.Released.ClosedPercent;
        set => Now.Released.ClosedPercent = value;
    }

    public static int TRIM_UNLOAD_COUNT_MIN
    {
        get => Now.Released.LeastTrimCount;
        set => Now.Released.LeastTrimCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.TrimCount"/>
    public static int TRIM_UNLOAD_COUNT
    {
        get => Now.Released.TrimCount;
        set => Now.Released.TrimCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.GoTogether"/>
    public static bool MAJOR_UNLOAD_TYPE
    {
        get => Now.Released.GoTogether;
        set => Now.Released.GoTogether = value;
    }

    /// <inheritdoc cref="LoadedBundles.Variants"/>
    public static string[] Variants
    {
        get => Now.Loaded.Variants;
        set => Now.Loaded.Variants = value;
    }

    public static string[] m_Variants
    {
        get => Variants;
        set => Variants = value;
    }
}
