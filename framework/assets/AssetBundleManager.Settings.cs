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
        get => state.Settings.Manifest;
        set => state.Settings.Manifest = value;
    }

    public static float loadTimeThreshold
    {
        get => state.Settings.LoadTimeThreshold;
        set => state.Settings.LoadTimeThreshold = value;
    }

    /// <summary>Every bundle comes from the package, since the server's list is the package's own.</summary>
    public static bool isLocal
    {
        get => state.Settings.IsLocal;
        set => state.Settings.IsLocal = value;
    }

    /// <summary>For those who develop the game: there may be another list, and downloads aren't kept.</summary>
    public static bool Is_RWing
    {
        get => state.Settings.IsDevelopment;
        set => state.Settings.IsDevelopment = value;
    }

    /// <summary>No server is asked for anything: the package has it all.</summary>
    public static bool s_IsLocalRWing
    {
        get => state.Settings.IsWithoutServers;
        set => state.Settings.IsWithoutServers = value;
    }

    /// <summary>How often the bundles are looked after in a frame.</summary>
    public static int UPDATE_NUM
    {
        get => state.Settings.ChecksInFrame;
        set => state.Settings.ChecksInFrame = value;
    }

    /// <summary>Seconds from one search for lost bundles to the next.</summary>
    public static int CHECK_FAKE_AB_SEC
    {
        get => state.Settings.LostSearchInterval;
        set => state.Settings.LostSearchInterval = value;
    }

    /// <summary>Whether bundles that are asked for by their address are never kept.</summary>
    public static bool ENABLE_ASSETBUNDLE_PACKAGEASSETS_UPDATE
    {
        get => state.Settings.KeepsNoRequested;
        set => state.Settings.KeepsNoRequested = value;
    }

    /// <summary>Whether bundles that come in from elsewhere are marked as those of a mini-game program.</summary>
    public static bool ENABLE_MINIAPP_ASSETBUNDLE
    {
        get => state.Settings.MarksMiniApps;
        set => state.Settings.MarksMiniApps = value;
    }

    /// <summary>The file that tells where the servers are. Any other name than "update.json" marks it as encrypted.</summary>
    public static string UPDATE_CONFIG
    {
        get => state.Settings.UpdateFile;
        set => state.Settings.UpdateFile = value;
    }

    public static string REQ_URL_CONFIG
    {
        get => state.Settings.RequestFile;
        set => state.Settings.RequestFile = value;
    }

    /// <summary>What the servers say of themselves, once it is known.</summary>
    public static string? serverUpdateJson
    {
        get => state.Settings.ServerUpdate;
        set => state.Settings.ServerUpdate = value;
    }

    public static Action<string, object?>? on_event
    {
        get => state.Settings.Heard;
        set => state.Settings.Heard = value;
    }

    /// <summary>Told when the download of a bundle begins.</summary>
    public static Action<string>? OnTryLoad
    {
        get => state.Settings.DownloadBegins;
        set => state.Settings.DownloadBegins = value;
    }

    /// <inheritdoc cref="BundleDownloads.TimeLimit"/>
    public static int CONST_MAX_TIME_OUT
    {
        get => state.Downloads.TimeLimit;
        set => state.Downloads.TimeLimit = value;
    }

    /// <inheritdoc cref="BundleDownloads.IsDirect"/>
    public static bool s_IsEnableHttpsocket2Reweb
    {
        get => state.Downloads.IsDirect;
        set => state.Downloads.IsDirect = value;
    }

    /// <inheritdoc cref="ReleasedBundles.LeastMemory"/>
    public static int MEM_UNLOAD_SIZE
    {
        get => state.Released.LeastMemory;
        set => state.Released.LeastMemory = value;
    }

    /// <inheritdoc cref="ReleasedBundles.LeastCount"/>
    public static int MEM_UNLOAD_COUNT
    {
        get => state.Released.LeastCount;
        set => state.Released.LeastCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.ClosedPercent"/>
    public static int DEFAULT_UNLOAD_PERCENT
    {
        get => state.Released.ClosedPercent;
        set => state.Released.ClosedPercent = value;
    }

    public static int TRIM_UNLOAD_COUNT_MIN
    {
        get => state.Released.LeastTrimCount;
        set => state.Released.LeastTrimCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.TrimCount"/>
    public static int TRIM_UNLOAD_COUNT
    {
        get => state.Released.TrimCount;
        set => state.Released.TrimCount = value;
    }

    /// <inheritdoc cref="ReleasedBundles.GoTogether"/>
    public static bool MAJOR_UNLOAD_TYPE
    {
        get => state.Released.GoTogether;
        set => state.Released.GoTogether = value;
    }

    /// <inheritdoc cref="LoadedBundles.Variants"/>
    public static string[] Variants
    {
        get => state.Loaded.Variants;
        set => state.Loaded.Variants = value;
    }
}
