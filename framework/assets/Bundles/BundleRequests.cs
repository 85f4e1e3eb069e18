using War.Script;

namespace War.Base;

/// <summary>Who waits for what, and the answers.</summary>
internal sealed class BundleRequests
{
    private readonly Dictionary<string, Queue<LoadConfig>> waiting = [];
    private readonly List<string> asked = []; // bundles for which somebody waits
    private readonly List<string> answering = [];
    private readonly List<AssetBundleLoadOperation> operations = [];
    private readonly List<Action> early = [];

    /// <summary>The bundles for which somebody waits, and how many do.</summary>
    public IEnumerable<(string Name, int Count)> Waiting => waiting.Where(static entry => entry.Value.Count > 0).Select(static entry => (entry.Key, entry.Value.Count));

    public void Add(string name, LoadConfig config)
    {
        if (!waiting.TryGetValue(name, out var queue))
            waiting[name] = queue = [];
        queue.Enqueue(config);
        if (!asked.Contains(name))
            asked.Add(name);
    }

    public void Add(AssetBundleLoadOperation operation) => operations.Add(operation);

    /// <summary>Notes what can only be done when it is known what each bundle needs.</summary>
    public void Delay(Action step) => early.Add(step);

    public void AnswerAll(LoadedBundles loaded)
    {
        if (early.Count > 0 && AssetBundleManager.AssetBundleManifestObject != null)
            CatchUp();
        for (var i = operations.Count - 1; i >= 0; i--)
            if (!operations[i].Update())
                operations.RemoveAt(i);
        if (asked.Count == 0)
            return;

        answering.Clear();
        answering.AddRange(asked); // callbacks ask for more
        foreach (var name in answering)
        {
            if (!waiting.TryGetValue(name, out var queue))
                return; // a callback has ended it all

            Answer(name, queue, loaded);
            if (queue.Count == 0 && waiting.GetValueOrDefault(name) == queue)
            {
                waiting.Remove(name);
                asked.Remove(name);
            }
        }
    }

    /// <summary>Forgets all requests for bundles. Who still waits gets none.</summary>
    public void Refuse()
    {
        var forgotten = waiting.ToArray();
        waiting.Clear();
        asked.Clear();
        operations.Clear();
        foreach (var (name, queue) in forgotten)
            foreach (var config in queue)
                Call(name, config, null);
    }

    /// <summary>Answers those who wait for a bundle in the order in which they asked, as far as their assets are there.</summary>
    private static void Answer(string name, Queue<LoadConfig> queue, LoadedBundles loaded)
    {
        var bundle = loaded.All.GetValueOrDefault(name);
        if (bundle?.m_ReferencedCount < 1)
            queue.Clear(); // it was released before it came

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
            GameEvents.Track("asset_callback_error", ("asset_name", name), ("err", error.Message));
        }
    }

    private void CatchUp()
    {
        var steps = early.ToArray();
        early.Clear();
        foreach (var step in steps)
            Guarded.Call(step);
    }
}
