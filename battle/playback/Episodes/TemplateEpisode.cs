using Engine;

namespace War.Battle;

/// <summary>An episode that shows a copy of a template, which has to be loaded first.</summary>
public abstract class TemplateEpisode : Episode
{
    private readonly AssetLoad<SceneObject> load = new(static _ => { });

    public SceneObject? template
    {
        get => load.Asset;
        set => load.Asset = value;
    }

    public LoadingState state => load.State;

    public override void Load() => load.Load(GetResourceName());

    public override void Unload() => load.Unload();

    public override bool IsLoaded() => state == LoadingState.Loaded;

    public override void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);
}
