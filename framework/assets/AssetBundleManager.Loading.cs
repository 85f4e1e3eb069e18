using Engine;

namespace War.Base;

// Bundles on their way into memory, each with all that it depends on.
public sealed partial class AssetBundleManager
{
    /// <summary>Seconds from one search for lost bundles to the next.</summary>
    public static int CHECK_FAKE_AB_SEC = 3;

    private static readonly Dictionary<string, LoadedAssetBundle> loadedBundles = new(SUGGEST_MAX_ASSETBUNDLE_COUNT);
    private static readonly List<LoadedAssetBundle> loading = [];

    /// <summary>Why a bundle can't be had, until somebody asks for it again.</summary>
    private static readonly Dictionary<string, string> errors = [];

    private static readonly Dictionary<string, string[]> dependencies = [];
    private static readonly Dictionary<string, List<string>> owners = [];
    private static readonly Dictionary<string, CountDictionary<string>> dependenciesInMemory = [];
    private static readonly List<string> missing = [];
    private static readonly List<LoadedAssetBundle> lost = [];
    private static float lastFakeCheck;

    /// <summary>The kinds of variants that are wanted, the best first.</summary>
    public static string[] Variants { get; set; } = [];

    public static Dictionary<string, LoadedAssetBundle> GetLoadedAssetBundles() => loadedBundles;

    public static LoadedAssetBundle? GetLoadState(string name) => loadedBundles.GetValueOrDefault(name);

    public static bool IsIdle() => loading.Count == 0;

    public static bool IsBundleToLoading(string name) => loading.Exists(bundle => bundle.Name == name);

    /// <summary>Needs a bundle once more.</summary>
    /// <returns>Whether it is in memory already, with all that it depends on.</returns>
    public static bool LoadAssetBundle(string name, bool isLoadingAssetBundleManifest)
    {
        if (isLoadingAssetBundleManifest)
            return LoadAssetBundleInternal(name, isLoadingAssetBundleManifest);

        name = FindBundle(name);
        return LoadAssetBundleInternal(name) & LoadDependencies(name);
    }

    /// <summary>The variant of a bundle that suits <see cref="Variants"/> best.</summary>
    public static string RemapVariantName(string name)
    {
        if (AssetBundleManifestObject == null || !(AssetBundleManifestObject.Bundles.GetValueOrDefault(name)?.IsVariant ?? false))
            return name;

        var start = name.Split('.')[0] + ".";
        var best = AssetBundleManifestObject.Variants
            .Where(other => other.StartsWith(start, StringComparison.Ordinal) && Array.IndexOf(Variants, other[start.Length..]) >= 0)
            .MinBy(other => Array.IndexOf(Variants, other[start.Length..]));
        return best ?? name;
    }

    public static bool LoadAssetBundleInternal(string name, bool isLoadingAssetBundleManifest = false)
    {
        if (string.IsNullOrEmpty(name))
            return false;

        if (loadedBundles.TryGetValue(name, out var bundle))
            bundle.m_ReferencedCount++;
        else
            loadedBundles[name] = bundle = new LoadedAssetBundle(new CachedAssetBundle(name, ""), isLoadingAssetBundleManifest);

        if (bundle.IsIdle)
            Begin(name, bundle);
        return bundle.IsMem;
    }

    public static bool LoadDependencies(string name)
    {
        if (AssetBundleManifestObject == null)
        {
            Log.Error("The bundle manifest is not loaded " + name);
            return false;
        }

        var areThere = true;
        foreach (var dependency in DependenciesOf(name))
            areThere &= LoadAssetBundleInternal(dependency);
        return areThere;
    }

    /// <summary>A bundle whose dependencies are known to the manager.</summary>
    /// <param name="error">Why it, or one that it depends on, can't be had.</param>
    /// <param name="checkAB">Whether they must be in memory.</param>
    public static LoadedAssetBundle? GetLoadedAssetBundle(string name, out string? error, bool checkAB)
    {
        name = FindBundle(name);
        error = FindError(name);
        if (error != null || !loadedBundles.TryGetValue(name, out var bundle) || (checkAB && !bundle.IsMem))
            return null;

        foreach (var dependency in dependencies.GetValueOrDefault(name) ?? [])
            if (!loadedBundles.TryGetValue(dependency, out var other) || (checkAB && !other.IsMem))
                return null;
        return bundle;
    }

    /// <summary>Those that a bundle waits for, itself included. The list is filled anew by the next call.</summary>
    public static List<string> CheckLoadDependencies(string name)
    {
        missing.Clear();
        if (AssetBundleManifestObject == null)
        {
            Log.Info("The bundle manifest is not loaded");
            return missing;
        }

        if (loadedBundles.ContainsKey(name))
            foreach (var part in AssetBundleManifestObject.Dependencies(name).Prepend(name))
                if (loadedBundles.TryGetValue(part, out var bundle) && !bundle.IsMem)
                    missing.Add(part);
        return missing;
    }

