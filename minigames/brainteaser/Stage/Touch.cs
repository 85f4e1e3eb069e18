using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02.Scripts.Utilities.Utilities;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>The scenes are flat, and the depth of things only tells which of them the finger finds first.</summary>
internal static class Touch
{
    private const float LeastSize = 0.8f;
    private const float Margin = 0.35f; // so much of a thing stays in the picture

    private static readonly Vector2 buttons = new(2.1f, 0.8f); // the lower right corner, where a thing couldn't be touched again

    /// <summary>Pixels are smaller on a large screen; this turns them into units of the usual canvas.</summary>
    public static float UnitsPerPixel => 1 / MathF.Min(Screen.Width / 720f, Screen.Height / 1280f);

    public static Vector2 Flat(Vector3 point) => new(point.X, point.Y);

    public static Vector2 Pointer => Flat(Utilities.GetWorldMousePos());

    public static float Distance(Transform a, Transform b) => Vector2.Distance(Flat(a.Position), Flat(b.Position));

    /// <summary>Moves something without changing its depth.</summary>
    public static void Place(this Transform thing, Vector2 point) => thing.Position = new Vector3(point, thing.Position.Z);

    /// <summary>Goes a step towards a point.</summary>
    /// <returns>Whether it has arrived.</returns>
    public static bool StepTo(this Transform thing, Vector2 goal, float speed)
    {
        var way = goal - Flat(thing.Position);
        var step = speed * Time.Step;
        var isThere = way.Length() <= step;
        thing.Place(isThere ? goal : Flat(thing.Position) + (Vector2.Normalize(way) * step));
        return isThere;
    }

    /// <summary>The nearest point that the player sees, beside the buttons.</summary>
    public static Vector2 Keep(Vector2 point)
    {
        var camera = Camera.Main;
        if (camera == null)
            return point;

        var half = new Vector2(camera.OrthographicSize * Screen.Width / Screen.Height, camera.OrthographicSize) - new Vector2(Margin);
        point = Vector2.Clamp(point, -half, half);
        var corner = new Vector2(half.X, -half.Y) + new Vector2(-buttons.X, buttons.Y);
        if (point.X <= corner.X || point.Y >= corner.Y)
            return point;
        return point.X - corner.X < corner.Y - point.Y ? point with { X = corner.X } : point with { Y = corner.Y };
    }

    /// <summary>The rectangle around all that is seen of something, in the world.</summary>
    public static Rect BoundsOf(SceneObject thing)
    {
        var (min, max) = (new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));
        foreach (var picture in thing.FindAll<SpriteRenderer>(In.AllChildren))
        {
            if (picture.Sprite == null || (picture.Object != thing && !picture.Object.Active))
                continue;

            var box = picture.Bounds;
            (min, max) = (Vector2.Min(min, Flat(box.Min)), Vector2.Max(max, Flat(box.Max)));
        }

        return min.X <= max.X ? new Rect(min, max - min) : new Rect(Flat(thing.Transform.Position), Vector2.Zero);
    }

    public static bool Meet(Rect a, Rect b) => a.Min.X <= b.Max.X && b.Min.X <= a.Max.X && a.Min.Y <= b.Max.Y && b.Min.Y <= a.Max.Y;

    public static bool Meet(SceneObject a, SceneObject b) => Meet(BoundsOf(a), BoundsOf(b));

    /// <summary>Lets the finger find something.</summary>
    public static Collider2D ColliderOf(SceneObject thing)
    {
        var known = thing.Find<Collider2D>();
        return known != null ? known : Cover(thing, BoundsOf(thing));
    }

    /// <summary>Lets the finger find something also where it isn't seen.</summary>
    public static BoxCollider2D Cover(SceneObject thing, Rect place)
    {
        var center = thing.Transform.PointToLocal(new Vector3(place.Center, thing.Transform.Position.Z));
        var scale = Vector2.Abs(Flat(thing.Transform.Scale));
        var box = thing.Add<BoxCollider2D>();
        box.IsTrigger = true;
        box.Offset = Flat(center);
        box.Size = Vector2.Max(place.Size, new Vector2(LeastSize)) / Vector2.Max(scale, new Vector2(0.01f));
        return box;
    }
}
