using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Where the fight is: how far its ground goes to the sides, and to the front and back.</summary>
public sealed class Arena : Component
{
    private const float Rim = 0.5f;

    public Vector2 Half = new(5, 8.2f);

    public static Arena Instance => Scene.Get<Arena>();

    /// <summary>Nobody steps over the rim by himself; blows are another matter.</summary>
    public Vector3 Keep(Vector3 place) => new(Math.Clamp(place.X, Rim - Half.X, Half.X - Rim), place.Y, Math.Clamp(place.Z, Rim - Half.Y, Half.Y - Rim));
}
