using Engine;
using War.Common;

namespace War.Base;

/// <summary>Brings bundles from the servers.</summary>
internal sealed class BundleDownloads
{
    /// <summary>Those who wait for background downloads: they get what went wrong, or null.</summary>
    private readonly Dictionary<string, TaskCompletionSource<(string? Error, bool IsFinal)>> waiting = [];

    public static BundleDownloads Now => Statics<BundleDownloads>.Now;

    public static float RetryPause => Device.Network != NetworkKind.None ? 3 : 10;

    public Dictionary<int, float> NextTries { get; set; } = [];

    /// <summary>In seconds.</summary>
    public int TimeLimit { get; set; } = 40;

    /// <summary>Whether bundles are downloaded again by a plain request instead of the background downloads.</summary>
    public bool IsDirect { get; set; }

    public static async Task Pause(float seconds)
    {
        for (var end = Time.RealNow + seconds; Time.RealNow < end;)
            await Task.Yield(); // to the next frame
    }

    public static void TellRetry(LoadedAssetBundle bundle, string error)
    {
        Log.Error($"{Time.RealNow} ReWebLoad:{bundle.Name},{error}");
        var url = AddressOf(bundle.Name);
        GameEvents.Track("repeat_load", ("asset_name", $"{bundle.Name}:{url}"), ("error", error), ("system_memory_size", Device.Memory));
    }

    /// <summary>
    /// Fetches a bundle for as long as somebody needs it, each time from the next server, since the network may come back.
    /// Only when all of them have nothing right to give, there is no use in going on.
    /// </summary>
    public async Task<Bundle?> Fetch(LoadedAssetBundle bundle)
    {
        bundle.IsFromServer = true;
        var servers = BundleServers.Now;
        var turn = ++bundle.Fetches;
        for (var refusals = 0; bundle.m_ReferencedCount > 0 && turn == bundle.Fetches;)
        {
            var isPlain = !AssetBundleManager.IsEncryptType(bundle.Name);
            var (opened, error, isFinal) = await TakeAhead(bundle.Name) is { } stored ? await Open(bundle, stored, isPlain)
                : isPlain && !IsDirect ? await FetchInBackground(bundle)
                : await FetchDirectly(bundle, isPlain);
            if (opened != null)
                return opened;
            if (turn != bundle.Fetches || (isFinal && ++refusals >= AssetBundleManager.MAX_REWEB_URL_TIMES * Math.Max(1, servers.Urls?.Length ?? 1)))
                return null;

            servers.GoOn(AssetBundleManager.GetEncryAssetBundleName(bundle.Name));
            TellRetry(bundle, error);
            await Pause(RetryPause);
        }

        if (turn == bundle.Fetches)
            bundle.IsFromServer = false; // it wasn't needed any more, but may be by now
        return null;
    }

    /// <summary>Begins the background download of a bundle, or finds the one that runs.</summary>
    /// <param name="isForced">Whether a bundle is fetched that is there already.</param>
    /// <returns>The number of its task; 0 if there is nothing to download.</returns>
    public static uint Begin(LoadedAssetBundle bundle, bool isForced)
    {
        var manager = BgDownloadMgr.Instance;
        if (manager.IsRunning(bundle.Name))
            return bundle.m_bgId = manager.GetTask(bundle.Name);

        var task = manager.RequestObj(bundle.Name, isForced);
        bundle.m_bgId = task?.Taskid ?? 0;
        task?.Start();
        return bundle.m_bgId;
    }

    /// <summary>Listens to the background downloads, once.</summary>
    public void Listen()
    {
        var manager = BgDownloadMgr.Instance;
        manager.UnRegisterDownloadFinishHandler(Finish);
        manager.UnRegisterDownloadErrorHandler(Fail);
        manager.UnRegisterDownloadCancleHandler(Cancel);
        manager.RegisterDownloadFinishHandler(Finish);
        manager.RegisterDownloadErrorHandler(Fail);
        manager.RegisterDownloadCancleHandler(Cancel);
        BgDownloadFileMgr.InitCachingFileMgr();
    }

    public void Finish(string name) => End(name, null, isFinal: false);

    public void Fail(string name, string url, int code, string description) =>
        End(name, $"{url}{code}{description}", isFinal: code == BgDownloadMgr.WrongAnswer || (code == (int)WEB_REQ_CODE.HttpError && description.Contains(":4")));

