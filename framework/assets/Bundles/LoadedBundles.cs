using System.Runtime.CompilerServices;
using Engine;

namespace War.Base;

/// <summary>The bundles that are in memory or on their way there, each with all that it depends on.</summary>
internal sealed class LoadedBundles
{
    private const int LostBatch = 100;

    private readonly Dictionary<string, string> errors = []; // until somebody asks for the bundle again
    private readonly List<string> missing = [];
    private readonly List<LoadedAssetBundle> lost = [];
    private float lastSearch;
    private hashCheck? searched;
    private string[] listed = [];
    private int nextListed;

    public static LoadedBundles Now => Statics<LoadedBundles>.Now;

    public Dictionary<string, LoadedAssetBundle> All { get; } = new(AssetBundleManager.SUGGEST_MAX_ASSETBUNDLE_COUNT);

    public BundleNeeds Needs { get; } = new();

    public List<LoadedAssetBundle> Loading { get; } = [];

    /// <summary>The kinds of variants that are wanted, the best first.</summary>
    public string[] Variants { get; set; } = [];

    private static BundleManifest? Manifest => BundleSettings.Now.Manifest;

    /// <summary>
    /// The bundle that is meant by a name: the best of its variants or, for an asset without a bundle of its own, that of
    /// its folder.
    /// </summary>
    public string NameFor(string name)
    {
        if (string.IsNullOrEmpty(name)) // scripts may have none
            return "";

        var known = Manifest != null ? Manifest.Bundles : null;
        if (known == null || known.ContainsKey(name))
            return AssetBundleManager.RemapVariantName(name);

        var shared = name[..(name.LastIndexOf('/') + 1)] + AssetBundleManager.SharedBundle;
        return known.ContainsKey(shared) ? shared : name;
    }

    /// <summary>The variant of a bundle that suits <see cref="Variants"/> best.</summary>
    public string BestVariantOf(string name)
    {
        var manifest = Manifest;
        if (manifest == null || !(manifest.Bundles.GetValueOrDefault(name)?.IsVariant ?? false))
            return name;

        var start = name.Split('.')[0] + ".";
        var best = manifest.Variants
            .Where(other => other.StartsWith(start, StringComparison.Ordinal) && Array.IndexOf(Variants, other[start.Length..]) >= 0)
            .MinBy(other => Array.IndexOf(Variants, other[start.Length..]));
        return best ?? name;
    }

    /// <summary>What is known of a bundle that was asked for, be it by the name of an asset that has none of its own.</summary>
    public LoadedAssetBundle? StateOf(string name) => All.GetValueOrDefault(name) ?? All.GetValueOrDefault(NameFor(name));

    /// <summary>Needs a bundle once more, without those that it depends on.</summary>
    /// <returns>Whether it is in memory already.</returns>
    public bool Load(string name, bool isManifest = false)
    {
        if (string.IsNullOrEmpty(name))
            return false;

        if (All.TryGetValue(name, out var bundle))
            bundle.m_ReferencedCount++;
        else
            All[name] = bundle = new LoadedAssetBundle(new CachedAssetBundle(name, ""), isManifest);

        if (bundle.IsIdle)
            Begin(bundle);
        return bundle.IsMem;
    }

    /// <summary>Needs once more all that a bundle depends on.</summary>
    public bool LoadNeeds(string name)
    {
        if (Manifest == null)
        {
            Log.Error("The bundle manifest is not loaded " + name);
            return false;
        }

        var areThere = true;
        foreach (var dependency in Needs.Of(name, IsInMemory))
            areThere &= Load(dependency);
        return areThere;
    }

    /// <summary>Begins to load a bundle from where the lists say that it lies.</summary>
    public void Begin(LoadedAssetBundle bundle)
    {
        var name = bundle.Name;
        var stored = AssetBundleManager.GetEncryAssetBundleName(name);
        errors.Remove(name);
        bundle.m_cachedAssetBundle = new CachedAssetBundle(name, ResourceLists.Now.Remote?[stored] ?? "");
        bundle.IsFromServer = false;
        if (AssetLoader.PrintAB)
            Log.Warning("BaseLoad_Load_AB:" + name);

        var list = AssetBundleManager.GetHashCheck(name);
        if (list?.GetListKeyContent(stored) != null)
            list.loadFunc?.Invoke(list, name, bundle, bundle.m_IsLoadingAssetBundleManifest, AssetBundleManager.IsEncryptType(name));
        bundle.m_AssetBundleRequest ??= BundleSources.Follow(bundle);
        if (bundle.m_AssetBundleRequest != null)
            Loading.Add(bundle);
        else
            Fail(bundle, name + " can not load");
    }

