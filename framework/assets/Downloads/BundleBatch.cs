using Engine;

namespace War.Base;

/// <summary>Bundles that are fetched together, as all that a mini-game needs. Those that fail are tried again, each time on the next server.</summary>
public sealed class BundleBatch
{
    private const float RetryPause = 1;

    private readonly HashSet<string> left;
    private readonly Dictionary<string, int> failures = [];
    private readonly int mostFailures;
    private long done;

    /// <param name="mostFailures">So often each is tried.</param>
    internal BundleBatch(IReadOnlyCollection<string> names, int mostFailures = int.MaxValue)
    {
        this.mostFailures = mostFailures;
        left = [.. names];
        Total = names.Sum(SizeOf);
        var manager = BgDownloadMgr.Instance;
        manager.RegisterDownloadFinishHandler(Finish);
        manager.RegisterDownloadCancleHandler(Refuse);
        manager.RegisterDownloadErrorHandler(Fail);
        foreach (var name in names)
            if (!manager.IsRunning(name))
                manager.Request(name);
        EndIfOver(); // there may be nothing to fetch
    }

    /// <summary>In bytes.</summary>
    public long Total { get; }

    /// <summary>It doesn't go back while something is tried again.</summary>
    public long Received => field = Math.Max(field, Math.Min(Total, done + left.Sum(BgDownloadMgr.Instance.GetReceived)));

    public bool IsOver => left.Count == 0;

    /// <summary>What went wrong last, or null.</summary>
    public string? Error { get; private set; }

    /// <summary>Fetches what of a folder, and of all that it depends on, isn't here in the newest version; null if there is nothing to fetch.</summary>
    /// <param name="folder">What the names of the bundles begin with.</param>
    public static BundleBatch? Begin(string folder)
    {
        var missing = AssetBundleManager.GetDiffList(false);
        if (missing is not { Length: > 0 })
            return null;

        var manifest = AssetBundleManager.AssetBundleManifestObject;
        var needed = manifest != null ? manifest.Bundles.Keys.Where(IsWanted).SelectMany(manifest.Dependencies).ToHashSet() : [];
        missing = Array.FindAll(missing, name => IsWanted(name) || needed.Contains(name));
        if (missing.Length == 0)
            return null;

        Statics<Idle>.Now.Batch?.Cancel();
        return new BundleBatch(missing);

        bool IsWanted(string name) => name.StartsWith(folder, StringComparison.Ordinal);
    }

    /// <summary>Nobody waits any more. What has come stays.</summary>
    public void Cancel()
    {
        var names = left.ToArray();
        left.Clear();
        EndIfOver();
        foreach (var name in names)
            BgDownloadMgr.Instance.CancleTask(name);
    }

    /// <summary>Nobody waits for it, but it goes on until somebody waits for another one.</summary>
    internal void GiveWay() => Statics<Idle>.Now.Batch = this;

    private static long SizeOf(string name) => AssetBundleManager.hashRemote?.GetSize(name) ?? 0;

    private void Finish(string name)
    {
        if (!left.Remove(name))
            return;

        done += SizeOf(name);
        EndIfOver();
    }

    /// <summary>It is here already, or nobody has it, unless somebody has only asked once more.</summary>
    private void Refuse(string name)
    {
        if (BgDownloadMgr.Instance.GetTask(name) == 0)
            Finish(name);
    }

    private void Fail(string name, string url, int code, string description)
    {
        if (!left.Contains(name))
            return;

        Error = $"{url} {description}";
        failures[name] = failures.GetValueOrDefault(name) + 1;
        AssetBundleManager.RetryTimes(name);
        if (failures[name] < mostFailures)
        {
            _ = Retry(name);
            return;
        }

        left.Remove(name);
        EndIfOver();
    }

    private async Task Retry(string name)
    {
        await BundleDownloads.Pause(RetryPause);
        if (left.Contains(name) && !BgDownloadMgr.Instance.IsRunning(name))
            BgDownloadMgr.Instance.Request(name);
    }

    private void EndIfOver()
    {
        if (left.Count > 0)
            return;

        var manager = BgDownloadMgr.Instance;
        manager.UnRegisterDownloadFinishHandler(Finish);
        manager.UnRegisterDownloadCancleHandler(Refuse);
        manager.UnRegisterDownloadErrorHandler(Fail);
    }

    private sealed class Idle
    {
        public BundleBatch? Batch;
    }
}
