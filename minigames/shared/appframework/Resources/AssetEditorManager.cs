using Engine;
using Vesk.MiniGameBase;
using War.Base;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

/// <summary>Assets of the client's content, for a framework without bundles of its own.</summary>
public static class AssetEditorManager
{
    private static State Now => Statics<State>.Now;

    /// <param name="name">With its ending.</param>
    public static T? LoadResource<T>(string name) where T : EngineObject => Assets.Find<T>(AssetBundleManager.PathNormalize(name));

    /// <summary>Opens the client's bundles of assets beside the frame.</summary>
    public static void Preload(IEnumerable<string> names, string taskName, Action? doneCall)
    {
        var paths = names.Select(AssetBundleManager.PathNormalize).ToList();
        var waiting = paths.Count;
        Now.Stopped.Remove(taskName);
        if (waiting == 0)
            doneCall?.Invoke();
        foreach (var path in paths)
        {
            Now.Open.Add(path);
            AssetLoader.LoadAssetAsync(path, null, _ =>
            {
                if (--waiting == 0 && !Now.Stopped.Remove(taskName))
                    doneCall?.Invoke();
            });
        }
    }

    public static void StopPreloadTaskByName(string name) => Now.Stopped.Add(name);

    /// <summary>Lets go of all that was opened here.</summary>
    public static void ResetAll()
    {
        Now.Open.ForEach(static path => AssetLoader.UnloadAssetBundle(path));
        Now.Open.Clear();
    }

    [OutlivesGame]
    private sealed class State
    {
        public readonly List<string> Open = []; // as often as they were opened
        public readonly HashSet<string> Stopped = [];
    }
}