    /// <summary>Loads a bundle from the next server, in whatever way it was to come. One that is there stays, as without servers.</summary>
    /// <param name="error">What was wrong with that.</param>
    public void BeginAnew(LoadedAssetBundle bundle, string error)
    {
        var (lists, downloads) = (ResourceLists.Now, BundleDownloads.Now);
        BundleServers.Now.GoOn(AssetBundleManager.GetEncryAssetBundleName(bundle.Name));
        if (bundle.IsMem || lists.Remote == null)
            return;

        downloads.NextTries.Remove(RuntimeHelpers.GetHashCode(bundle));
        BundleDownloads.TellRetry(bundle, error);
        if (lists.Caching?.GetListKeyContent(bundle.Name) != null)
            lists.CheckCachedFile(bundle.Name);
        bundle.m_cWebLoad?.Dispose();
        var request = downloads.Fetch(bundle);
        if (bundle.m_AssetBundleRequest != null)
            _ = CloseLate(bundle.m_AssetBundleRequest);
        bundle.m_AssetBundleRequest = request;
        if (!Loading.Contains(bundle))
            Loading.Add(bundle);
    }

    /// <summary>Waits no longer for a bundle that is on its way. If somebody needs it, it is soon loaded anew.</summary>
    public void Drop(LoadedAssetBundle bundle)
    {
        if (!Loading.Remove(bundle))
            return;

        _ = CloseLate(bundle.m_AssetBundleRequest!);
        bundle.m_AssetBundleRequest = null;
        bundle.ClearLoadState();
    }

    /// <summary>Takes in what has arrived.</summary>
    public void ReceiveAll()
    {
        var settings = BundleSettings.Now;
        for (var i = Loading.Count - 1; i >= 0; i--)
        {
            var bundle = Loading[i];
            if (!bundle.m_AssetBundleRequest!.IsCompleted)
                continue;

            Loading.RemoveAt(i);
            var request = bundle.m_AssetBundleRequest;
            bundle.ClearLoadState();
            var arrived = request.IsCompletedSuccessfully ? request.GetAwaiter().GetResult() : null;
            if (request.IsFaulted)
                Log.Error(request.Exception.InnerException!, bundle.Name);
            if (arrived != null)
                Receive(bundle, arrived);
            else if (bundle.m_ReferencedCount < 1)
                continue; // nobody waits for it any more
            else if (!bundle.IsFromServer && !settings.IsWithoutServers && !settings.IsLocal && ResourceLists.Now.IsOffered(bundle.Name))
                BeginAnew(bundle, "ab_init_failed");
            else
                Fail(bundle, "m_AssetBundle create null:" + bundle.Name);
        }
    }

    /// <summary>Takes over a bundle that was loaded elsewhere.</summary>
    public void Add(string name, string hash, Bundle opened)
    {
        if (All.ContainsKey(name))
            return;

        var taken = All[name] = new LoadedAssetBundle(new CachedAssetBundle(name, hash), false);
        taken.isMiniAppAssetBundle = BundleSettings.Now.MarksMiniApps;
        Receive(taken, opened);
    }

    /// <summary>A bundle with all that it needs.</summary>
    /// <param name="inMemory">Whether they must be in memory.</param>
    public LoadedAssetBundle? Find(string name, bool inMemory)
    {
        if (!All.TryGetValue(name, out var bundle) || (inMemory && !bundle.IsMem))
            return null;

        foreach (var dependency in Needs.KnownOf(name))
            if (!All.TryGetValue(dependency, out var other) || (inMemory && !other.IsMem))
                return null;
        return bundle;
    }

