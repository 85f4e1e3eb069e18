using Engine;

namespace YvexSaveSheep;

/// <summary>Leaves when the rope is pulled, unless it is to be kept.</summary>
public sealed class ChangeRoot : Component
{
    public bool NeedSave;

    protected override void OnStart()
    {
        Object.SetParent(SaveSheepLevel.Instance.Object);
        EventManager.AddEvent("LevelStart", LevelStart);
    }

    protected override void OnDestroy() => EventManager.RemoveEvent("LevelStart", LevelStart);

    private void LevelStart()
    {
        if (!NeedSave)
            Object.Destroy();
    }
}

/// <summary>Puts a copy of something where it stands.</summary>
public sealed class SpawnMask : Component
{
    public SceneObject Mask = null!;

    protected override void OnStart() => Scene.Create(Mask, SaveSheepLevel.Instance.Object).Transform.Position = Transform.Position;
}
