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
    private bool hasFailed;
    private int requests; // only the last one counts

    public abstract void CollectLoadingTask(List<LoadingTask> taskList);

    public void Load()
    {
        if (loadingState != LoadingState.Unloaded)
            return;

        loadingState = LoadingState.Loading;
        hasFailed = false;
        Request(Choose());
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

    /// <summary>What takes the place of a template that isn't there.</summary>
    private protected abstract string? Replace();

    private protected abstract void Place(SceneObject part);

    private void Request(string? wanted)
    {
        path = wanted;
        var request = ++requests;
        if (string.IsNullOrEmpty(wanted))
            Take(null, request);
        else
            SceneObjectPool.GetAsync(wanted, null, found => Take(found as SceneObject, request), autoRelease: false);
    }

    private void Take(SceneObject? found, int request)
    {
        if (loadingState != LoadingState.Loading || request != requests)
        {
            if (found != null) // it comes too late
                SceneObjectPool.Release(found);
            return;
        }

        if (found == null)
        {
            Log.Error($"{GetType().Name} finds no \"{path}\".");
            if (!hasFailed)
            {
                hasFailed = true;
                Request(Replace());
                return;
            }
        }

        part = found;
        loadingState = LoadingState.Loaded;
        if (found != null)
            Place(found);
    }
}