    public void Cancel(string name)
    {
        if (BgDownloadMgr.Instance.GetTask(name) != 0)
            return; // somebody has only asked once more

        if (ResourceLists.Now.Caching?[name] is { Length: > 0 })
            Finish(name);
        else
            End(name, "cancelled", isFinal: true);
    }

    public void Clear() => waiting.Clear();

    private void End(string name, string? error, bool isFinal)
    {
        if (waiting.Remove(name, out var end))
            end.SetResult((error, isFinal));
    }

    /// <summary>What scripts have asked for before it was needed, if it came and is right.</summary>
    private static async Task<byte[]?> TakeAhead(string name)
    {
        var url = AddressOf(name);
        if (url == null || !PreposeWebRequestBox.Enabled || !PreposeWebRequestBox.Pop(url, out var sent))
            return null;

        using (sent)
        {
            await sent.Done;
            return sent.Error == null ? await Worker.Run(() => ReadAhead(name, sent.Bytes)) : null;
        }
    }

    /// <param name="came">Nothing, if an earlier run had asked ahead already: then it is in the cache.</param>
    private static byte[]? ReadAhead(string name, byte[] came)
    {
        if (came.Length == 0 && BundleCache.Find(name, ResourceLists.Now.Remote?[name] ?? "") is { } kept)
            came = FileEd.LoadBytes(kept) ?? [];
        return ResourceLists.Now.IsAsListed(name, came) ? came : null;
    }

    private async Task<(Bundle? Bundle, string Error, bool IsFinal)> FetchDirectly(LoadedAssetBundle bundle, bool isPlain)
    {
        var name = bundle.Name;
        if (AddressOf(name) is not { } url)
            return (null, "download url is null", true);

        using var load = AssetBundleManager.makeWebLoadPure(url, TimeLimit);
        bundle.m_cWebLoad = load;
        await load.Done;
        if (bundle.m_cWebLoad == load)
            bundle.m_cWebLoad = null;
        if (load.error != null)
            return (null, load.error, load.IsRefused);

        var stored = load.bytes;
        if (!await Worker.Run(() => ResourceLists.Now.IsAsListed(name, stored)))
            return (null, "The server has another file than its list says.", true);

        return await Open(bundle, stored, isPlain);
    }

    /// <summary>Opens what has come, and keeps it.</summary>
    private static async Task<(Bundle? Bundle, string Error, bool IsFinal)> Open(LoadedAssetBundle bundle, byte[] stored, bool isPlain)
    {
        var name = bundle.Name;
        var path = PlaceOf(name);
        var crc = BundleSources.SumOf(ResourceLists.Now.Remote, name);
        var opened = isPlain
            ? await Bundle.OpenAsync(stored, crc)
            : await BundleSources.Decrypt(bundle, new EncryptResourceLoader(name, path, true, false) { bytes = stored }, crc);
        if (opened != null && !BundleSettings.Now.IsDevelopment)
            Keep(name, stored);
        return (opened, "This is no bundle.", true);
    }

    /// <summary>What doesn't go through the background downloads is kept as it came, with a list of its own.</summary>
    private static void Keep(string name, byte[] stored)
    {
        var path = PlaceOf(name);
        try
        {
            BundleFiles.Write(path, stored);
            ResourceLists.Now.NoteSaved(name);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            LogDebug.LogError($"CheckSaveFile fail url:{path},assetBundleName:{name} error:{error.Message}");
        }
    }

    private static string? AddressOf(string name) => AssetBundleManager.GetResUrlOffset(AssetBundleManager.GetEncryAssetBundleName(name));

    private static string PlaceOf(string name) => AssetBundleManager.GetEncryPath(AssetBundleManager.BaseDownloadingPath + name, false, name);

    private async Task<(Bundle? Bundle, string Error, bool IsFinal)> FetchInBackground(LoadedAssetBundle bundle)
    {
        var name = bundle.Name;
        if (!waiting.TryGetValue(name, out var end))
            waiting[name] = end = new TaskCompletionSource<(string? Error, bool IsFinal)>();
        var crc = BundleSources.SumOf(ResourceLists.Now.Remote, name);
        Begin(bundle, isForced: true);
        var (error, isFinal) = await end.Task;
        bundle.m_bgId = 0;
        var opened = error == null ? await Bundle.OpenAsync(BgDownloadFileMgr.GetNewCachingDataPath(name), 0, crc) : null;
        return (opened, error ?? "This is no bundle.", isFinal || error == null);
    }
}
