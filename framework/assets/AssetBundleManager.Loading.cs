using Engine;

namespace War.Base;

// Bundles are asked for, loaded, handed over and released.
public sealed partial class AssetBundleManager
{
    /// <summary>The bundle of a folder whose assets have none of their own.</summary>
    internal const string SharedBundle = "shared";

    public static Dictionary<string, LoadedAssetBundle> GetLoadedAssetBundles() => LoadedBundles.Now.All;

    /// <inheritdoc cref="LoadedBundles.StateOf"/>
    public static LoadedAssetBundle? GetLoadState(string name) => LoadedBundles.Now.StateOf(name);

    public static int Count() => LoadedBundles.Now.All.Count;

    public static bool IsIdle() => LoadedBundles.Now.Loading.Count == 0;

    public static bool IsBundleToLoading(string name) => LoadedBundles.Now.Loading.Exists(bundle => bundle.Name == name);

    public static bool IsBundleToUnLoad(string name) => ReleasedBundles.Now.Has(name);

    /// <summary>Hands over one asset of a bundle: the main one, unless another is named.</summary>
    public static void LoadAssetAsync(string bundle, string? assetName, Type? type, Action<object?>? callback, bool isLoadingAssetBundleManifest = false) =>
        BundleRequests.Now.Ask(bundle, new LoadConfig(callback, LoadConfig.SINGLE, assetName), isLoadingAssetBundleManifest);

    public static void LoadAssetBundleLoadAllAssetsAsync(string bundle, Action<object?>? callback) =>
        BundleRequests.Now.Ask(bundle, new LoadConfig(callback, LoadConfig.ALL));

    public static AssetBundleLoadOperation LoadLevelAsync(string bundle, string? levelName, bool isAdditive)
    {
        var operation = new AssetBundleLoadLevelOperation(bundle, levelName, isAdditive);
        BundleRequests.Now.Ask(operation);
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

        name = LoadedBundles.Now.NameFor(name);
        return LoadAssetBundleInternal(name) & LoadDependencies(name);
    }

    /// <inheritdoc cref="LoadedBundles.BestVariantOf"/>
    public static string RemapVariantName(string name) => LoadedBundles.Now.BestVariantOf(name);

    /// <inheritdoc cref="LoadedBundles.Load"/>
    public static bool LoadAssetBundleInternal(string name, bool isLoadingAssetBundleManifest = false) =>
        LoadedBundles.Now.Load(name, isLoadingAssetBundleManifest);

    /// <inheritdoc cref="LoadedBundles.LoadNeeds"/>
    public static bool LoadDependencies(string name) => LoadedBundles.Now.LoadNeeds(name);

    /// <summary>A bundle whose dependencies are known to the manager.</summary>
    /// <param name="error">Why it, or one that it depends on, can't be had.</param>
    /// <param name="checkAB">Whether they must be in memory.</param>
    public static LoadedAssetBundle? GetLoadedAssetBundle(string name, out string? error, bool checkAB)
    {
        name = LoadedBundles.Now.NameFor(name);
        error = LoadedBundles.Now.FindError(name);
        return error == null ? LoadedBundles.Now.Find(name, checkAB) : null;
    }

    /// <inheritdoc cref="LoadedBundles.FindMissing"/>
    public static List<string> CheckLoadDependencies(string name) => LoadedBundles.Now.FindMissing(name);

    /// <inheritdoc cref="LoadedBundles.ReceiveAll"/>
    public static void CheckBundleToLoad() => LoadedBundles.Now.ReceiveAll();

    /// <inheritdoc cref="LoadedBundles.Drop"/>
    public static void BundleToLoadingRemove(LoadedAssetBundle node) => LoadedBundles.Now.Drop(node);

    /// <inheritdoc cref="BundleRequests.Answer(string)"/>
    public static void TriggerCheckLoaded(string name) => BundleRequests.Now.Answer(name);

