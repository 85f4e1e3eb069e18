using Engine;

namespace War.Base;

// Released bundles stay open until memory is short, since most are needed again soon.
public sealed partial class AssetBundleManager
{
    public const float TRIM_UNLOAD_COUNT_SCALE = 1.5f;

    /// <summary>Memory is short when less than that is free, in megabytes.</summary>
    public static int MEM_UNLOAD_SIZE = 500;

    /// <summary>With fewer released bundles than that, none is closed.</summary>
    public static int MEM_UNLOAD_COUNT = 10;

    /// <summary>How many of the released bundles are closed at once.</summary>
    public static int DEFAULT_UNLOAD_PERCENT = 50;

    public static int TRIM_UNLOAD_COUNT_MIN = 50;
    public static int TRIM_UNLOAD_COUNT = 200;

    /// <summary>Whether bundles go together with those that depend on them, never by themselves.</summary>
    public static bool MAJOR_UNLOAD_TYPE = true;

    private const float CheckInterval = 2;

    private static readonly LinkedList<LoadedAssetBundle> released = []; // the newest first; one may stand there several times
    private static float lastCheck;

    public static bool IsBundleToUnLoad(string name) => released.Any(bundle => bundle.Name == name);

    /// <summary>Takes back one load of a bundle.</summary>
    /// <param name="unloadAllLoadedObjects">Makes no difference: what was loaded from a bundle always goes with it.</param>
    public static void UnloadAssetBundle(string name, bool unloadAllLoadedObjects)
    {
        if (string.IsNullOrEmpty(name))
        {
            SceneObjectPool.PrintError("UnloadAssetBundle null assetBundleName");
            return;
        }

        name = FindBundle(name);
        UnloadAssetBundleInternal(name, unloadAllLoadedObjects, isMajor: true);
        UnloadDependencies(dependencies.GetValueOrDefault(name) ?? [], unloadAllLoadedObjects);
    }

    public static void UnloadDependencies(string[] deps, bool unloadAllLoadedObjects)
    {
        foreach (var dependency in deps)
            UnloadAssetBundleInternal(dependency, unloadAllLoadedObjects, isMajor: false);
    }

    public static void UnloadAssetBundleInternal(string name, bool unloadAllLoadedObjects, bool isMajor)
    {
        if (!loadedBundles.TryGetValue(name, out var bundle) || --bundle.m_ReferencedCount > 0)
            return;

        if (bundle.m_ReferencedCount < 0)
        {
            SceneObjectPool.PrintError("Error-m_ReferencedCount:" + name);
            bundle.m_ReferencedCount = 0;
        }

        if (isMajor || !MAJOR_UNLOAD_TYPE)
            released.AddFirst(bundle);
    }

    public static bool IsLowMem() => GetAvailMemory() < MEM_UNLOAD_SIZE;

    /// <summary>In megabytes.</summary>
    public static long GetAvailMemory() => Device.FreeMemory;

    /// <summary>Closes released bundles with all that was loaded from them, until so many percent are gone.</summary>
    public static void UnloadAllUnusedBundle(int percent)
    {
        var count = released.Count;
        if (count < MEM_UNLOAD_COUNT)
            return;

        for (var node = released.First; node != null && count - released.Count <= count * percent / 100f;)
        {
            var (bundle, next) = (node.Value, node.Next);
            if (bundle.m_ReferencedCount > 0 || !bundle.IsResValid)
            {
                released.Remove(node);
            }
            else if (!MAJOR_UNLOAD_TYPE || !owners.ContainsKey(bundle.Name))
            {
                UnloadWithDependencies(bundle);
                released.Remove(node);
            }

            node = next;
        }

        Log.Info($"Major1,{count - released.Count},{count}");
        TrimBundleToUnLoad();
    }

    /// <summary>Closes a bundle, and with it those that depend on it: without it, their assets would be broken.</summary>
    public static void UnloadOneBundle(LoadedAssetBundle bundle)
    {
        if (!bundle.IsMem)
            return; // what is still on its way is met again later

        bundle.Dispose();
        foreach (var owner in owners.GetValueOrDefault(bundle.Name) ?? [])
        {
            dependenciesInMemory[owner].Remove(bundle.Name);
            if (loadedBundles.TryGetValue(owner, out var broken))
                UnloadOneBundle(broken);
        }
    }

    /// <summary>Lists each released bundle only once, at its oldest place.</summary>
    public static void TrimBundleToUnLoad()
    {
        if (released.Count == 0)
            return;

        var total = released.Count;
        var known = new HashSet<LoadedAssetBundle>();
        for (var node = released.Last; node != null;)
        {
            var newer = node.Previous;
            if (!known.Add(node.Value))
                released.Remove(node);
            node = newer;
        }

        TRIM_UNLOAD_COUNT = (int)(Math.Max(released.Count, TRIM_UNLOAD_COUNT_MIN) * TRIM_UNLOAD_COUNT_SCALE);
        Log.Info($"TrimBundleToUnLoad-total:{total} deal:{total - released.Count} now:{released.Count} TRIM_UNLOAD_COUNT:{TRIM_UNLOAD_COUNT}");
    }

    /// <summary>Forgets all bundles. Who still waits for one gets none.</summary>
    public static void ClearMGRCollection()
    {
        foreach (var bundle in loading)
            _ = CloseLate(bundle.m_AssetBundleRequest!);
        var forgotten = waiting.ToArray();
        waiting.Clear();
        asked.Clear();
        foreach (var bundle in loadedBundles.Values)
            if (bundle.m_AssetBundle != null)
                bundle.m_AssetBundle.Unload(withAssets: false);
        loadedBundles.Clear();
        loading.Clear();
        released.Clear();
        operations.Clear();
        errors.Clear();
        downloads.Clear();
        dependencies.Clear();
        dependenciesInMemory.Clear();
        owners.Clear();
        foreach (var (name, queue) in forgotten)
            foreach (var config in queue)
                Call(name, config, null);
    }

    private static void CheckRemoveBundle()
    {
        if (Time.RealNow - lastCheck is >= 0 and <= CheckInterval)
            return;

        lastCheck = Time.RealNow;
        if (hashCaching is { isDirty: true })
            _ = Worker.Run(UpdateCachingFileTxt);
        if (released.Count == 0)
            return;

        if (IsLowMem())
            UnloadAllUnusedBundle(DEFAULT_UNLOAD_PERCENT);
        if (released.Count > TRIM_UNLOAD_COUNT)
            TrimBundleToUnLoad();
    }

    private static void UnloadWithDependencies(LoadedAssetBundle bundle)
    {
        UnloadOneBundle(bundle);
        foreach (var dependency in dependencies.GetValueOrDefault(bundle.Name) ?? [])
            if (loadedBundles.TryGetValue(dependency, out var other) && other.m_ReferencedCount < 1)
                UnloadOneBundle(other);
    }

    private static async Task CloseLate(Task<Bundle?> request)
    {
        var bundle = await request;
        if (bundle != null)
            bundle.Unload(withAssets: true);
    }
}