    /// <summary>Takes over a bundle that was loaded elsewhere.</summary>
    public static void AddLoadedAssetBundle(string name, string hashStr, Bundle bundle)
    {
        if (loadedBundles.ContainsKey(name))
            return;

        var taken = new LoadedAssetBundle(new CachedAssetBundle(name, hashRemote?[name] ?? hashStr), false);
        taken.isMiniAppAssetBundle = ENABLE_MINIAPP_ASSETBUNDLE;
        loadedBundles[name] = taken;
        Receive(taken, bundle);
    }

    /// <summary>Loads bundles again that somebody needs but that were closed behind the manager's back.</summary>
    public static void CheckFakeBundle()
    {
        if (Time.RealNow - lastFakeCheck is >= 0 and var passed && passed < CHECK_FAKE_AB_SEC)
            return;

        lastFakeCheck = Time.RealNow;
        lost.Clear();
        foreach (var (name, bundle) in loadedBundles)
            if (bundle.MissOperate && !errors.ContainsKey(name))
                lost.Add(bundle);
        foreach (var bundle in lost)
            Begin(bundle.Name, bundle);
    }

    private static void Begin(string name, LoadedAssetBundle bundle)
    {
        var stored = GetEncryAssetBundleName(name);
        errors.Remove(name);
        bundle.m_cachedAssetBundle = new CachedAssetBundle(name, hashRemote?[stored] ?? "");
        if (AssetLoader.PrintAB)
            Log.Warning("BaseLoad_Load_AB:" + name);

        var list = GetHashCheck(name);
        if (list?.loadFunc == null || list.GetListKeyContent(stored) == null)
        {
            Fail(bundle, name + " can not load");
            return;
        }

        bundle.IsFromServer = ReferenceEquals(list, hashRemote);
        list.loadFunc(list, name, bundle, bundle.m_IsLoadingAssetBundleManifest, IsEncryptType(name));
        if (bundle.m_AssetBundleRequest != null)
            loading.Add(bundle);
        else
            Fail(bundle, name + " can not load");
    }

    private static void CheckBundleToLoad()
    {
        for (var i = loading.Count - 1; i >= 0; i--)
        {
            var bundle = loading[i];
            if (!bundle.m_AssetBundleRequest!.IsCompleted)
                continue;

            loading.RemoveAt(i);
            var request = bundle.m_AssetBundleRequest;
            bundle.m_AssetBundleRequest = null;
            var arrived = request.IsCompletedSuccessfully ? request.GetAwaiter().GetResult() : null;
            if (request.IsFaulted)
                Log.Error(request.Exception.InnerException!, bundle.Name);
            if (arrived != null)
                Receive(bundle, arrived);
            else if (!bundle.IsFromServer && !s_IsLocalRWing && !isLocal && IsInRemote(bundle.Name))
                ReWebLoad(bundle, "ab_init_failed", null);
            else if (bundle.m_ReferencedCount > 0)
                Fail(bundle, "m_AssetBundle create null:" + bundle.Name);
        }
    }

    private static void Receive(LoadedAssetBundle bundle, Bundle arrived)
    {
        bundle.Take(arrived);
        foreach (var owner in owners.GetValueOrDefault(bundle.Name) ?? [])
            dependenciesInMemory[owner].Add(bundle.Name, true);
    }

    private static void Fail(LoadedAssetBundle bundle, string error)
    {
        Log.Error(error);
        errors[bundle.Name] = error;
    }

    private static string? FindError(string name)
    {
        if (errors.Count == 0)
            return null;
        if (errors.TryGetValue(name, out var error))
            return error;

        foreach (var dependency in dependencies.GetValueOrDefault(name) ?? [])
            if (errors.TryGetValue(dependency, out error))
                return error;
        return null;
    }

    private static bool IsComplete(string name) =>
        loadedBundles.TryGetValue(name, out var bundle) && bundle.IsMem
        && (!dependenciesInMemory.TryGetValue(name, out var state) || state.initCount == dependencies[name].Length);

    private static string[] DependenciesOf(string name)
    {
        if (dependencies.TryGetValue(name, out var known))
            return known;

        var found = AssetBundleManifestObject!.Dependencies(name).ToArray();
        dependencies[name] = found;
        if (found.Length == 0)
            return found;

        var state = dependenciesInMemory[name] = new CountDictionary<string>(found.Length);
        foreach (var dependency in found)
        {
            if (!owners.TryGetValue(dependency, out var needing))
                owners[dependency] = needing = [];
            needing.Add(name);
            if (loadedBundles.TryGetValue(dependency, out var bundle) && bundle.IsMem)
                state.Add(dependency, true);
        }

        return found;
    }
}
