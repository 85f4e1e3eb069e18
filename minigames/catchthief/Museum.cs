using Engine;

namespace CatchThief;

/// <summary>Has another hall for each group of police.</summary>
public sealed class Museum : Component
{
    public SceneObject[] halls = [];

    protected override void OnStart() => Scene.Create(halls[Math.Clamp(GamePanel.Group, 0, halls.Length - 1)], Object);
}
