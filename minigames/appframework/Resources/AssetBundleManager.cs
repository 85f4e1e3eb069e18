using Engine;
using War.Base;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>The framework's view of the client's bundles: who opens one here closes it again.</summary>
public static class AssetBundleManager
{
    private static State Now => Statics<State>.Now;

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

    /// <summary>The path of an asset, wherever its short name leads; null if there is none.</summary>
    public static string? FindFullName(string name)
    {
        if (name == "")
            return null;

        name = PathNormalize(name);
        return Now.FullPaths.Select(template => template.Replace("?", name)).Prepend(name).FirstOrDefault(static path => Assets.Find<EngineObject>(path) != null);
    }

    /// <summary>Opens an asset's bundle until <see cref="ReleaseAB"/>.</summary>
    public static void Retain(string path, Action<EngineObject?> done)
    {
        Now.Open.Add(path);
        AssetLoader.LoadAssetAsync(path, null, asset => done(asset as EngineObject));
    }

    /// <summary>Lets go of a bundle once. What was never opened here stays as it is.</summary>
    public static void ReleaseAB(string path)
    {
        if (Now.Open.Remove(path))
            AssetLoader.UnloadAssetBundle(path);
    }

    public static void Preload(IEnumerable<string> names, string taskName, Action? doneCall)
    {
        var paths = names.Select(PathNormalize).ToList();
        var waiting = paths.Count;
        Now.Stopped.Remove(taskName);
        if (waiting == 0)
            doneCall?.Invoke();
        foreach (var path in paths)
            Retain(path, _ =>
            {
                if (--waiting == 0 && !Now.Stopped.Remove(taskName))
                    doneCall?.Invoke();
            });
    }

    /// <summary>Lets a task end without telling anybody.</summary>
    public static void StopPreloadTaskByName(string name) => Now.Stopped.Add(name);

    public static void ResetAll()
    {
        foreach (var path in Now.Open.ToList())
            ReleaseAB(path);
    }

    private sealed class State
    {
        public readonly List<string> FullPaths = [];
        public readonly List<string> Open = []; // as often as they were opened
        public readonly HashSet<string> Stopped = [];
    }
}
