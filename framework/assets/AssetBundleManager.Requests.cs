namespace War.Base;

// Who waits for what, and the answers.
public sealed partial class AssetBundleManager
{
    private static readonly Dictionary<string, Queue<LoadConfig>> waiting = [];
    private static readonly List<string> asked = []; // bundles for which somebody waits
    private static readonly List<string> answering = [];
    private static readonly List<AssetBundleLoadOperation> operations = [];

    /// <summary>Hands over one asset of a bundle: the main one, unless another is named.</summary>
    public static void LoadAssetAsync(string bundle, string? assetName, Type? type, Action<object?>? callback, bool isLoadingAssetBundleManifest = false) =>
        Ask(bundle, new LoadConfig(callback, LoadConfig.SINGLE, assetName), isLoadingAssetBundleManifest);

    public static void LoadAssetBundleLoadAllAssetsAsync(string bundle, Action<object?>? callback) =>
        Ask(bundle, new LoadConfig(callback, LoadConfig.ALL), isLoadingAssetBundleManifest: false);

    public static AssetBundleLoadOperation LoadLevelAsync(string bundle, string? levelName, bool isAdditive)
    {
        bundle = FindBundle(bundle);
        LoadAssetBundle(bundle, isLoadingAssetBundleManifest: false);
        var operation = new AssetBundleLoadLevelOperation(bundle, levelName, isAdditive);
        operations.Add(operation);
        return operation;
    }

    /// <summary>What a bundle's asset was loaded as, or null.</summary>
    /// <param name="asset">Puts this in its place, if given.</param>
    public static object? GetAssets(string bundle, object? asset, string? assetName)
    {
        if (GetLoadState(bundle) is not { IsMem: true } loaded)
            return asset;
        if (asset != null)
            loaded.Keep(assetName ?? "", asset);
        return loaded.FindLoaded(assetName ?? "");
    }

    /// <summary>For a client that runs without bundles: counts a load.</summary>
    public static void SimulateLoadBundle(string name)
    {
        if (loadedBundles.TryGetValue(name, out var bundle))
            bundle.m_ReferencedCount++;
        else
            loadedBundles[name] = new LoadedAssetBundle(new CachedAssetBundle(name, ""), false);
    }

    public static void SimulateUnloadBundle(string name)
    {
        if (string.IsNullOrEmpty(name) || loadedBundles.Count == 0)
            return;

        if (!loadedBundles.TryGetValue(name, out var bundle))
            SceneObjectPool.PrintError("存在多次释放的隐患：" + name);
        else if (--bundle.m_ReferencedCount <= 0)
            loadedBundles.Remove(name);
    }

    public static int Count() => loadedBundles.Count;

    private static void Ask(string path, LoadConfig config, bool isLoadingAssetBundleManifest)
    {
        var name = isLoadingAssetBundleManifest ? path : FindBundle(path);
        LoadAssetBundle(name, isLoadingAssetBundleManifest);
        if (name != path && name.EndsWith('/' + SharedBundle, StringComparison.Ordinal))
            config = config.ForOne(path);

        if (!waiting.TryGetValue(name, out var queue))
            waiting[name] = queue = [];
        queue.Enqueue(config);
        if (!asked.Contains(name))
            asked.Add(name);
    }

    private static void CheckOperations()
    {
        for (var i = operations.Count - 1; i >= 0; i--)
            if (!operations[i].Update())
                operations.RemoveAt(i);
    }

    private static void CheckBundleToCallBack()
    {
        if (asked.Count == 0)
            return;

        answering.Clear();
        answering.AddRange(asked); // callbacks ask for more
        foreach (var name in answering)
        {
            if (!waiting.TryGetValue(name, out var queue))
                return; // a callback has ended it all

            Answer(name, queue);
            if (queue.Count == 0)
                asked.Remove(name);
        }
    }

    /// <summary>Answers those who wait for a bundle in the order in which they asked, as far as their assets are there.</summary>
    private static void Answer(string name, Queue<LoadConfig> queue)
    {
        var bundle = loadedBundles.GetValueOrDefault(name);
        if (bundle?.m_ReferencedCount < 1)
            queue.Clear(); // it was released before it came

        var hasFailed = bundle == null || FindError(name) != null;
        if (!hasFailed && !IsComplete(name))
            return;

        if (!hasFailed)
            foreach (var config in queue)
                bundle!.LoadAsset(config); // all at once

        while (queue.TryPeek(out var config))
        {
            var asset = hasFailed ? null : bundle!.Find(config);
            if (asset?.IsCompleted == false)
                return;

            queue.Dequeue();
            Call(name, config, asset?.IsCompletedSuccessfully == true ? asset.GetAwaiter().GetResult() : null);
            if (bundle?.m_ReferencedCount < 1)
                queue.Clear(); // the callback was the last to need it
        }
    }

    private static void Call(string name, LoadConfig config, object? asset)
    {
        try
        {
            config.Call(asset);
        }
        catch (Exception error) // the callbacks are others' code, and the next one must still run
        {
            SceneObjectPool.PrintError($"{name}|{error}");
            Track("asset_callback_error", ("asset_name", name), ("err", error.Message));
        }
    }
}
