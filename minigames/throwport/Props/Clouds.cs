using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>Clouds all around the level, off which everything bounces: nobody leaves the sky.</summary>
public sealed class Clouds : Component
{
    private const float Between = 2.4f;
    private const float Thickness = 4;
    private const float Sway = 0.12f;
    private const float Edge = 0.3f;

    public Sprite Cloud = null!;
    public float Left;
    public float Right;
    public float Bottom;
    public float Top;

    private readonly List<(Transform Cloud, Vector3 Place)> clouds = [];

    /// <summary>The nearest place within them.</summary>
    public Vector3 Within(Vector3 place) =>
        new(Math.Clamp(place.X, Left + Edge, Right - Edge), Math.Clamp(place.Y, Bottom + Edge, Top - Edge), place.Z);

    protected override void OnCreate()
    {
        var (middle, size) = (new Vector2(Left + Right, Bottom + Top) / 2, new Vector2(Right - Left, Top - Bottom));
        AddWall(new Vector2(middle.X, Bottom - (Thickness / 2)), new Vector2(size.X + Thickness, Thickness));
        AddWall(new Vector2(middle.X, Top + (Thickness / 2)), new Vector2(size.X + Thickness, Thickness));
        AddWall(new Vector2(Left - (Thickness / 2), middle.Y), new Vector2(Thickness, size.Y));
        AddWall(new Vector2(Right + (Thickness / 2), middle.Y), new Vector2(Thickness, size.Y));

        // The nearest ones look out from behind the others.
        for (var column = 2; column >= 0; column--)
            for (var (y, i) = (Bottom, 0); y < Top + Thickness; y += Between, i++)
            {
                var x = 1.3f + (column * 1.8f) + (0.35f * (i % 2));
                AddCloud(new Vector3(Left - x, y + (0.6f * column), 1 + column));
                AddCloud(new Vector3(Right + x, y + 1 + (0.6f * column), 1 + column));
            }

        for (var x = Left - 3; x <= Right + 3; x += Between)
        {
            AddCloud(new Vector3(x + 1, Bottom - 0.4f, 1));
            AddCloud(new Vector3(x, Bottom - 1.1f, -1));
        }
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < clouds.Count; i++)
            clouds[i].Cloud.LocalPosition = clouds[i].Place + new Vector3(0, Sway * MathF.Sin(Time.Now + i), 0);
    }

    private void AddWall(Vector2 place, Vector2 size)
    {
        var wall = Scene.Create("Wall", Object);
        wall.Layer = LayerIds.Ground;
        wall.Transform.LocalPosition = new Vector3(place, 0);
        wall.Add<BoxCollider3D>().Size = new Vector3(size, Thickness);
    }

    private void AddCloud(Vector3 place)
    {
        var cloud = Scene.Create("Cloud", Object).Add<SpriteRenderer>();
        (cloud.Sprite, cloud.SortingOrder) = (Cloud, place.Z > 0 ? -1 : 1);
        clouds.Add((cloud.Transform, place));
    }
}
