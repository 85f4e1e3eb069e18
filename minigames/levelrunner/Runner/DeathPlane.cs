using Engine;

namespace LevelRunner;

/// <summary>So deep below the track, nobody comes back up.</summary>
[Order(2)] // when he has fallen on
public sealed class DeathPlane : Component
{
    protected override void OnUpdate()
    {
        var player = GameManagerLevelRunner.Instance.player;
        if (player.state != PlayerState.Path && player.Transform.Position.Y < Transform.Position.Y)
            player.Death(PlayerMove.DeathKind.FailDown);
    }
}
