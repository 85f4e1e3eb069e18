using Engine;

namespace War.Battle;

/// <summary>The templates of the backgrounds there are.</summary>
public sealed class BattleBackgroundDirectory : DataAsset
{
    public List<string> names = [];

    public string? SelectBackround() => names.Count == 0 ? null : names[Chance.Range(0, names.Count)];
}

/// <summary>Loads what is behind the stage: the one that scripts ask for, or any.</summary>
public sealed class BattleBackgroundLoader : StageLoader
{
    public SceneObject? background { get; private set; }

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        if (player!.backgroundDirectory != null)
            taskList.Add(this);
    }

    public override void Unload()
    {
        base.Unload();
        background = null;
    }

    private protected override string? Choose() => path ?? player!.backgroundDirectory!.SelectBackround();

    private protected override string? Replace() => player!.backgroundDirectory!.SelectBackround();

    private protected override void Place(SceneObject part)
    {
        background = part;
        var parent = player!.hub != null ? player.hub.Object.FindChild("Background") : null;
        part.SetParent(parent != null ? parent : player.Object, keepWorldPose: false);
        part.Active = true;
    }
}
