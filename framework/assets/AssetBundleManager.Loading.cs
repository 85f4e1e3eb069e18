using Engine;

namespace War.Base;

// Bundles are asked for, loaded, handed over and released.
public sealed partial class AssetBundleManager
{
    /// <summary>The bundle of a folder whose assets have none of their own.</summary>
    internal const string SharedBundle = "shared";

    public static Dictionary<string, LoadedAssetBundle> GetLoadedAssetBundles() => Now.Loaded.All;

    /// <summary>What is known of a bundle that was asked for, be it by the name of an asset that has none of its own.</summary>
    public static LoadedAssetBundle? GetLoadState(string name) =>
        Now.Loaded.All.GetValueOrDefault(name) ?? Now.Loaded.All.GetValueOrDefault(LoadedBundles.NameFor(name));

    public static int Count() => Now.Loaded.All.Count;

    public static bool IsIdle() => Now.Loaded.Loading.Count == 0;

    public static bool IsBundleToLoading(string name) => Now.Loaded.Loading.Exists(bundle => bundle.Name == name);

    public static bool IsBundleToUnLoad(string name) => Now.Released.Has(name);

    /// <summary>Hands over one asset of a bundle: the main one, unless another is named.</summary>
    public static void LoadAssetAsync(string bundle, string? assetName, Type? type, Action<object?>? callback, bool isLoadingAssetBundleManifest = false) =>
        AskInTime(bundle, new LoadConfig(callback, LoadConfig.SINGLE, assetName), isLoadingAssetBundleManifest);

    public static void LoadAssetBundleLoadAllAssetsAsync(string bundle, Action<object?>? callback) =>
        AskInTime(bundle, new LoadConfig(callback, LoadConfig.ALL), isLoadingAssetBundleManifest: false);

