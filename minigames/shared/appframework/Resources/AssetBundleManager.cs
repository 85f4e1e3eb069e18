using System.Text;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>
/// The framework's own bundles, as updates bring them; assetinfo.json tells what is in each. They are found by
/// <see cref="FileUtils"/>, and closed a second after their last user has gone.
/// </summary>
public static class AssetBundleManager
{
    private const float Patience = 1; // seconds

    private static State Now => Statics<State>.Now;

    private static BundleIndex Index => Now.Index ??= new BundleIndex(GetLocalAssetInfo());

    public static AssetTotalInfo GetLocalAssetInfo()
    {
        var known = FileUtils.Instance.GetDataFromFile(PathConst.ASSET_INFO_FILE_NAME);
        return (known != null ? Json.Read<AssetTotalInfo>(Encoding.UTF8.GetString(known)) : null) ?? new AssetTotalInfo();
    }

    /// <summary>Adds a place to look for short names.</summary>
    /// <param name="template">A path with "?" for the name.</param>
    /// <returns>False if it is known.</returns>
    public static bool AddFullPath(string template, bool front)
    {
        template = PathNormalize(template);
        if (Now.FullPaths.Contains(template))
            return false;

        Now.FullPaths.Insert(front ? 0 : Now.FullPaths.Count, template);
        return true;
    }

    public static string PathNormalize(string path) => path.Replace('\\', '/').ToLowerInvariant();

    public static bool IsExistResource(string key) => Index.Find(key) != null;

    /// <summary>The key of an asset, wherever its short name leads; null if there is none.</summary>
    public static string? FindFullName(string name)
    {
        if (name == "" || name.StartsWith("assets/", StringComparison.Ordinal))
            return name == "" ? null : name;

        name = PathNormalize(name);
        return Now.FullPaths.Select(template => template.Replace("?", name)).FirstOrDefault(IsExistResource);
    }

    /// <summary>The keys of all assets in a folder.</summary>
    public static IReadOnlyList<string> GetAllFileInDir(string dirName) =>
        Now.FullPaths.Select(template => Index.FindFolder(template.Replace("?", dirName.ToLowerInvariant()).TrimEnd('/'))).FirstOrDefault(static keys => keys != null) ?? [];

    /// <summary>A bundle without those it needs.</summary>
    /// <returns>Null if there is no such file.</returns>
    public static AssetBundleInfo? CreateAssetBundleInfo(string name)
    {
        if (Now.Loaded.TryGetValue(name, out var known))
            return known;

        var path = FileUtils.Instance.FullPathForFilename(name);
        return path == "" ? null : Now.Loaded[name] = new AssetBundleInfo(name, path);
    }

    /// <summary>A bundle with those it needs.</summary>
    /// <param name="isPreload">Whether the caller opens it beside the frame.</param>
    /// <returns>Null if nobody knows it.</returns>
    public static AssetBundleInfo? LoadAssetBundleInfo(string name, bool isPreload)
    {
        if (Index.FindBundle(name) is not { } info)
            return null;

        var isNew = !Now.Loaded.ContainsKey(name);
        var bundle = CreateAssetBundleInfo(name);
        if (isNew)
            foreach (var other in info.depends)
                bundle?.AddDepencey(CreateAssetBundleInfo(other));
        if (!isPreload)
            bundle?.Open();
        return bundle;
    }

    /// <summary>Makes an object of a template, whose bundle stays open as long as the object lives.</summary>
    public static SceneObject? LoadSceneObject(string key)
    {
        var (bundle, template) = Load<SceneObject>(key);
        if (bundle == null || template == null)
            return null;

        var made = Scene.Create(template);
        BindSceneObject(made, bundle);
        return made;
    }

    /// <summary>An asset whose bundle stays open until <see cref="ReleaseAB"/>.</summary>
    public static T? LoadAssetAndRetainAB<T>(string key) where T : EngineObject
    {
        var (bundle, asset) = Load<T>(key);
        if (asset != null)
            bundle!.Retain();
        return asset;
    }

    /// <summary>An asset whose bundle stays open as long as an object lives.</summary>
    public static T? LoadAssetWithBinding<T>(SceneObject user, string key) where T : EngineObject
    {
        var (bundle, asset) = Load<T>(key);
        if (asset != null)
            BindSceneObject(user, bundle!);
        return asset;
    }

    public static void BindSceneObject(SceneObject user, AssetBundleInfo bundle)
    {
        user.GetOrAdd<ABListener>().AddListener(bundle);
    }

