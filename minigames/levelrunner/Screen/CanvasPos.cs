using System.Numerics;
using Engine;

namespace LevelRunner;

/// <summary>A number above a head: white above those who can be beaten, red above the others. That of the strongest one before the castle tells of the whole crowd.</summary>
[Order(10)] // when the camera has moved
public sealed class CanvasPos : Component
{
    private const float Farthest = 80; // there it has shrunk to nothing
    private const float HeadRoom = 0.35f;

    private static readonly Color white = Color.White;
    private static readonly Color ink = new(0.149f, 0.18f, 0.369f, 1);
    private static readonly Color berry = new(0.918f, 0.259f, 0.376f, 1);

    /// <summary>The runner's own.</summary>
    public PlayerMove? isPlayer;

    private Enemy? enemy;
    private Text? text;
    private Outline outline = null!;
    private float dis;
    private float size = 1;
    private bool? isStronger;

    private static GameManagerLevelRunner Game => GameManagerLevelRunner.Instance;

    public void Follow(Enemy followed, float size)
    {
        (enemy, this.size) = (followed, size);
        dis = (followed.enemies == Enemies.enemyBoss ? 2.6f : 1.8f) * followed.Transform.LocalScale.Y;
        (text, outline) = (Get<Text>(), Get<Outline>());
        text.Content = UIManager.ToLabel(followed.Level, 72); // is read from far away
        text.Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        if (isPlayer != null)
            Place(isPlayer.Transform.Position + new Vector3(0, 2.3f, 0));
        else if (text != null)
            FollowEnemy(text);
    }

    private void FollowEnemy(Text text)
    {
        if (enemy == null || enemy.isDeath || Game.player.Z > enemy.Transform.Position.Z + 0.5f)
        {
            Object.Destroy();
            return;
        }

        var place = enemy.Transform.Position;
        var distance = place.Z - Game.player.Z;
        text.Enabled = distance <= Farthest;
        if (!text.Enabled)
            return;

        Place(place + new Vector3(0, dis + HeadRoom, 0));
        Transform.LocalScale = new Vector3(size * (1 - (distance / Farthest)));
        var stronger = enemy == Game.Crowd.Strongest ? Game.Crowd.IsTooStrong() : enemy.Level > Game.player.Level;
        if (stronger == isStronger)
            return;

        isStronger = stronger;
        text.Color = stronger ? berry : white;
        outline.Color = stronger ? white : ink;
    }

    private void Place(Vector3 point)
    {
        var rect = (UiRect)Transform;
        if (Camera.Main is var camera && camera != null && camera.WorldToCanvas(point, (UiRect)Object.Parent!.Transform) is { } place)
            rect.LocalPosition = new Vector3(place, 0);
    }
}
