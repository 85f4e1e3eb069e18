using Engine;

namespace War.Base;

/// <summary>Released bundles stay open until memory is short, since most are needed again soon.</summary>
internal sealed class ReleasedBundles
{
    private const float CheckInterval = 2;

    private readonly LinkedList<LoadedAssetBundle> released = []; // the newest first; one may stand there several times
    private float lastCheck;

    public static ReleasedBundles Now => Statics<ReleasedBundles>.Now;

    /// <summary>Memory is short when less than that is free, in megabytes.</summary>
    public int LeastMemory { get; set; } = 500;

    /// <summary>With fewer released bundles than that, none is closed.</summary>
    public int LeastCount { get; set; } = 10;

    /// <summary>How many of the released bundles are closed at once.</summary>
    public int ClosedPercent { get; set; } = 50;

    /// <summary>With more than that, doubles are removed; see <see cref="Trim"/>.</summary>
    public int TrimCount { get; set; } = 200;

    public int LeastTrimCount { get; set; } = 50;

    /// <summary>Whether bundles go together with those that depend on them, never by themselves.</summary>
    public bool GoTogether { get; set; } = true;

    public int Count => released.Count;

    public bool IsMemoryShort => Device.FreeMemory < LeastMemory;

    /// <summary>Closes a bundle, and with it those that depend on it: without it, their assets would be broken.</summary>
    public static void CloseOne(LoadedAssetBundle bundle)
    {
        if (!bundle.IsMem)
            return;

        var loaded = LoadedBundles.Now;
        CloseWithNeeds(bundle);
        foreach (var owner in loaded.Needs.OwnersOf(bundle.Name)?.ToArray() ?? []) // who is closed leaves this list
            if (loaded.All.TryGetValue(owner, out var broken))
                CloseOne(broken);
    }

    /// <summary>Closes a bundle, and with it those that only it has needed: nobody else would ever close them.</summary>
    public static void CloseWithNeeds(LoadedAssetBundle bundle)
    {
        var loaded = LoadedBundles.Now;
        if (bundle.IsMem)
        {
            bundle.Dispose();
            loaded.Needs.NoteClosing(bundle.Name);
        }

        foreach (var dependency in loaded.Needs.KnownOf(bundle.Name))
        {
            if (!loaded.All.TryGetValue(dependency, out var other) || other.m_ReferencedCount > 0 || loaded.IsNeeded(dependency))
                continue;

            if (other.IsMem)
                CloseWithNeeds(other);
            else if (other.IsComing)
                Now.released.AddFirst(other); // it can be closed when it is there
        }

        loaded.Forget(bundle);
    }

    public bool Has(string name) => released.Any(bundle => bundle.Name == name);

    /// <summary>Takes back one load of a bundle.</summary>
    /// <param name="isMajor">Whether it was asked for by itself, not as one that others depend on.</param>
    public void Release(string name, bool isMajor)
    {
        if (LoadedBundles.Now.StateOf(name) is not { } bundle || --bundle.m_ReferencedCount > 0)
            return;

        if (bundle.m_ReferencedCount < 0)
        {
            SceneObjectPool.PrintError("Error-m_ReferencedCount:" + bundle.Name);
            bundle.m_ReferencedCount = 0;
        }

        BundleRequests.Now.Forget(bundle.Name);
        if (isMajor || !GoTogether)
            released.AddFirst(bundle);
    }

    /// <summary>Counts those that depend on a bundle among the released ones, unless somebody needs them.</summary>
    public void AddOwners(string name)
    {
        var loaded = LoadedBundles.Now;
        foreach (var owner in loaded.Needs.OwnersOf(name) ?? [])
            if (loaded.All.TryGetValue(owner, out var bundle) && bundle.m_ReferencedCount < 1 && !released.Contains(bundle))
                released.AddFirst(bundle);
    }

    /// <summary>Now and then, closes some if memory is short.</summary>
    public void Check()
    {
        if (Time.RealNow - lastCheck is >= 0 and <= CheckInterval)
            return;

        lastCheck = Time.RealNow;
        if (released.Count == 0)
            return;

        if (IsMemoryShort)
            Close(ClosedPercent);
        if (released.Count > TrimCount)
            Trim();
    }

    /// <summary>Closes released bundles with all that was loaded from them, until so many percent are gone.</summary>
    public void Close(int percent)
    {
        var count = released.Count;
        if (count < LeastCount)
            return;

        for (var node = released.First; node != null && count - released.Count <= count * percent / 100f;)
        {
            var (bundle, next) = (node.Value, node.Next);
            if (bundle.m_ReferencedCount > 0)
            {
                released.Remove(node);
            }
            else if (!bundle.IsComing && (!GoTogether || !LoadedBundles.Now.IsNeeded(bundle.Name)))
            {
                CloseWithNeeds(bundle);
                released.Remove(node);
            }

            node = next;
        }

        Log.Info($"Major1,{count - released.Count},{count}");
        Trim();
    }

    /// <summary>Lists each released bundle only once, at its oldest place.</summary>
    public void Trim()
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

        TrimCount = (int)(Math.Max(released.Count, LeastTrimCount) * AssetBundleManager.TRIM_UNLOAD_COUNT_SCALE);
        Log.Info($"TrimBundleToUnLoad-total:{total} deal:{total - released.Count} now:{released.Count} TRIM_UNLOAD_COUNT:{TrimCount}");
    }

    public void Clear() => released.Clear();
}
