using Engine;
using War.Script;

namespace War.Base;

/// <summary>Who waits for what, and the answers.</summary>
internal sealed class BundleRequests
{
    private readonly Dictionary<string, Queue<LoadConfig>> waiting = [];
    private readonly List<string> asked = []; // bundles for which somebody waits
    private readonly List<string> answering = [];
    private readonly List<AssetBundleLoadLevelOperation> operations = [];
    private readonly List<Action> early = [];

    public static BundleRequests Now => Statics<BundleRequests>.Now;

    /// <summary>The bundles for which somebody waits, and how many do.</summary>
    public IEnumerable<(string Name, int Count)> Waiting => waiting.Where(static entry => entry.Value.Count > 0).Select(static entry => (entry.Key, entry.Value.Count));

    /// <summary>Loads a bundle with all that it needs, and then hands over what is wanted of it.</summary>
    /// <param name="path">The bundle, or an asset that has none of its own.</param>
    /// <param name="isManifest">The manifest itself is meant. All else waits for it.</param>
    public void Ask(string path, LoadConfig wanted, bool isManifest = false)
    {
        if (!isManifest && BundleSettings.Now.Manifest == null)
        {
            Delay(() => Ask(path, wanted));
            return;
        }

        var loaded = LoadedBundles.Now;
        var name = isManifest ? path : loaded.NameFor(path);
        loaded.Load(name, isManifest);
        if (!isManifest)
            loaded.LoadNeeds(name);
        var isShared = name != path && name.EndsWith('/' + AssetBundleManager.SharedBundle, StringComparison.Ordinal);
        Add(name, isShared ? wanted.ForOne(path) : wanted);
    }

    /// <summary>The same for a scene.</summary>
    public void Ask(AssetBundleLoadLevelOperation scene)
    {
        if (BundleSettings.Now.Manifest == null)
        {
            Delay(() => Ask(scene));
            return;
        }

        var loaded = LoadedBundles.Now;
        scene.m_AssetBundleName = loaded.NameFor(scene.m_AssetBundleName);
        loaded.Load(scene.m_AssetBundleName);
        loaded.LoadNeeds(scene.m_AssetBundleName);
        operations.Add(scene);
    }

    /// <summary>Takes back one load of a bundle, with all that it needs.</summary>
    public void Release(string path)
    {
        if (string.IsNullOrEmpty(path))
        {
            SceneObjectPool.PrintError("UnloadAssetBundle null assetBundleName");
            return;
        }

        var loaded = LoadedBundles.Now;
        if (BundleSettings.Now.Manifest == null && loaded.StateOf(path) == null)
        {
            Delay(() => Release(path));
            return;
        }

        var name = loaded.NameFor(path);
        ReleasedBundles.Now.Release(name, isMajor: true);
        foreach (var dependency in loaded.Needs.KnownOf(name))
            ReleasedBundles.Now.Release(dependency, isMajor: false);
    }

    public void AnswerAll()
    {
        if (early.Count > 0 && BundleSettings.Now.Manifest != null)
            CatchUp();
        operations.RemoveAll(static scene => !scene.Update()); // the next one may be added to it
        if (asked.Count == 0)
            return;

        answering.Clear();
        answering.AddRange(asked); // callbacks ask for more
        foreach (var name in answering)
        {
            if (!waiting.ContainsKey(name))
                return; // a callback has ended it all

            Answer(name);
        }
    }

    /// <summary>Answers those who wait for a bundle, if it is there with all that it needs.</summary>
    public void Answer(string name)
    {
        if (!waiting.TryGetValue(name, out var queue))
            return;

        Answer(name, queue);
        if (queue.Count > 0 || waiting.GetValueOrDefault(name) != queue)
            return;

        waiting.Remove(name);
        asked.Remove(name);
    }

    /// <summary>Who has released a bundle before it came gets no answer.</summary>
    public void Forget(string name) => waiting.GetValueOrDefault(name)?.Clear();

    /// <summary>Forgets all requests for bundles. Who still waits gets none.</summary>
    public void Refuse()
    {
        var forgotten = waiting.ToArray();
        waiting.Clear();
        asked.Clear();
        foreach (var scene in operations)
            scene.m_DownloadingError ??= scene.m_AssetBundleName + " can not load: all bundles have been forgotten";
        operations.Clear();
        foreach (var (name, queue) in forgotten)
            while (queue.TryDequeue(out var config)) // a callback that has brought us here goes on with what is left
                Call(name, config, null);
    }

    /// <summary>Forgets all that was asked for. Nobody is left to be told.</summary>
    public void Clear()
    {
        early.Clear();
        waiting.Clear();
        asked.Clear();
        operations.Clear();
    }

    /// <summary>Answers those who wait for a bundle in the order in which they asked, as far as their assets are there.</summary>
    private static void Answer(string name, Queue<LoadConfig> queue)
    {
        var loaded = LoadedBundles.Now;
        var bundle = loaded.All.GetValueOrDefault(name);
        var hasFailed = bundle == null || loaded.FindError(name) != null;
        if (!hasFailed && !loaded.IsComplete(name))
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
            GameEvents.Track("asset_callback_error", ("asset_name", name), ("err", error.Message));
        }
    }

    private void Add(string name, LoadConfig wanted)
    {
        if (!waiting.TryGetValue(name, out var queue))
            waiting[name] = queue = [];
        queue.Enqueue(wanted);
        if (!asked.Contains(name))
            asked.Add(name);
    }

    /// <summary>Notes what can only be done when it is known what each bundle needs.</summary>
    private void Delay(Action step) => early.Add(step);

    private void CatchUp()
    {
        var steps = early.ToArray();
        early.Clear();
        foreach (var step in steps)
            Guarded.Call(step);
    }
}
