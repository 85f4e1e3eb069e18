using Engine;

namespace War.Base;

// Released bundles stay open until memory is short, since most are needed again soon.
public sealed partial class AssetBundleManager
{
    private const float CheckInterval = 2;
    private static readonly LinkedList<LoadedAssetBundle> released = []; // the newest first; one may stand there several times

    /// <summary>Takes back one load of a bundle.</summary>
    public static void UnloadAssetBundle(string name, bool unloadAllLoadedObjects)
    {
        if (string.IsNullOrEmpty(name))
        {
            Log.Error("UnloadAssetBundle null assetBundleName");
            return;
        }

        name = FindBundle(name);
        UnloadAssetBundleInternal(name, unloadAllLoadedObjects, isMajor: true);
        foreach (var dependency in dependencies.GetValueOrDefault(name) ?? [])
            UnloadAssetBundleInternal(dependency, unloadAllLoadedObjects, isMajor: false);
    }

    public static void UnloadAssetBundleInternal(string name, bool unloadAllLoadedObjects, bool isMajor)
    {
        if (!loadedBundles.TryGetValue(name, out var bundle) || --bundle.m_ReferencedCount > 0)
            return;

        if (bundle.m_ReferencedCount < 0)
        {
            Log.Error("Error-m_ReferencedCount:" + name);
            bundle.m_ReferencedCount = 0;
        }

        if (isMajor)
            released.AddFirst(bundle);
    }

    private static void CheckRemoveBundle()
    {
    }
}
