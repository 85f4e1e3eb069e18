namespace War.Battle;

/// <summary>Something that has to be loaded before a battle can begin.</summary>
public interface LoadingTask
{
    void Load();

    void Unload();

    /// <summary>Whether nobody needs to wait for it any more. What can't be had counts as loaded.</summary>
    bool IsLoaded();

    /// <summary>Adds itself, and what it depends on.</summary>
    void CollectLoadingTask(List<LoadingTask> taskList);

    string? GetResourceName();
}

public enum LoadingState
{
    Unloaded = 0,
    Loading = 1,
    Loaded = 2,
}