    /// <summary>Notes for those that depend on a bundle that it isn't in memory any more.</summary>
    public static void TriggerUnLoaded(string name) => LoadedBundles.Now.Needs.NoteClosing(name);

    /// <summary>Answers those whose bundles are there.</summary>
    public static void CheckBundleToCallBack() => BundleRequests.Now.AnswerAll();

    /// <summary>Takes over a bundle that was loaded elsewhere.</summary>
    public static void AddLoadedAssetBundle(string name, string hashStr, Bundle bundle) =>
        LoadedBundles.Now.Add(name, hashRemote?[name] is { Length: > 0 } listed ? listed : hashStr, bundle);

    /// <summary>Loads bundles again that somebody needs but that were closed behind the manager's back.</summary>
    public static void CheckFakeBundle() => LoadedBundles.Now.FindLost();

    /// <inheritdoc cref="LoadedBundles.FindLostAmong"/>
    public static void CheckFakeBundleBatch(int batchSize) => LoadedBundles.Now.FindLostAmong(batchSize);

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
    public static void UnloadAssetBundle(string name, bool unloadAllLoadedObjects) => BundleRequests.Now.Release(name);

    public static void UnloadDependencies(string[] deps, bool unloadAllLoadedObjects)
    {
        foreach (var dependency in deps)
            ReleasedBundles.Now.Release(dependency, isMajor: false);
    }

    public static void UnloadAssetBundleInternal(string name, bool unloadAllLoadedObjects, bool isMajor) => ReleasedBundles.Now.Release(name, isMajor);

    public static bool IsLowMem() => ReleasedBundles.Now.IsMemoryShort;

    /// <summary>In megabytes.</summary>
    public static long GetAvailMemory() => Device.FreeMemory;

    /// <inheritdoc cref="ReleasedBundles.Close"/>
    public static void UnloadAllUnusedBundle(int percent) => ReleasedBundles.Now.Close(percent);

    /// <inheritdoc cref="ReleasedBundles.CloseOne"/>
    public static void UnloadOneBundle(LoadedAssetBundle bundle) => ReleasedBundles.CloseOne(bundle);

    /// <summary>Closes a bundle that nobody needs, neither by itself nor for another, with what only it needed.</summary>
    public static void UnloadMainBundle(LoadedAssetBundle? bundle)
    {
        if (bundle is { IsMem: true, m_ReferencedCount: < 1 } && !LoadedBundles.Now.IsNeeded(bundle.Name))
            ReleasedBundles.CloseWithNeeds(bundle);
    }

    /// <inheritdoc cref="ReleasedBundles.AddOwners"/>
    public static void AddNextUnloadOp(string name) => ReleasedBundles.Now.AddOwners(name);

    /// <summary>Now and then, closes released bundles if memory is short.</summary>
    public static void CheckRemoveBundle() => ReleasedBundles.Now.Check();

    /// <inheritdoc cref="ReleasedBundles.Trim"/>
    public static void TrimBundleToUnLoad() => ReleasedBundles.Now.Trim();

    /// <summary>Forgets all bundles. Who still waits for one gets none.</summary>
    public static void ClearMGRCollection()
    {
        LoadedBundles.Now.Clear();
        ReleasedBundles.Now.Clear();
        BundleDownloads.Now.Clear();
        BundleRequests.Now.Refuse();
    }

    /// <summary>For a client that runs without bundles: counts a load.</summary>
    public static void SimulateLoadBundle(string name)
    {
        if (GetLoadState(name) is { } bundle)
            bundle.m_ReferencedCount++;
        else
            LoadedBundles.Now.All[name] = new LoadedAssetBundle(new CachedAssetBundle(name, ""), false);
    }

    public static void SimulateUnloadBundle(string name)
    {
        if (string.IsNullOrEmpty(name) || Count() == 0)
            return;

        if (GetLoadState(name) is not { } bundle)
            SceneObjectPool.PrintError("存在多次释放的隐患：" + name);
        else if (--bundle.m_ReferencedCount <= 0)
            LoadedBundles.Now.All.Remove(name);
    }
}