    public static AssetBundleLoadOperation LoadLevelAsync(string bundle, string? levelName, bool isAdditive)
    {
        var operation = new AssetBundleLoadLevelOperation(bundle, levelName, isAdditive);
        if (AssetBundleManifestObject == null)
            Now.Requests.Delay(() => Begin(operation));
        else
            Begin(operation);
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

    /// <summary>Needs a bundle once more.</summary>
    /// <returns>Whether it is in memory already, with all that it depends on.</returns>
    public static bool LoadAssetBundle(string name, bool isLoadingAssetBundleManifest)
    {
        if (isLoadingAssetBundleManifest)
            return LoadAssetBundleInternal(name, isLoadingAssetBundleManifest);

        name = LoadedBundles.NameFor(name);
        return LoadAssetBundleInternal(name) & LoadDependencies(name);
    }

    /// <inheritdoc cref="LoadedBundles.BestVariantOf"/>
    public static string RemapVariantName(string name) => Now.Loaded.BestVariantOf(name);

    /// <inheritdoc cref="LoadedBundles.Load"/>
    public static bool LoadAssetBundleInternal(string name, bool isLoadingAssetBundleManifest = false) =>
        Now.Loaded.Load(name, isLoadingAssetBundleManifest);

    /// <inheritdoc cref="LoadedBundles.LoadNeeds"/>
    public static bool LoadDependencies(string name) => Now.Loaded.LoadNeeds(name);

    /// <summary>A bundle whose dependencies are known to the manager.</summary>
    /// <param name="error">Why it, or one that it depends on, can't be had.</param>
    /// <param name="checkAB">Whether they must be in memory.</param>
    public static LoadedAssetBundle? GetLoadedAssetBundle(string name, out string? error, bool checkAB)
    {
        name = LoadedBundles.NameFor(name);
        error = Now.Loaded.FindError(name);
        return error == null ? Now.Loaded.Find(name, checkAB) : null;
    }

    /// <inheritdoc cref="LoadedBundles.FindMissing"/>
    public static List<string> CheckLoadDependencies(string name) => Now.Loaded.FindMissing(name);

    /// <inheritdoc cref="LoadedBundles.ReceiveAll"/>
    public static void CheckBundleToLoad() => Now.Loaded.ReceiveAll();

    /// <summary>Answers those whose bundles are there.</summary>
    public static void CheckBundleToCallBack() => Now.Requests.AnswerAll(Now.Loaded);

    /// <summary>Takes over a bundle that was loaded elsewhere.</summary>
    public static void AddLoadedAssetBundle(string name, string hashStr, Bundle bundle) => Now.Loaded.Add(name, hashRemote?[name] ?? hashStr, bundle);

    /// <summary>Loads bundles again that somebody needs but that were closed behind the manager's back.</summary>
    public static void CheckFakeBundle() => Now.Loaded.FindLost();

    /// <inheritdoc cref="LoadedBundles.FindLostAmong"/>
    public static void CheckFakeBundleBatch(int batchSize) => Now.Loaded.FindLostAmong(batchSize, hashRemote ?? hashPackageAssets);

    /// <summary>Begins to open a bundle that a script has brought, unless it is being opened already.</summary>
    public static Task<Bundle?> LoadFromMemoryAsync(LoadedAssetBundle la, byte[] bytes, uint crc)
    {
        if (la.m_AssetBundleRequest != null)
            Log.Error("BundleCreateRequest exist-LoadFromMemoryAsync:" + la.Name);
        return la.m_AssetBundleRequest ??= Bundle.OpenAsync(bytes, crc);
    }

    /// <param name="offset">At which byte of the file the bundle begins.</param>
    /// <inheritdoc cref="LoadFromMemoryAsync"/>
    public static Task<Bundle?> LoadFromFileAsync(LoadedAssetBundle la, string path, uint crc, ulong offset)
    {
        if (la.m_AssetBundleRequest != null)
            Log.Warning("BundleCreateRequest exist-LoadFromFileAsync:" + la.Name);
        return la.m_AssetBundleRequest ??= Bundle.OpenAsync(path, (long)offset, crc);
    }

    /// <summary>Takes back one load of a bundle.</summary>
    /// <param name="unloadAllLoadedObjects">Makes no difference: what was loaded from a bundle always goes with it.</param>
    public static void UnloadAssetBundle(string name, bool unloadAllLoadedObjects)
    {
        if (string.IsNullOrEmpty(name))
        {
            SceneObjectPool.PrintError("UnloadAssetBundle null assetBundleName");
            return;
        }

        if (AssetBundleManifestObject == null && GetLoadState(name) == null)
        {
            Now.Requests.Delay(() => UnloadAssetBundle(name, unloadAllLoadedObjects));
            return;
        }

        name = LoadedBundles.NameFor(name);
        UnloadAssetBundleInternal(name, unloadAllLoadedObjects, isMajor: true);
        UnloadDependencies(Now.Loaded.Needs.KnownOf(name), unloadAllLoadedObjects);
    }

    public static void UnloadDependencies(string[] deps, bool unloadAllLoadedObjects)
    {
        foreach (var dependency in deps)
            UnloadAssetBundleInternal(dependency, unloadAllLoadedObjects, isMajor: false);
    }

    public static void UnloadAssetBundleInternal(string name, bool unloadAllLoadedObjects, bool isMajor)
    {
        if (GetLoadState(name) is { } bundle)
            Now.Released.Release(bundle, isMajor);
    }

    public static bool IsLowMem() => GetAvailMemory() < MEM_UNLOAD_SIZE;

    /// <summary>In megabytes.</summary>
    public static long GetAvailMemory() => Device.FreeMemory;

    /// <inheritdoc cref="ReleasedBundles.Close"/>
    public static void UnloadAllUnusedBundle(int percent) => Now.Released.Close(percent, Now.Loaded);

    /// <inheritdoc cref="ReleasedBundles.CloseOne"/>
    public static void UnloadOneBundle(LoadedAssetBundle bundle) => ReleasedBundles.CloseOne(bundle, Now.Loaded);

    /// <summary>Closes a bundle that nobody needs, neither by itself nor for another, with what only it needed.</summary>
    public static void UnloadMainBundle(LoadedAssetBundle? bundle)
    {
        if (bundle is { IsMem: true, m_ReferencedCount: < 1 } && !Now.Loaded.IsNeeded(bundle.Name))
            ReleasedBundles.CloseWithNeeds(bundle, Now.Loaded);
    }

    /// <summary>Now and then, closes released bundles if memory is short.</summary>
    public static void CheckRemoveBundle() => Now.Released.Check();

    /// <inheritdoc cref="ReleasedBundles.Trim"/>
    public static void TrimBundleToUnLoad() => Now.Released.Trim();

    /// <summary>Forgets all bundles. Who still waits for one gets none.</summary>
    public static void ClearMGRCollection()
    {
        Now.Loaded.Clear();
        Now.Released.Clear();
        Now.Downloads.Clear();
        Now.Requests.Refuse();
    }

    /// <summary>For a client that runs without bundles: counts a load.</summary>
    public static void SimulateLoadBundle(string name)
    {
        if (GetLoadState(name) is { } bundle)
            bundle.m_ReferencedCount++;
        else
            Now.Loaded.All[name] = new LoadedAssetBundle(new CachedAssetBundle(name, ""), false);
    }

    public static void SimulateUnloadBundle(string name)
    {
        if (string.IsNullOrEmpty(name) || Count() == 0)
            return;

        if (GetLoadState(name) is not { } bundle)
            SceneObjectPool.PrintError("存在多次释放的隐患：" + name);
        else if (--bundle.m_ReferencedCount <= 0)
            Now.Loaded.All.Remove(name);
    }

    private static void Begin(AssetBundleLoadLevelOperation operation)
    {
        operation.m_AssetBundleName = LoadedBundles.NameFor(operation.m_AssetBundleName);
        LoadAssetBundle(operation.m_AssetBundleName, isLoadingAssetBundleManifest: false);
        Now.Requests.Add(operation);
    }

    /// <summary>What is asked for before the start is over is served then.</summary>
    private static void AskInTime(string path, LoadConfig config, bool isLoadingAssetBundleManifest)
    {
        if (isLoadingAssetBundleManifest || AssetBundleManifestObject != null)
            Ask(path, config, isLoadingAssetBundleManifest);
        else
            Now.Requests.Delay(() => Ask(path, config, isLoadingAssetBundleManifest));
    }

    private static void Ask(string path, LoadConfig config, bool isLoadingAssetBundleManifest)
    {
        var name = isLoadingAssetBundleManifest ? path : LoadedBundles.NameFor(path);
        LoadAssetBundle(name, isLoadingAssetBundleManifest);
        var isShared = name != path && name.EndsWith('/' + SharedBundle, StringComparison.Ordinal);
        Now.Requests.Add(name, isShared ? config.ForOne(path) : config);
    }
}
