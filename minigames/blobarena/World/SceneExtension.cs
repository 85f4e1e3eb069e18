using System.Numerics;
using Engine;

namespace BlobArena;

public static class SceneExtension
{
    public static void Shuffle<T>(this List<T> list)
    {
        for (var i = list.Count - 1; i > 0; i--)
        {
            var other = Chance.Range(0, i + 1);
            (list[i], list[other]) = (list[other], list[i]);
        }
    }

    /// <summary>Hidden groups take no clicks either.</summary>
    public static void SetGroupVisible(this CanvasGroup group, bool show)
    {
        group.Alpha = show ? 1 : 0;
        group.Interactable = group.BlocksRaycasts = show;
    }

    public static Vector3 ToVector3(this Vector2 point) => new(point, 0);

    public static Vector2 Flat(this Transform place) => new(place.Position.X, place.Position.Y);

    /// <summary>A point of the unit disc.</summary>
    public static Vector2 RandomInDisc()
    {
        var (sin, cos) = MathF.SinCos(Chance.Range(0, MathF.Tau));
        return new Vector2(cos, sin) * MathF.Sqrt(Chance.Value);
    }

    /// <summary>The direction, or nothing where there is none.</summary>
    public static Vector2 Unit(this Vector2 way) => way.LengthSquared() > 1e-8f ? Vector2.Normalize(way) : Vector2.Zero;
}
