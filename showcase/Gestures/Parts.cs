/*
 * Holds two separate components that answer to the hand: one scales and turns its object by the
 * change between two fingers from frame to frame, the other makes balls and pushes them by the
 * measured acceleration.
 */
using System.Numerics;
using Engine;

namespace Showcase.Gestures;

/// <summary>Grows, shrinks and turns between two fingers.</summary>
public sealed class Pinched : Component
{
    public float Least = 0.5f;
    public float Most = 2;

    private Vector2? before; // from finger to finger

    protected override void OnUpdate()
    {
        var now = Input.Touches.Count == 2 ? Input.Touches[1].Position - Input.Touches[0].Position : default(Vector2?);
        // Very short distances are left out, as they would blow up the ratio and make the angle
        // jump. From 100 to 150 apart, a scale of 1 becomes 1.5.
        if (before is { } old && now is { } way && old.Length() > 1 && way.Length() > 1)
        {
            Transform.LocalScale = new Vector3(Math.Clamp(Transform.LocalScale.X * way.Length() / old.Length(), Least, Most));
            Transform.Angles += new Vector3(0, 0, (MathF.Atan2(way.Y, way.X) - MathF.Atan2(old.Y, old.X)) * 180 / MathF.PI);
        }

        // Null unless exactly two fingers are down, so a new pinch starts without a jump.
        before = now;
    }
}

/// <summary>Balls in a box that jump when it is shaken.</summary>
public sealed class Rattles : Component
{
    public List<Sprite> Looks = [];
    public int Count = 24;
    public float Strength = 0.6f;

    protected override void OnStart()
    {
        for (var i = 0; i < Count; i++)
        {
            var ball = Scene.Create("Ball", Object);
            ball.Transform.LocalPosition = new Vector3((i % 6) - 2.5f, (i / 6) - 1, 0) * 0.9f;
            var look = ball.Add<SpriteRenderer>();
            (look.Sprite, look.SortingOrder) = (Looks[i % Looks.Count], 5);
            // Makes the ball 0.8 wide whatever its sprite; the radius below is unscaled and
            // shrinks with it.
            ball.Transform.LocalScale = new Vector3(0.8f / look.DrawnSize.X);
            var collider = ball.Add<CircleCollider2D>();
            collider.Radius = look.DrawnSize.X / 2;
            ball.Add<Body2D>();
        }
    }

    protected override void OnFixedUpdate()
    {
        // A reading of (0, -1, 0) cancels out, while (1, -1, 0) adds 0.6 to the X speed of each
        // ball.
        var push = Input.Acceleration + Vector3.UnitY;
        if (push == default)
            return;

        foreach (var body in FindAll<Body2D>(In.Children))
            body.Velocity += new Vector2(push.X, push.Y) * Strength;
    }
}
