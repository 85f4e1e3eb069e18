using Engine;
using War.Base;

namespace War.Battle;

/// <summary>Takes a part of the stage from the pool, and gives it back.</summary>
public abstract class StageLoader : LoadingTask
{
    public StagePlayer? player;

    /// <summary>Its template; null if there is none to load.</summary>
    public string? path;
    public LoadingState loadingState;

    private SceneObject? part;

    public abstract void CollectLoadingTask(List<LoadingTask> taskList);

    public void Load()
    {
        if (loadingState != LoadingState.Unloaded)
            return;

        path = Choose();
        loadingState = LoadingState.Loading;
        if (string.IsNullOrEmpty(path))
            Take(null);
        else
            SceneObjectPool.GetAsync(path, null, found => Take(found as SceneObject), autoRelease: false);
    }

    public virtual void Unload()
    {
        if (part != null)
            SceneObjectPool.Release(part);
        part = null;
        loadingState = LoadingState.Unloaded;
    }

    public bool IsLoaded() => loadingState == LoadingState.Loaded;

    public string? GetResourceName() => path;

    private protected abstract string? Choose();

    private protected abstract void Place(SceneObject part);

    private void Take(SceneObject? found)
    {
        if (loadingState != LoadingState.Loading || part != null)
        {
            if (found != null) // it comes too late
                SceneObjectPool.Release(found);
            return;
        }

        part = found;
        loadingState = LoadingState.Loaded;
        if (found != null)
            Place(found);
        else
            Log.Error($"{GetType().Name} finds no \"{path}\".");
    }
}