    /// <summary>Why a bundle can't be had, or one that it needs.</summary>
    public string? FindError(string name)
    {
        if (errors.Count == 0)
            return null;
        if (errors.TryGetValue(name, out var error))
            return error;

        foreach (var dependency in Needs.KnownOf(name))
            if (errors.TryGetValue(dependency, out error))
                return error;
        return null;
    }

    /// <summary>Those that a bundle waits for, itself included. The list is filled anew by the next call.</summary>
    public List<string> FindMissing(string name)
    {
        missing.Clear();
        if (Manifest == null)
        {
            Log.Info("The bundle manifest is not loaded");
            return missing;
        }

        if (All.ContainsKey(name))
            foreach (var part in Manifest.Dependencies(name).Prepend(name))
                if (All.TryGetValue(part, out var bundle) && !bundle.IsMem)
                    missing.Add(part);
        return missing;
    }

    public bool IsComplete(string name) => IsInMemory(name) && Needs.HasAll(name);

    /// <summary>Now and then, loads bundles again that somebody needs but that were closed behind the manager's back.</summary>
    public void FindLost()
    {
        if (Config.IsTrue("p_CheckFakeBundle"))
        {
            FindLostAmong(LostBatch);
            return;
        }

        if (Time.RealNow - lastSearch is >= 0 and var passed && passed < BundleSettings.Now.LostSearchInterval)
            return;

        lastSearch = Time.RealNow;
        foreach (var bundle in All.Values)
            if (IsLost(bundle))
                lost.Add(bundle);
        BeginLost();
    }

    /// <summary>The same for the next so many bundles of the server's list, or else the package's, so that each frame has little to do.</summary>
    public void FindLostAmong(int count)
    {
        var list = ResourceLists.Now.Remote ?? ResourceLists.Now.Package;
        if (!ReferenceEquals(list, searched))
            (searched, listed, nextListed) = (list, [.. list?.GetListKeys() ?? []], 0);
        if (nextListed >= listed.Length)
            nextListed = 0;
        for (var end = Math.Min(nextListed + count, listed.Length); nextListed < end; nextListed++)
            if (All.TryGetValue(BundlePlaces.NameOfStored(listed[nextListed]), out var bundle) && IsLost(bundle))
                lost.Add(bundle);
        BeginLost();
    }

    /// <summary>Whether a bundle that is there, or coming, needs this one. Two that need each other go together.</summary>
    public bool IsNeeded(string name) =>
        Needs.OwnersOf(name)?.Exists(owner => All.TryGetValue(owner, out var bundle) && bundle.IsResValid && !Needs.Uses(name, owner)) == true;

    /// <summary>Nobody needs a closed bundle: what is known of it would only add up from game to game.</summary>
    public void Forget(LoadedAssetBundle closed)
    {
        if (closed.IsComing || All.GetValueOrDefault(closed.Name) != closed)
            return;

        All.Remove(closed.Name);
        Needs.Forget(closed.Name);
    }

    public void Clear()
    {
        foreach (var bundle in Loading)
            _ = CloseLate(bundle.m_AssetBundleRequest!);
        foreach (var bundle in All.Values)
            if (bundle.m_AssetBundle != null)
                bundle.m_AssetBundle.Unload(withAssets: false);
        All.Clear();
        Loading.Clear();
        errors.Clear();
        Needs.Clear();
    }

    private static async Task CloseLate(Task<Bundle?> request)
    {
        var bundle = await request;
        if (bundle != null)
            bundle.Unload(withAssets: true);
    }

    private bool IsLost(LoadedAssetBundle bundle) => bundle.MissOperate && !errors.ContainsKey(bundle.Name);

    private void BeginLost()
    {
        foreach (var bundle in lost)
            Begin(bundle);
        lost.Clear();
    }

    private bool IsInMemory(string name) => All.TryGetValue(name, out var bundle) && bundle.IsMem;

    private void Receive(LoadedAssetBundle bundle, Bundle arrived)
    {
        bundle.Take(arrived);
        Needs.NoteArrival(bundle.Name);
    }

    private void Fail(LoadedAssetBundle bundle, string error)
    {
        Log.Error(error);
        errors[bundle.Name] = error;
    }
}
