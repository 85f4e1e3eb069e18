using System.Text.Json;
using Engine;
using War.Script;

namespace War.Base;

/// <summary>
/// Where scripts and framework ask for assets, by the name of the bundle. Each load is balanced by one call of
/// <see cref="UnloadAssetBundle"/>. Results come in a later frame; what can't be had comes as null.
/// </summary>
public class AssetLoader : BaseLoader
{
    public delegate void TrackEventHandler(string eventName, string properties);

    /// <summary>Of all work beside the frame.</summary>
    public ThreadPriority m_BackgroundLoadingPriority = ThreadPriority.Normal;

    private const int WebTimeLimit = 8;
    private const int WebRetries = 3;

    public static TrackEventHandler? trackEvent
    {
        get => Now.Counter;
        set => Now.Counter = value;
    }

    /// <summary>The one in the scene, or null.</summary>
    public static AssetLoader? ms_Instance => Now.Loader;

    /// <summary>Whether bundles can be loaded.</summary>
    public static bool IsReady => Now.IsReady;

    public static bool PrintAB => ms_Instance != null && ms_Instance.bPrintAB;

    private static State Now => Statics<State>.Now;

    /// <param name="assetName">Which asset of the bundle, by the name of its file; null or "" for the main one.</param>
    public static void LoadAssetAsync(string assetBundleName, string? assetName, Action<object?>? callback) =>
        AssetBundleManager.LoadAssetAsync(assetBundleName, assetName, typeof(EngineObject), callback);

    /// <param name="callback">Gets an array of all assets in the bundle.</param>
    public static void LoadAssetBundleLoadAllAssetsAsync(string assetBundleName, Action<object?>? callback) =>
        AssetBundleManager.LoadAssetBundleLoadAllAssetsAsync(assetBundleName, callback);

    /// <param name="levelName">The bundle's first scene, if it is null or "".</param>
    /// <param name="completeCallback">Called when the scene has been loaded, or can't be.</param>
    public static void LoadLevelAsync(string assetBundleName, string? levelName, bool isAdditive, Action? completeCallback)
    {
        if (ms_Instance == null)
            throw new InvalidOperationException("There is no AssetLoader in the scene. Scenes can be loaded once there is one.");

        ms_Instance.StartRoutine(LoadLevelProxy(assetBundleName, levelName, isAdditive, completeCallback));
    }

    public static IEnumerator<Wait> LoadLevelProxy(string assetBundleName, string? levelName, bool isAdditive, Action? completeCallback)
    {
        yield return Wait.For(ms_Instance!.StartRoutine(ms_Instance.LoadLevel(assetBundleName, levelName, isAdditive)));
        completeCallback?.Invoke();
    }

    /// <summary>Fetches a bundle from any address. To unload it is the caller's business.</summary>
    public static void LoadAssetBundleWebRes(string url, Action<Bundle?>? cb) => _ = FetchBundle(url, cb, null, null);

    /// <summary>As above; the bundle is kept, and fetched only if that version isn't there.</summary>
    public static void LoadAssetCachedBundleWebRes(string url, string? abName, string? hash, Action<Bundle?>? cb) => _ = FetchBundle(url, cb, abName, hash);

    /// <param name="cb">Gets null if there is nothing at the address.</param>
    public static void LoadAssetBundleWebByte(string url, Action<byte[]?>? cb) => _ = FetchBytes(url, cb);

    public static IEnumerator<Wait> LoadAssetBundleWebRequest(string url, Action<Bundle?>? cb, string? abName, string? hash)
    {
        yield return Wait.For(FetchBundle(url, cb, abName, hash));
    }

    public static IEnumerator<Wait> LoadByteWebRequest(string url, Action<byte[]?>? cb)
    {
        yield return Wait.For(FetchBytes(url, cb));
    }

    public static void UnloadAssetBundle(string assetBundleName, bool unloadAllLoadedObjects = false) =>
        AssetBundleManager.UnloadAssetBundle(assetBundleName, unloadAllLoadedObjects);

    protected override void OnCreate()
    {
        Now.IsReady = false;
        Now.Loader = this;
        Worker.Priority = m_BackgroundLoadingPriority;
    }

    protected override void OnStart() => StartRoutine(Begin());

    protected override void OnDestroy()
    {
        if (ms_Instance != this)
            return;

        Now.Loader = null;
        Now.IsReady = false;
    }

    /// <summary>Tries until there is a manifest, each time with the next server.</summary>
    private IEnumerator<Wait> Begin()
    {
        var startTime = Time.Now;
        var loopTimes = 0;
        while (!IsReady)
        {
            yield return Wait.For(StartRoutine(Initialize()));
            loopTimes++;
            Now.IsReady = AssetBundleManager.AssetBundleManifestObject != null;
            if (IsReady)
                break;

            StartTrouble.TellMissingManifest();
            AssetBundleManager.NEXT_DNS();
            yield return Wait.Seconds(1);
        }

        StartTrouble.Hide();
        trackEvent?.Invoke("abm_initialize_end", JsonSerializer.Serialize(new { since_start_time = Time.Now, consume = Time.Now - startTime, loop_times = loopTimes }));
        Log.Warning($"cost time,manifest加载完成{Time.RealNow}");
    }

    private static async Task FetchBundle(string url, Action<Bundle?>? cb, string? abName, string? hash)
    {
        Bundle? bundle = null;
        if (string.IsNullOrEmpty(url))
            LogDebug.LogError("LoadAssetBundleWebRequest url is null !!!!!!!");
        else
            bundle = await TryFetch(url, abName, hash);
        Guarded.Call(cb, bundle);
    }

    private static async Task<Bundle?> TryFetch(string url, string? abName, string? hash)
    {
        for (var i = 0; ; i++)
        {
            using var request = AssetBundleManager.GetAssetBundleHashRequest(url, abName, hash, WebTimeLimit);
            await request.Send();
            if (request.Error == null)
                return request.OpenBundle();

            if (i == WebRetries)
            {
                LogDebug.LogError("LoadAssetBundleWebRequest fail !!!");
                return null;
            }

            await BundleDownloads.Pause(1);
        }
    }

    private static async Task FetchBytes(string url, Action<byte[]?>? cb)
    {
        using var request = WebRequest.Get(url);
        await request.Send();
        Guarded.Call(cb, request.Error == null ? request.Bytes : null);
    }

    private sealed class State
    {
        public AssetLoader? Loader;
        public bool IsReady;
        public TrackEventHandler? Counter;
    }
}