    /// <summary>Lets go of an asset's bundle once.</summary>
    public static void ReleaseAB(string key)
    {
        if (Index.Find(key) is not { } item || !Now.Loaded.TryGetValue(item.Bundle, out var bundle))
            return;

        bundle.Release();
        CheckAssetBundleInfo(bundle.Name);
    }

    /// <summary>Loads assets beside the frame.</summary>
    /// <param name="allInBundle">With all others of their bundles.</param>
    /// <param name="taskName">By which <see cref="StopPreloadTaskByName"/> knows it.</param>
    public static void Preload(IEnumerable<string> keys, bool allInBundle, string taskName, Action? doneCall)
    {
        var task = new LoadAsyncTask(taskName);
        Now.Tasks.Add(task);
        _ = Run();

        async Task Run()
        {
            var loads = new List<Task>();
            var bundles = new List<AssetBundleInfo>();
            foreach (var key in keys)
                if (Index.Find(key) is { } item && LoadAssetBundleInfo(item.Bundle, isPreload: true) is { } bundle)
                {
                    bundle.Retain();
                    bundles.Add(bundle);
                    loads.Add(bundle.Preload(allInBundle ? null : item.Path));
                }

            await Task.WhenAll(loads);
            bundles.ForEach(static bundle => bundle.Release());
            Now.Tasks.Remove(task);
            if (!task.IsStopped)
                doneCall?.Invoke();
        }
    }

    /// <summary>Lets tasks end without telling anybody.</summary>
    public static void StopPreloadTaskByName(string name) => Now.Tasks.FindAll(task => task.Name == name).ForEach(static task => task.IsStopped = true);

    /// <summary>Opens a bundle of screens, which the caller closes.</summary>
    public static Bundle? GetUiAssetBundle(string name) => FileUtils.Instance.FullPathForFilename(name) is { Length: > 0 } path ? Bundle.Open(path) : null;

    /// <summary>Closes a bundle in a second, if nobody needs it then.</summary>
    public static void CheckAssetBundleInfo(string name)
    {
        if (Now.Kept.Contains(name))
            return;

        Now.Waiting.Enqueue(name);
        if (!GameTimers.Instance.Exists(CloseUnused))
            GameTimers.Instance.Add(Patience, 1, CloseUnused);
    }

    public static void CheckAllUnused()
    {
        foreach (var bundle in Now.Loaded.Values.Where(static bundle => bundle.IsUnused()).ToList())
            CheckAssetBundleInfo(bundle.Name);
    }

    /// <summary>Keeps a bundle open once it is.</summary>
    public static void AddDontUnloadBundleName(string name) => Now.Kept.Add(name);

    /// <summary>Closes all bundles, and reads anew what there is.</summary>
    public static void ResetAll()
    {
        foreach (var bundle in Now.Loaded.Values.ToList())
            bundle.Dispose();
        Now.Loaded.Clear();
        Now.Index = null;
    }

    public static void LogAllLoadAB()
    {
        foreach (var name in Now.Loaded.Keys)
            Log.Info(name + " 加载中");
    }

    private static (AssetBundleInfo? Bundle, T? Asset) Load<T>(string key) where T : EngineObject
    {
        if (Index.Find(key) is not { } item || LoadAssetBundleInfo(item.Bundle, isPreload: false) is not { } bundle)
            return default;

        var asset = bundle.LoadAsset<T>(item.Path);
        if (asset == null)
            CheckAssetBundleInfo(bundle.Name);
        return (bundle, asset);
    }

    private static void CloseUnused(object? nothing)
    {
        while (Now.Waiting.TryDequeue(out var name)) // closing one may release others
            if (Now.Loaded.TryGetValue(name, out var bundle) && bundle.IsUnused())
            {
                Now.Loaded.Remove(name);
                bundle.Dispose();
                Log.Info($"check \"{name}\" is unused , and remove it");
            }
    }

    private sealed class LoadAsyncTask(string name)
    {
        public bool IsStopped;

        public string Name => name;
    }

    [OutlivesGame]
    private sealed class State
    {
        public readonly List<string> FullPaths = [];
        public readonly Dictionary<string, AssetBundleInfo> Loaded = [];
        public readonly HashSet<string> Kept = [];
        public readonly Queue<string> Waiting = [];
        public readonly List<LoadAsyncTask> Tasks = [];
        public BundleIndex? Index;
    }
}
