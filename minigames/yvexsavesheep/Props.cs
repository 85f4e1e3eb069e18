using Engine;

namespace YvexSaveSheep;

/// <summary>Leaves when the rope is pulled, unless it is to be kept.</summary>
public sealed class ChangeRoot : Component
{
    public bool NeedSave;

    protected override void OnStart()
    {
        if (!NeedSave)
            Get<SaveSheepLevel>(In.Parents).LevelStart += () => Object.Destroy();
    }
}

/// <summary>Puts a copy of something where it stands.</summary>
public sealed class SpawnMask : Component
{
    public SceneObject Mask = null!;

    protected override void OnStart() => Scene.Create(Mask, Get<SaveSheepLevel>(In.Parents).Object).Transform.Position = Transform.Position;
}
